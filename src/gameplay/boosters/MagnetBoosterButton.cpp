/*
 * Pulls a group of matching goal items out of the board and the tray into a magnet at the button.
 * UseBooster picks the group, reports it as collected, takes three holds and detaches the items
 * from their containers. After a short delay Collect builds one sequence in which Pull gives each
 * item its flight, while PlayVacuum runs the whirl beside it. OnCollected removes an item when its
 * flight ends, and OnAllCollected releases the holds once the sequence is over. Reset kills both
 * sequences, so none of these callbacks comes after it.
 */
#include "gameplay/boosters/MagnetBoosterButton.h"

#include <AudioTags.h>

#include <algorithm>
#include <array>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/session/LevelDependencies.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MagnetBoosterButton);

namespace {
// Distances are in units of the world, times in seconds.
constexpr float CollectDelay = 0.25f;          // after the tap
constexpr Vec3 Mouth{0.315f, 1.406f, 1.342f};  // where things vanish, seen from the button

// The whirl in front of the magnet.
constexpr float WhirlStart = 0.42857143f, WhirlScale = 0.4875f, WhirlFade = 1.7714286f, WhirlFadeTime = 0.76f;

// An item flies into the magnet along a curve, which first leads towards it by `Aside` at most, and to the front.
struct Flight {
  // The sign of `Aside` gives the direction: positive leads towards the magnet, negative away from
  // it.
  float Aside, Front;
  float TimePerUnit;
};
constexpr Flight FromBoard{.Aside = 4.25f, .Front = 2.5f, .TimePerUnit = 0.0362f};
constexpr Flight FromTray{.Aside = -3.25f, .Front = 5.42f, .TimePerUnit = 0.0442f};  // away from the magnet first
constexpr float HeightOverHeap = 1.2f, MouthApproach = 2.25f;
constexpr int CurvePoints = 25;

constexpr float TimeBetweenItems = 0.35f;
// An item grows for a quarter of its flight, shrinks back, and is swallowed at the very end.
constexpr float GrownScale = 1.42f, SwallowedScale = 0.45f, GrowShare = 0.25f, ShrinkShare = 0.65f, SwallowTime = 0.05f,
                SoundBeforeEnd = 0.13333334f;
// In the order of the items; further items repeat the last sound.
constexpr std::array CollectSounds{AudioTag::Gameplay_Booster_Magnet_Collect_1,
                                   AudioTag::Gameplay_Booster_Magnet_Collect_2,
                                   AudioTag::Gameplay_Booster_Magnet_Collect_3};
}  // namespace

int MagnetBoosterButton::GetEnabledLevel() const {
  return LevelDependencies::MagnetBoosterUnlock;
}
bool MagnetBoosterButton::ReadyToUse() const {
  return !GameplaySceneStateService::Instance().MagnetBoosterLock.IsLocked();
}
// Asks for a goal type with a whole group, which is what UseBooster needs to find something.
// Otherwise TryUseBooster stops before it spends anything.
bool MagnetBoosterButton::IsBoosterUsable() const {
  const auto& board = GameplayBoardService::Instance();
  return GameplayBoosterButton::IsBoosterUsable() && board.AreThereAnyGoalMatchItemsInsideBoard() &&
         std::ranges::any_of(board.GetAllMatchItems(GoalFilter::Goals, 1),
                             [&](const MatchItem* item) { return board.HasMatchGroup(item->ItemType()); });
}

void MagnetBoosterButton::UseBooster() {
  GameplayBoosterButton::UseBooster();
  auto& board = GameplayBoardService::Instance();
  // Takes the first of these types that has three items left: the goal that the player has begun to collect, a random
  // goal, any other.
  std::vector<int> types{MatchService::Instance().TryGetLastCollectedGoalItemType(),
                         GoalService::Instance().GetRandomGoalType()};
  // A type is added once for each of its items. Repeats do no harm, as the search below ends at
  // the first group it finds.
  for (const MatchItem* item : board.GetAllMatchItems(GoalFilter::Goals, 1)) types.push_back(item->ItemType());
  std::vector<MatchItem*> items;
  // -1 means that there is no such type. A type without a full group leaves `items` empty, and the
  // next one is tried.
  for (size_t i = 0; i < types.size() && items.empty(); ++i)
    if (types[i] != -1) items = board.GetMatchGroup(types[i]);
  if (items.empty())
    return LogManager::LogError(LogTag::Gameplay,
                                "Cannot use magnet booster, there is no goal type with enough objects!");

  GameplayAnalyticsService::Instance().RegisterBoosterHitItemId(BoosterUseType::InGame, InventoryType::MagnetBooster,
                                                                items.front()->ItemType());
  // The whole group counts now, long before it is seen to vanish; OnCollected reports the visible
  // part item by item.
  GameplayActionService::Instance().OnItemLogicallyCollected(MatchService::MatchSize, ItemCollectType::Magnet);
  auto& state = GameplaySceneStateService::Instance();
  // Taken after the early return above, because just the end of the collecting sequence gives
  // these three holds back.
  _repositioning = state.ItemRepositioning.Hold();
  _booster = state.MagnetBoosterLock.Hold();
  _animation = state.MagnetAnimationLock.Hold();
  const float speed = GameplaySpeedService::Instance().MagnetBoosterSpeedMultiplier();
  PlayUseAnimation(speed);
  const Group group(items.begin(), items.end());
  // Has to be counted before the loop below clears the containers. Collect takes the first
  // `trayCount` items for those from the tray, so this relies on the group listing them first.
  const auto trayCount =
      size_t(std::ranges::count_if(items, [](const MatchItem* item) { return item->ItemContainer(); }));
  for (MatchItem* item : items) {
    item->Enable(false);
    item->ClearItemContainer();
  }
  MatchItemTargetService::Instance().Doom(items);
  After(CollectDelay / speed, {this, [this, group, trayCount, speed] { Collect(group, trayCount, speed); }});
  PlayVacuum(speed);
}

