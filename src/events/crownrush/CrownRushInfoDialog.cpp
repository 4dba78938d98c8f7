#include "events/crownrush/CrownRushInfoDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/crownrush/CrownRushViewContainer.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "levels/session/LevelStartUtils.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CrownRushInfoStep);
COMPONENT(CrownRushInfoDialog);

void CrownRushInfoStep::Initialize(int stage, bool isPlayerOnThisStage) {
  constexpr float delayBetween = 0.04f;
  for (const auto& text : {_lightningText, _clockText}) text->SetText(LocalizationUtils::GetLocalizedAmountText(stage));
  _chosen->SetActive(isPlayerOnThisStage);
  _crown->ShowStage(stage);
  _crown->PlayAppear(delayBetween * float(stage - 1), isPlayerOnThisStage);
}

void CrownRushInfoDialog::Open(const Callback<>& setBoosters) {
  DialogService::Instance().OpenDialog<CrownRushInfoDialog>("Dialogs/CrownRush/CrownRushInfoDialogFiveStep",
                                                            setBoosters);
}
void CrownRushInfoDialog::Initialize(Callback<> setBoosters) {
  _setBoosters = std::move(setBoosters);
  _closeButton->AssignAction({this, [this] { Close(); }});
  _playButton->AssignAction({this, [this] { Play(); }});
  const int current = CrownRushEventService::Instance().CurrentStage();
  for (int stage = 1; stage <= int(_steps.size()); ++stage)
    _steps[size_t(stage - 1)]->Initialize(stage, stage == current);
  AudioService::Instance().Play(AudioTag::Pre_Level_5_Chests);
}
// The dialog before the level stays open below this one. A player without lives comes back to it.
void CrownRushInfoDialog::Play() {
  _setBoosters();
  LevelStartUtils::TryPlayLevel(ShownFromType::CrownRushInfoDialog);
  Close();
}
}  // namespace game
