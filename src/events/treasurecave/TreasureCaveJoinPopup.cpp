#include "events/treasurecave/TreasureCaveJoinPopup.h"

#include "database/dao/events/TreasureCaveMetaDao.h"

namespace game {
bool TreasureCaveJoinPopup::IsDue(const TreasureCaveData& event, const TreasureCaveMetaEntity& meta) const {
  if (!meta.IsJoinDialogSeen) return true;
  if (meta.JoinPopupShownCounter >= event.ShownJoinPopupCap()) return false;
  switch (event.JoinFlowShowBehaviourType()) {
    case Behaviour::Session:
      return !_hasSeenDialog && !_hasShownItself;
    case Behaviour::Win:
    case Behaviour::Try:
      return meta.JoinPopupForceShowCounter >= event.JoinPopupCounterThreshold();
    default:
      return false;
  }
}
void TreasureCaveJoinPopup::CountLevel(Behaviour what, const TreasureCaveData& event, TreasureCaveMetaEntity& meta,
                                       bool isWaiting) const {
  if (event.JoinFlowShowBehaviourType() != what) return;
  if (!isWaiting)
    meta.JoinPopupForceShowCounter = 0;
  else if (meta.IsJoinDialogSeen)
    ++meta.JoinPopupForceShowCounter;
}
void TreasureCaveJoinPopup::OnDialogShown(TreasureCaveMetaEntity& meta) {
  _hasSeenDialog = true;
  meta.IsJoinDialogSeen = true;
  meta.JoinPopupForceShowCounter = 0;
}
void TreasureCaveJoinPopup::OnShownByItself(const TreasureCaveData& event, TreasureCaveMetaEntity& meta) {
  if (event.JoinFlowShowBehaviourType() == Behaviour::None) return;
  _hasShownItself = true;
  ++meta.JoinPopupShownCounter;
}
}  // namespace game
