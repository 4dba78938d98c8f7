#include "levels/dialogs/PrelevelDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/dialogs/PrelevelBoosterButton.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "mainscene/MainSceneStateService.h"
#include "player/InventoryService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PrelevelDialog);

void PrelevelDialog::Open(int difficulty) {
  DialogService::Instance().OpenDialog<PrelevelDialog>("Dialogs/PrelevelDialog", difficulty);
}

void PrelevelDialog::Initialize(int difficulty) {
  // PENDING(events): the view of the win streak, CrownRushContainer, with SetBoostersForNextSession for its info dialog
  _closeButton->AssignAction({this, [this] { Close(); }});
  _playButton->AssignAction({this, [this] { Play(); }});
  _timePrelevelButton->Initialize(InventoryType::TimeBooster);
  _lightningPrelevelButton->Initialize(InventoryType::LightningBooster);
  ShowTitle(difficulty);
  // PENDING(modes/rescue): the places for the tags of a rescue level

  // PENDING(events): the tags of what this level pays, up to as many as there is room for: a pack of the collection,
  // coins, the boost of the item hunt, double keys; the section of an event below the dialog, 6.1 high
  // PENDING(gameplay): the tag of the super ball, with Play for its info dialog
  // PENDING(mainscene): MainSceneTutorialService.TryStartPrelevelDialogTutorial
}

PrelevelBoosterButton& PrelevelDialog::TimePrelevelButton() const {
  return *_timePrelevelButton;
}
PrelevelBoosterButton& PrelevelDialog::LightningPrelevelButton() const {
  return *_lightningPrelevelButton;
}

void PrelevelDialog::ShowTitle(int difficulty) {
  // PENDING(levels): where PackJourneyService.ShouldShowLevelItemPackTutorialLevel, the name of the newest pack instead
  const size_t shown = difficulty > 0 && size_t(difficulty) < _titles.size() ? size_t(difficulty) : 0;
  for (size_t i = 0; i < _titles.size(); ++i) _titles[i].Container->SetActive(i == shown);
  _titles.at(shown).Level->SetText(fmt::format("{} {}", Texts::Instance().ToUpper(FastLocalize::Get("level")),
                                               InventoryService::Instance().CurrentLevel()));
}

void PrelevelDialog::PlayShowAnimation() {
  DialogBase::PlayShowAnimation();
  MainSceneStateService::Instance().OnPrelevelDialogOpened();
}

void PrelevelDialog::SetBoostersForNextSession() const {
  PrelevelBoosterService::Instance().SetBoostersForNextSession(_timePrelevelButton->IsSelected(),
                                                               _lightningPrelevelButton->IsSelected());
}
void PrelevelDialog::Play() {
  SetBoostersForNextSession();
  if (LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel)) Close();
}
}  // namespace game
