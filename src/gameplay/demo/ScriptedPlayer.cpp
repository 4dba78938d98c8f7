#include "gameplay/demo/ScriptedPlayer.h"

#include <map>

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/ItemLayers.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/tray/MatchService.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/MatchTutorialDialog.h"
#include "ui/tutorials/TutorialUtils.h"

namespace game {
bool ScriptedPlayer::IsInSight(const BaseItem& item, Vec2& pixel) {
  const Camera& camera = CameraService::Instance().Camera();
  pixel = camera.WorldToScreen(item.Object().Position());
  CastHit hit;
  const size_t count = Physics::Instance().RayCast(camera.ScreenToWorld(pixel), camera.Object().Forward(), 250,
                                                   BoardItemMask, {&hit, 1});
  return count > 0 && hit.Body == &item.Body();
}

BaseItem* ScriptedPlayer::Choose() {
  const auto& tray = MatchService::Instance();
  std::map<int, std::vector<MatchItem*>> inSight;
  Vec2 ignored;
  for (BaseItem* item : GameplayBoardService::Instance().GetAllItems())
    if (item->ItemClass() == ItemClass::BoosterItem && IsInSight(*item, ignored)) return item;
  for (MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1))
    if (item->ItemState() == ItemState::Static && IsInSight(*item, ignored)) inSight[item->ItemType()].push_back(item);

  MatchItem* best = nullptr;
  int bestScore = -1;
  for (const auto& [type, items] : inSight) {
    const int waiting = int(tray.GetCollectedMatchItemsWithSpecificType(type).size()) % MatchService::MatchSize;
    const int missing = MatchService::MatchSize - waiting;
    const bool canFinish = int(items.size()) >= missing;
    // Prefers what completes a match, then goals. Begins a new type only if all three items are in sight or the tray
    // has room for a risk.
    const int score = waiting * 100 + canFinish * 50 + GoalService::Instance().IsGoalTypeExist(type) * 10;
    if (!canFinish && waiting == 0 && tray.GetEmptySpaceCount() <= 2) continue;
    if (score <= bestScore) continue;
    bestScore = score;
    best = items.front();
  }
  return best;
}

// In a lesson the player taps the button below the text, or what the hand points at.
static std::optional<Vec3> FindWhatIsTaught() {
  if (const auto* example = DialogService::Instance().GetOpenedTopDialog<MatchTutorialDialog>())
    return example->Object().GetInTree<ActionButton>()->Object().Position();
  const SceneObject& screen = CameraService::Instance().Container();
  if (const auto* bubble = screen.GetInTree<TutorialBubble>(false))
    if (const auto* button = bubble->Object().GetInTree<ActionButton>(false)) return button->Object().Position();
  const auto* hand = screen.GetInTree<TutorialTargetObject>(false);
  return hand ? std::optional(hand->Position()) : std::nullopt;
}

void ScriptedPlayer::Step() {
  auto& input = Input::Instance();
  if (std::exchange(_isTouching, false)) return input.Feed(1, TouchPhase::Ended, _pixel);
  const double now = Clock::Instance().GameTime();
  const auto* level = GameManager::Find();
  if (now < _nextTap || !level || !level->IsPlaying()) return;
  if (const auto taught = FindWhatIsTaught()) {
    _pixel = CameraService::Instance().Camera().WorldToScreen(*taught);
  } else {
    if (DialogService::Instance().IsAnyActiveDialog()) return;
    const BaseItem* item = _choose();
    if (!item || !IsInSight(*item, _pixel)) return;
  }
  input.Feed(1, TouchPhase::Began, _pixel);
  _isTouching = true;
  _nextTap = now + _pause;
}
}  // namespace game
