/*
 * Plays the tutorial as one routine: it holds the pause, picks the life rings, darkens the rest
 * and waits until the rings are matched. Whatever it changes on the way is noted in members, and
 * GiveBack undoes it from there. That runs from Destroy and from the destructor, so an early end
 * restores the board too. The flow task registers the tutorial and owns it.
 */
#include "modes/rescue/play/RescueGameplayTutorial.h"

#include <algorithm>
#include <cmath>

#include "gameplay/items/ItemModel.h"
#include "levels/data/ItemTypeService.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/play/RescueHintService.h"
#include "modes/rescue/play/RescueLevelInputService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "player/InventoryService.h"
#include "system/CameraService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
constexpr float BackgroundZ = 70, HandZ = 42;
constexpr float OpeningDelay = 1.2f, FadeDuration = 0.15f;
constexpr float HandOffsetFactor = 0.6f, HandRotation = 30;
// Which of the life rings are shown, counted from below. They do not all lie in one corner.
constexpr size_t TutorialTargetIndices[] = {9, 11, 15};
}  // namespace

std::vector<RescueLevelMatchItem*> RescueGameplayTutorial::SelectTargets() {
  auto rings = RescueHintService::GetItemsOnScreen();
  std::erase_if(rings, [](const auto* item) { return item->ItemId() != ItemTypeService::LifeRingItemIndex; });
  if (rings.size() < RescueMatchService::MatchSize) return {};
  // Sorts by rows from below, then from left to right. Heights are rounded to hundredths, so rings
  // at 1.231 and 1.234 both count as 123 and are ordered by x.
  std::ranges::sort(rings, {}, [](const auto* item) {
    const Vec3 at = item->Object().Position();
    return std::pair(std::lround(at.y * 100), at.x);
  });
  // The largest index is 15, which needs at least 16 rings. With fewer, the lowest ones are taken.
  if (rings.size() <= TutorialTargetIndices[2]) return {rings.begin(), rings.begin() + RescueMatchService::MatchSize};
  std::vector<RescueLevelMatchItem*> targets;
  for (const size_t index : TutorialTargetIndices) targets.push_back(rings[index]);
  return targets;
}

Routine RescueGameplayTutorial::Start() {
  // Taken before the opening delay, so that this wait costs the player no time.
  _pause = RescueGameManager::Instance().Pause();
  co_await Play();
  Destroy();
}

Routine RescueGameplayTutorial::Play() {
  co_await Seconds(OpeningDelay);
  // Stored after the delay, so that a player who leaves before he has seen anything is taught the next time.
  InventoryService::Instance().SetItemAmount(InventoryType::HasSeenRescueTutorialLevel, 1);
  const auto targets = SelectTargets();
  if (targets.empty()) co_return;
  RescueGameplayPhysicsService::Instance().LockPhysics(true);
  // Remembers that the lock is ours, so GiveBack doesn't release one that it never took.
  _isPhysicsLocked = true;
  auto& dark = InstantiateTutorialBackground(BackgroundZ);
  auto& hand = InstantiateTutorialHand(HandZ);
  hand.Show(false);
  Show(targets);
  hand.Object().SetLayerInTree(LayerNumber("Tutorial"));
  dark.SetTarget(Vec3(0), Vec2(0));
  dark.FadeIn();
  co_await Seconds(FadeDuration);

  dark.EnableColliders(false);
  // Gives back only the input half of the hold. The time half stays, so rings can be tapped while
  // the clock stands.
  _pause->Input.Release();
  RescueLevelInputService::Instance().SetTutorialInput(true);
  const RescueLevelMatchItem& pointedAt = *targets[1];
  const Vec3 middle = pointedAt.Object().Position();
  // The hand goes to the side of the ring that faces the middle of the screen. For a ring at x =
  // -1 with radius 0.5 it points at -0.7, turned by 30; for one at x = 1 at 0.7, turned by -30.
  const float side = middle.x <= 0 ? 1.f : -1.f;
  hand.SetTarget(middle + Vec3(side * pointedAt.BoundingRadius() * HandOffsetFactor, 0, 0), side * HandRotation);
  hand.Show(true);
  co_await Until([] { return RescueMatchService::Instance().SelectedItemCount() > 0; });
  hand.Show(false);
  co_await Until([this] { return AreAllMatched(); });
  dark.FadeOut();
  co_await Seconds(FadeDuration);
}

void RescueGameplayTutorial::Show(const std::vector<RescueLevelMatchItem*>& targets) {
  CameraService::Instance().AddTutorialCamera();
  _hasTutorialCamera = true;
  for (RescueLevelMatchItem* target : targets) {
    target->SetHintHighlight(true);
    target->Model().SetTutorialLayer(true, false);
    target->ItemCollider().Object().SetLayer(LayerNumber("Tutorial"));
    _targets.emplace_back(target);
  }
}
bool RescueGameplayTutorial::AreAllMatched() const {
  // A ring that has been destroyed, or that can't be used any more, counts as matched.
  return std::ranges::none_of(_targets, [](const auto& target) { return target && target->CanUseItem(); });
}

void RescueGameplayTutorial::Destroy() {
  GiveBack();
  TutorialBase::Destroy();
}
void RescueGameplayTutorial::GiveBack() {
  // The exchange empties the list first, so a second call, such as the destructor's after Destroy,
  // finds no targets left.
  for (const auto& target : std::exchange(_targets, {})) {
    if (!target) continue;
    target->SetHintHighlight(false);
    target->Model().SetTutorialLayer(false, false);
    target->ApplyPhysics();
  }
  if (std::exchange(_hasTutorialCamera, false))
    if (auto* camera = CameraService::Find()) camera->RemoveTutorialCamera();
  // Found with Find, as are the camera and physics, because a service may be gone already when the
  // destructor runs.
  if (auto* input = RescueLevelInputService::Find()) input->SetTutorialInput(false);
  if (std::exchange(_isPhysicsLocked, false))
    if (auto* physics = RescueGameplayPhysicsService::Find()) physics->LockPhysics(false);
  _pause.reset();
}

void RescueLevelTutorialFlowTask::TryRegister() {
  if (InventoryService::Instance().GetItemAmount(InventoryType::HasSeenRescueTutorialLevel) == 1) return;
  FlowTaskService::Instance()
      .Lane(FlowTaskLaneType::RescueLevel)
      .Register(std::make_shared<RescueLevelTutorialFlowTask>(), {});
}
Routine RescueLevelTutorialFlowTask::Run() {
  co_await _tutorial->Start();
  // Ends the tutorial object as Kill does; its destructor calls GiveBack.
  _tutorial.reset();
}
}  // namespace game
