#include "gameplay/tutorials/TutorialBoardBooster.h"

#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/LevelService.h"
#include "gameplay/boosters/BoosterMatchItem.h"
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
  constexpr float highestHeap = 12, longestFall = 2;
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
    co_await WaitForBoard();
  }
  HoldBoard(true);
  if (BaseItem* booster = FindBoosterInTheMiddle()) {
    booster->Object().SetEuler(BoosterMatchItem::Upright);  // on its edge, nobody would know the lightning
    co_await OfferBooster(booster, _text);
  }
  Destroy();
}
}  // namespace game
