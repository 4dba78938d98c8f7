#include "events/treasurecave/TreasureCaveJoinDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "social/nickname/SetNicknameDialog.h"
#include "system/DeviceUtils.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(TreasureCaveJoinDialog);

void TreasureCaveJoinDialog::Initialize(bool isTutorial) {
  _isTutorial = isTutorial;
  const auto& event = TreasureCaveEventService::Instance();
  _infoText->SetText(FastLocalize::Get("treasure_cave_join_pop_up_info", event.TotalStepCount()));
  _grandPrizeCoinAmount->SetText("<sprite name=\"coin\"> " + LocalizationUtils::ToGroupedString(event.RewardAmount()));
  GoldenTextHelper::HandleShiny(*_grandPrizeCoinAmount, true);
  _timer->Initialize([] { return TreasureCaveEventService::Instance().RemainingTime(); }, {});
  _joinButton->AssignAction({this, [this] { Join(); }});
  _closeButton->AssignAction({this, [this] {
    if (!_isJoining) _isTutorial ? Join() : Close();
  }});
}
bool TreasureCaveJoinDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}

// Asks the player for a name first if he has none.
void TreasureCaveJoinDialog::Join() {
  if (TreasureCaveEventService::Instance().RemainingTime() < 1) {
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("treasure_cave_start_soon"));
    return Close();
  }
  // Without a connection the player can neither enter nor choose a name. TryJoinChallenge tells him so.
  if (!NetworkUtils::IsThereConnection()) return TryJoinChallenge();
  const Callback<> join{this, [this] { TryJoinChallenge(); }};
  SetNicknameDialog::TryOpen("TreasureCaveJoin", join, join, {this, [this] { Close(); }});
}
void TreasureCaveJoinDialog::TryJoinChallenge() {
  if (std::exchange(_isJoining, true)) return;
  SetInteractionsActive(false);
  _joinButton->ShowLoading(true);
  TreasureCaveDialogs::TryJoinChallenge(*this, _isTutorial);
}
}  // namespace game
