#include "levels/dialogs/PrelevelDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"
#include "events/crownrush/CrownRushContainer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "levels/dialogs/DialogSlots.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "levels/dialogs/PrelevelBoosterButton.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "player/InventoryService.h"
#include "superball/home/SuperBallTagContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PrelevelDialog);

static constexpr int TagSortingStep = 10;  // each tag lies behind the one before it, but in front of the backdrop

void PrelevelDialog::Open(int difficulty) {
  // Two fingers can press the play button at once.
  if (dynamic_cast<PrelevelDialog*>(DialogService::Instance().CurrentDialog())) return;
  DialogService::Instance().OpenDialog<PrelevelDialog>("Dialogs/PrelevelDialog", difficulty);
}

void PrelevelDialog::Initialize(int difficulty) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _playButton->AssignAction({this, [this] { Play(); }});
  _timePrelevelButton->Initialize(InventoryType::TimeBooster);
  _lightningPrelevelButton->Initialize(InventoryType::LightningBooster);
  _crownRushContainer->Initialize({this, [this] { SetBoostersForNextSession(); }});
  ShowTitle(difficulty);
  _superBallTag->Initialize({this, [this] { Play(); }});
  ShowTags();
  MainSceneTutorialService::TryStartPrelevelDialogTutorial(*this);
  EventBottomDialogService::Instance().RegisterDialog(*this, 6.3f);
}

PrelevelBoosterButton& PrelevelDialog::TimePrelevelButton() const {
  return *_timePrelevelButton;
}
PrelevelBoosterButton& PrelevelDialog::LightningPrelevelButton() const {
  return *_lightningPrelevelButton;
}
CrownRushContainer& PrelevelDialog::CrownRush() const {
  return *_crownRushContainer;
}

void PrelevelDialog::ShowTitle(int difficulty) {
  const int level = InventoryService::Instance().CurrentLevel();
  const auto& journey = PackJourneyService::Instance();
  const PackJourneyItemPack* newPack =
      journey.ShouldShowLevelItemPackTutorialLevel(level) ? journey.GetLastUnlockedItemPack() : nullptr;
  const size_t shown = !newPack && difficulty > 0 && size_t(difficulty) < _titles.size() ? size_t(difficulty) : 0;
  for (size_t i = 0; i < _titles.size(); ++i) _titles[i].Container->SetActive(i == shown);
  _titles.at(shown).Level->SetText(
      newPack ? newPack->GetPackName()
              : fmt::format("{} {}", Texts::Instance().ToUpper(FastLocalize::Get("level")), level));
}

void PrelevelDialog::ShowTags() {
  size_t shown = 0;
  for (const PrelevelTag& tag : Listed<PrelevelTag>::All()) {
    if (shown == _tagPlaces.size()) break;
    const char* path = tag.Template();
    if (!path) continue;
    SortingExtensions::AddSortingOffset(Instantiate(path, _tagPlaces[shown].Get()),
                                        TagSortingStep * int(_tagPlaces.size() - 1 - shown));
    ++shown;
  }
  constexpr float width = 2.6f;
  for (size_t i = 0; i < shown; ++i) {
    Vec3 place = _tagPlaces[i]->LocalPosition();
    place.x = (float(i) - float(shown - 1) / 2) * width;
    _tagPlaces[i]->SetLocalPosition(place);
  }
  if (shown == 0) return;
  constexpr float rowHeight = 1.5f;
  _panel->SetSize(_panel->Size() + Vec2(0, rowHeight));
  _panel->Object().SetLocalPosition(_panel->Object().LocalPosition() - Vec3(0, rowHeight / 2, 0));
}

void PrelevelDialog::PlayShowAnimation() {
  DialogBase::PlayShowAnimation();
  EventBottomDialogService::Instance().TryPlayShowAnimation(0.1f);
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