// At normal speed the whirl appears after 0.43 seconds, shrinks from 1.77 seconds on and stops at
// 2.53. The last use left its scale at 0, so the start has to set it again.
void MagnetBoosterButton::PlayVacuum(float speed) {
  SceneObject& vacuum = _vacuumParticle->Object();
  _particleSequence.Kill();
  const auto start = [this] {
    _vacuumParticle->Object().SetLocalScale(WhirlScale);
    _vacuumParticle->Play();
  };
  const auto end = [this] { _vacuumParticle->Stop(); };
  _particleSequence = Sequence::Create(this)
                          .CallAt(WhirlStart, {this, start})
                          .Insert(WhirlFade, Tween::ScaleTo(vacuum, 0, WhirlFadeTime).SetEase(Ease::OutSine))
                          .OnComplete({this, end})
                          .SetTimeScale(speed);
}

void MagnetBoosterButton::Collect(const Group& group, size_t trayCount, float speed) {
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Magnet_Trigger);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceMagnetBooster());
  const float boardTop = GameplayBoardService::Instance().GetMaxY();
  // Fixed for all flights of this use; a button that moves later doesn't take the target with it.
  const Vec3 target = Object().Position() + Mouth;
  _collectSequence.Kill();
  _collectSequence = Sequence::Create(this);
  // Items that are gone are skipped but keep their index, so the others keep their start times and
  // still count rightly as from the tray or the board.
  for (size_t i = 0; i < group.size(); ++i)
    if (group[i]) Pull(*group[i], int(i), i < trayCount, boardTop, target);
  _collectSequence.SetTimeScale(speed).OnComplete({this, [this] { OnAllCollected(); }});
}

// Items from the board fly over the heap, those from the tray swing out first.
void MagnetBoosterButton::Pull(MatchItem& item, int index, bool isFromTray, float boardTop, Vec3 target) {
  SceneObject& object = item.Object();
  const Flight& flight = isFromTray ? FromTray : FromBoard;
  const Vec3 start = object.Position();
  const float side = target.x - start.x;
  // The curve goes aside by no more than the distance to the magnet. From the board, a distance of
  // 6 gives 4.25 towards it and a distance of 2 gives just 2; from the tray, 6 gives 3.25 the
  // other way, as the negative `Aside` turns the sign.
  const Vec3 first{start.x + std::copysign(std::min(std::abs(side), std::abs(flight.Aside)), side * flight.Aside),
                   isFromTray ? start.y : boardTop + HeightOverHeap, start.z + flight.Front};
  // Lies straight in front of the mouth, so the end of the curve leads into it from the front.
  const Vec3 last = target + Vec3(0, 0, MouthApproach);
  const auto path = BezierUtils::CalculateCubicBezierPath(start, first, last, target, CurvePoints);
  // Longer curves take longer: 20 units from the board take about 0.72 seconds.
  const float seconds = BezierUtils::CalculateLength(path) * flight.TimePerUnit;

  // The third item, with index 2, starts at 0.7 seconds. Flights longer than 0.35 seconds overlap
  // with the next.
  const float begin = TimeBetweenItems * float(index), end = begin + seconds, swallowed = end - SwallowTime;
  // The shares are of the time before the swallowing. Of 0.674 seconds the item grows for about
  // 0.17 and shrinks for about 0.44; in the tenth that is left it keeps its normal size.
  const float growing = (seconds - SwallowTime) * GrowShare, shrinking = (seconds - SwallowTime) * ShrinkShare;
  // Growing and shrinking back are relative to the size that the item has now, with x standing for
  // all three axes.
  const float scale = object.LocalScale().x;
  const AudioTag sound = CollectSounds.at(size_t(std::min(index, int(CollectSounds.size()) - 1)));
  const auto playSound = [sound] { AudioService::Instance().Play(sound); };
  // The item may be gone when its flight ends, so the reference is tested then.
  const auto collect = [this, pulled = Ref(&item)] {
    if (pulled) OnCollected(*pulled);
  };
  // The times count from the start of the shared sequence, which is why `begin` is part of each.
  // The sound comes shortly before the end, but in a very short flight not before its beginning.
  _collectSequence.Insert(begin, Tween::Follow(object, path, seconds).SetEase(Ease::InSine))
      .Insert(begin, Tween::ScaleTo(object, scale * GrownScale, growing).SetEase(Ease::InSine))
      .Insert(begin + growing, Tween::ScaleTo(object, scale, shrinking).SetEase(Ease::OutSine))
      .Insert(swallowed, Tween::ScaleTo(object, SwallowedScale, SwallowTime))
      .CallAt(std::max(end - SoundBeforeEnd, begin), {this, playSound})
      .CallAt(end, {this, collect});
}
void MagnetBoosterButton::OnCollected(MatchItem& item) {
  GameplayActionService::Instance().OnItemVisuallyCollected(1, ItemCollectType::Magnet);
  item.RemoveByBooster();
  MatchService::Instance().RepositionMatchItems(true);
}
// The holds go first, so that the game manager is told of the end when this booster no longer
// blocks anything.
void MagnetBoosterButton::OnAllCollected() {
  _animation.Release();
  _booster.Release();
  _repositioning.Release();
  GameManager::Instance().OnItemRepositionSequenceCompleted();
}

// Killing the sequences skips the callback that would stop the whirl, so its particles are cleared
// here.
void MagnetBoosterButton::Reset() {
  GameplayBoosterButton::Reset();
  _collectSequence.Kill();
  _particleSequence.Kill();
  _vacuumParticle->Clear();
}
}  // namespace game
