#include "gameplay/tutorials/LevelTutorial.h"

#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tutorials/GameplayTutorialService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
static bool IsOffered(const BaseItem* item) {
  return item && item->Model().IsHighlightedForTutorial();
}
static bool IsLevelPlayed() {
  const auto* manager = GameManager::Find();
  return manager && manager->IsPlaying();
}

LevelTutorial::LevelTutorial() : _isToCome(GameplayTutorialService::Instance().LessonsToCome.Hold()) {}

void LevelTutorial::Destroy() {
  GiveBack();
  TutorialBase::Destroy();
}
void LevelTutorial::GiveBack() {
  for (const auto& item : std::exchange(_offered, {})) {
    if (!IsOffered(item.Get())) continue;
    item->Model().SetTutorialLayer(false, true);
    item->HighlightForTutorial(false);
  }
  if (auto* input = GameplayInputService::Find()) input->SetTutorialInput(false);
  HoldBoard(false);
  PauseLevel(false);
}

void LevelTutorial::PauseLevel(bool pause) {
  if (std::exchange(_isLevelPaused, pause) == pause) return;
  if (auto* manager = GameManager::Find()) manager->Pause(pause);
}
Wait LevelTutorial::WaitForBoard() {
  return Until([] {
    return IsLevelPlayed() && !DialogService::Instance().IsAnyActiveDialog() &&
           !GameplaySceneStateService::Instance().EgoSpaceLock.IsLocked();
  });
}
void LevelTutorial::HoldBoard(bool hold) {
  if (std::exchange(_isBoardHeld, hold) == hold) return;
  if (auto* physics = GameplayPhysicsService::Find()) physics->LockPhysics(hold);
}

void LevelTutorial::OfferItems(const std::vector<BaseItem*>& items) {
  for (BaseItem* item : items) {
    item->HighlightForTutorial(true);
    item->Model().SetTutorialLayer(true, true);
    _offered.emplace_back(item);
  }
  GameplayInputService::Instance().SetTutorialInput(true);
}
BaseItem* LevelTutorial::NextOfferedItem() const {
  const auto next = std::ranges::find_if(_offered, [](const auto& item) { return IsOffered(item.Get()); });
  return next == _offered.end() ? nullptr : next->Get();
}

Routine LevelTutorial::OfferBooster(Ref<BaseItem> booster, std::string text) {
  constexpr float z = 75;
  OfferItems({booster.Get()});
  const Vec3 place = booster->Object().Position();
  auto& dark = InstantiateTutorialHighlight(z);
  dark.SetTarget(place, Vec2(3.05f));
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble(z);
  const float x = std::clamp(place.x, -1.65f, 1.65f);
  bubble.SetData({x, place.y, place.z + 2.5f}, {5.5f, 2}, text);
  bubble.SetArrowXOffset(place.x - x);
  auto& hand = InstantiateTutorialHand(z);
  hand.SetTarget(place - Vec3(0, 0, 0.3f), -35);  // the booster stays in sight
  co_await Until([this] { return !NextOfferedItem() || !IsLevelPlayed(); });
  HoldBoard(false);
  dark.FadeOut();
  bubble.Show(false);
  hand.Show(false);
  co_await Seconds(FadeTime);
}

LevelTutorial::FreePlay::FreePlay() {
  GameplaySceneStateService::Instance().GameTutorialActive.Decrease();
}
LevelTutorial::FreePlay::~FreePlay() {
  if (auto* state = GameplaySceneStateService::Find()) state->GameTutorialActive.Increase();
}

Wait LevelTutorial::WaitForContinue(TutorialBubble& bubble, Vec3 position, Vec2 size, const std::string& text,
                                    Direction direction) {
  _isContinued = false;
  bubble.SetData(
      position, size, text,
      {.ButtonAction = {this, [this] { _isContinued = true; }}, .Direction = direction, .CheckScreenBounds = true});
  bubble.Show(true);
  return Until([this] { return _isContinued; });
}
}  // namespace game
