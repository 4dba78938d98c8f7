#include "gameplay/tutorials/TutorialLevel0001.h"

#include "foundation/texts/FastLocalize.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/goals/GoalItem.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/ItemTypeService.h"
#include "system/CameraService.h"

namespace game {
static std::vector<BaseItem*> FindHammers() {
  const auto all = GameplayBoardService::Instance().GetAllItemsOfType(ItemTypeService::HammerItemIndex);
  return {all.begin(), all.begin() + std::min<long>(long(all.size()), MatchService::MatchSize)};
}
bool TutorialLevel0001::CanPlay() {
  return FindHammers().size() == MatchService::MatchSize;
}

Routine TutorialLevel0001::Start() {
  _dark = &InstantiateTutorialBackground();
  _bubble = &InstantiateTutorialBubble();
  _dark->FadeOut(false);
  _bubble->Show(false);
  co_await TeachMatch();
  if (_teachesGoals) co_await TeachGoals();
  Destroy();
}

Routine TutorialLevel0001::TeachMatch() {
  constexpr Vec2 margin(2.5f, 2.5f);  // of the window around the middles of the hammers
  constexpr float hammersFall = 1.2f;
  PauseLevel(true);
  SetTouchesOff(true);
  co_await Seconds(hammersFall);
  SetTouchesOff(false);
  HoldBoard(true);
  OfferItems(FindHammers());

  // Where the player sees the hammers.
  const Quat toScreen = glm::inverse(CameraService::Instance().GetCameraRotation());
  Vec3 least(std::numeric_limits<float>::max()), most(-least);
  for (const BaseItem* hammer : FindHammers()) {
    const Vec3 place = toScreen * hammer->Object().Position();
    least = glm::min(least, place);
    most = glm::max(most, place);
  }
  const auto inWorld = [&](Vec3 onScreen) { return glm::inverse(toScreen) * onScreen; };
  const Vec3 middle = (least + most) / 2.f;
  const Vec2 size = Vec2(most - least) + margin;
  _dark->SetTarget(inWorld(middle), size);
  _bubble->SetData(inWorld(middle - Vec3(0, size.y / 2 + 2, 0)), {5.5f, 2.5f}, FastLocalize::Get("tutorial_match"),
                   {.Direction = Direction::Down, .CheckScreenBounds = true});
  _goalPosition = GoalService::Instance().GetGoalPosition(ItemTypeService::HammerItemIndex);
  _dark->FadeIn();
  _bubble->Show(true);
  auto& hand = InstantiateTutorialHand();
  while (const BaseItem* next = NextOfferedItem()) {
    hand.SetTarget(next->Object().Position(), 30);
    co_await NextFrame();
  }
  hand.Show(false);
  HoldBoard(false);
  _dark->FadeOut();
  _bubble->Show(false);
  co_await Seconds(FadeTime);
  PauseLevel(false);
}

Routine TutorialLevel0001::TeachGoals() {
  PauseLevel(true);
  for (const auto& goal : GameplayUIService::Instance().TopPanel().GoalItems()) Lift(goal->Object());
  _dark->SetTarget(Vec3(0), Vec2(0));
  _dark->FadeIn();
  co_await WaitForContinue(*_bubble, _goalPosition + Vec3(0, 0, -2.7f), {6.2f, 2.25f},
                           FastLocalize::Get("tutorial_goal"));
  _dark->FadeOut();
  _bubble->Show(false);
  co_await Seconds(FadeTime);
}
}  // namespace game
