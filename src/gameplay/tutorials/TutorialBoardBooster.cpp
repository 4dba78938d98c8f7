#include "gameplay/tutorials/TutorialBoardBooster.h"

#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/LevelService.h"
#include "gameplay/input/GameplayInputService.h"

namespace game {
static BaseItem* FindBoosterInTheMiddle() {
  auto items = GameplayBoardService::Instance().GetAllItems();
  std::erase_if(items, [](const BaseItem* item) { return item->ItemClass() != ItemClass::BoosterItem; });
  const auto nearest =
      std::ranges::min_element(items, {}, [](const BaseItem* item) { return glm::length(item->Object().Position()); });
  return nearest == items.end() ? nullptr : *nearest;
}

Routine TutorialBoardBooster::Start() {
  constexpr float z = 75, highestHeap = 12, longestFall = 2;
  constexpr int count = 5;
  PauseLevel(true);
  {
    const LockHold input = GameplayInputService::Instance().HoldGameplayInput();
    co_await Seconds(1.2);
    const double end = Clock::Instance().GameTime() + longestFall;
    co_await Until([end] {
      return GameplayBoardService::Instance().GetMaxY() <= highestHeap || Clock::Instance().GameTime() >= end;
    });
    const bool isClock = _kind == Kind::Clock;
    LevelService::Instance().CreateBoosters(isClock ? 0 : count, isClock ? count : 0);
    co_await Seconds(0.85);
  }
  HoldBoard(true);
  if (BaseItem* booster = FindBoosterInTheMiddle()) {
    OfferItems({booster});
    const Vec3 place = booster->Object().Position();
    auto& dark = InstantiateTutorialHighlight(z);
    dark.SetTarget(place, Vec2(3.05f));
    dark.FadeIn();
    auto& bubble = InstantiateTutorialBubble(z);
    const float x = std::clamp(place.x, -1.65f, 1.65f);
    bubble.SetData({x, place.y, place.z + 2.5f}, {5.5f, 2}, _text);
    bubble.SetArrowXOffset(place.x - x);
    auto& hand = InstantiateTutorialHand(z);
    hand.SetTarget(place - Vec3(0, 0, 0.3f), -35);  // it stays in sight
    co_await Until([this] { return !NextOfferedItem(); });
    HoldBoard(false);
    dark.FadeOut();
    bubble.Show(false);
    hand.Show(false);
    co_await Seconds(FadeTime);
  }
  Destroy();
}
}  // namespace game
