#include "events/crownrush/CrownRushContainer.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/crownrush/CrownRushInfoDialog.h"
#include "events/crownrush/CrownRushViewContainer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "ui/SlicedProgressBar.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CrownRushContainer);

void CrownRushContainer::Initialize(Callback<> setBoosters) {
  _setBoosters = std::move(setBoosters);
  auto& event = CrownRushEventService::Instance();
  const bool isOpen = event.IsLevelRequirementHasPassed();
  const int stage = event.CurrentStage();
  constexpr int most = CrownRushEventService::MaxStage;
  _unlockedVersion->SetActive(isOpen);
  _lockedVersion->SetActive(!isOpen);
  if (!isOpen) {
    _lockedCrownRushProgressBar->Initialize(most, most, true);
    _lockedText->SetText(FastLocalize::Get("unlock_level", event.UnlockLevel()));
    return;
  }
  _crownRushProgressBar->Initialize(most, stage, false);
  _crown->ShowStage(stage);
  if (stage > 0) {
    static constexpr AudioTag sounds[] = {AudioTag::Pre_Level_Chest_01, AudioTag::Pre_Level_Chest_02,
                                          AudioTag::Pre_Level_Chest_03, AudioTag::Pre_Level_Chest_04,
                                          AudioTag::Pre_Level_Chest_05};
    _crown->PlayAppear(0, true);
    AudioService::Instance().Play(sounds[stage - 1]);
  }
  for (const auto& button : {_infoButton, _chiefsToolButton})
    button->AssignAction({this, [this] { ShowCrownRushInfoDialog(); }});
}
SceneObject& CrownRushContainer::InfoButton() const {
  return _infoButton->Object();
}
void CrownRushContainer::ShowCrownRushInfoDialog() {
  CrownRushInfoDialog::Open(_setBoosters);
}
}  // namespace game
