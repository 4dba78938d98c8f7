/*
 * Taps through a level by feeding touches to Input. One Step picks a visible thing and sends the
 * touch down at its place on the screen, and the next sends the lift at the same pixel. After that
 * nothing is tapped until _nextTap.
 */
#include "modes/rescue/play/RescuePlayer.h"

#include <map>

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueHintService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "system/CameraService.h"

namespace game {
RescueLevelMatchItem* RescuePlayer::Choose() {
  const auto& matches = RescueMatchService::Instance();
  std::map<int, int> counts;
  const auto items = RescueHintService::GetItemsOnScreen();
  for (const auto* item : items) ++counts[item->ItemId()];
  RescueLevelMatchItem* best = nullptr;
  int most = 0;
  for (auto* item : items) {
    if (matches.IsItemSelected(*item)) continue;
    // 1000 puts the begun kind ahead of a kind with fewer things in sight than that. Among equal
    // counts the first found stays.
    const int count = item->ItemId() == matches.CurrentMatchItemType() ? 1000 : counts[item->ItemId()];
    if (count <= most) continue;
    most = count;
    best = item;
  }
  return best;
}

// During the tutorial only the shining things can be tapped.
static RescueLevelMatchItem* FindWhatIsTaught() {
  const int shining = LayerNumber("Tutorial");
  for (auto* item : RescueHintService::GetItemsOnScreen())
    if (item->ItemCollider().Object().Layer() == shining && !RescueMatchService::Instance().IsItemSelected(*item))
      return item;
  return nullptr;
}

void RescuePlayer::Step() {
  auto& input = Input::Instance();
  // Comes before the state checks, so a touch is lifted even if the level has ended or paused
  // meanwhile.
  if (std::exchange(_isTouching, false)) return input.Feed(1, TouchPhase::Ended, _pixel);
  const double now = Clock::Instance().GameTime();
  const auto* level = RescueGameManager::Find();
  if (now < _nextTap || !level || level->State() != RescueGameState::Playing) return;
  const auto* item = level->Paused() ? FindWhatIsTaught() : Choose();
  if (!item) return;
  // Asked before the tap, since the choice changes with it. With the default times the next tap
  // then waits 0.55 + 0.8 = 1.35 seconds.
  const bool isNewKindNext = RescueMatchService::Instance().DoesCompleteMatch(*item);
  _pixel = CameraService::Instance().Camera().WorldToScreen(item->Object().Position());
  input.Feed(1, TouchPhase::Began, _pixel);
  _isTouching = true;
  _nextTap = now + (isNewKindNext ? _pause + _search : _pause);
}
}  // namespace game
