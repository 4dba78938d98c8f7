#include "gameplay/boosters/MagnetBoosterButton.h"

#include <AudioTags.h>

#include <algorithm>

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
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/session/LevelDependencies.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MagnetBoosterButton);

int MagnetBoosterButton::GetEnabledLevel() const {
  return LevelDependencies::MagnetBoosterUnlock;
}
bool MagnetBoosterButton::ReadyToUse() const {
  return !GameplaySceneStateService::Instance().MagnetBoosterLock.IsLocked();
}
bool MagnetBoosterButton::IsBoosterUsable() const {
  const auto& board = GameplayBoardService::Instance();
  return GameplayBoosterButton::IsBoosterUsable() && board.AreThereAnyGoalMatchItemsInsideBoard() &&
         std::ranges::any_of(board.GetAllMatchItems(GoalFilter::Goals, 1),
                             [&](const MatchItem* item) { return board.HasMatchGroup(item->ItemType()); });
}

void MagnetBoosterButton::UseBooster() {
  GameplayBoosterButton::UseBooster();
  auto& board = GameplayBoardService::Instance();
  // What the player has begun to collect, else any goal; and where fewer than three are left, another one.
  std::vector<int> types{MatchService::Instance().TryGetLastCollectedGoalItemType(),
                         GoalService::Instance().GetRandomGoalType()};
  for (const MatchItem* item : board.GetAllMatchItems(GoalFilter::Goals, 1)) types.push_back(item->ItemType());
  std::vector<MatchItem*> items;
  for (size_t i = 0; i < types.size() && items.empty(); ++i)
    if (types[i] != -1) items = board.GetMatchGroup(types[i]);
  if (items.empty())
    return LogManager::LogError(LogTag::Gameplay,
                                "Cannot use magnet booster, there is no goal type with enough objects!");

  GameplayAnalyticsService::Instance().RegisterBoosterHitItemId(BoosterUseType::InGame, InventoryType::MagnetBooster,
                                                                items.front()->ItemType());
  GameplayActionService::Instance().OnItemLogicallyCollected(MatchService::MatchSize, ItemCollectType::Magnet);
  auto& state = GameplaySceneStateService::Instance();
  _repositioning = state.ItemRepositioning.Hold();
  _booster = state.MagnetBoosterLock.Hold();
  _animation = state.MagnetAnimationLock.Hold();
  const float speed = GameplaySpeedService::Instance().MagnetBoosterSpeedMultiplier();
  PlayUseAnimation(speed);
  const Group group(items.begin(), items.end());
  const auto trayCount =
      size_t(std::ranges::count_if(items, [](const MatchItem* item) { return item->ItemContainer(); }));
  for (MatchItem* item : items) {
    item->Enable(false);
    item->ClearItemContainer();
  }
  After(0.25f / speed, {this, [this, group, trayCount, speed] { Collect(group, trayCount, speed); }});
  PlayVacuum(speed);
}

void MagnetBoosterButton::PlayVacuum(float speed) {
  SceneObject& vacuum = _vacuumParticle->Object();
  _particleSequence.Kill();
  _particleSequence = Sequence::Create(this)
                          .CallAt(0.42857143f, {this,
                                                [this] {
                                                  _vacuumParticle->Object().SetLocalScale(0.4875f);
                                                  _vacuumParticle->Play();
                                                }})
                          .Insert(1.7714286f, Tween::ScaleTo(vacuum, 0, 0.76f).SetEase(Ease::OutSine))
                          .OnComplete({this, [this] { _vacuumParticle->Stop(); }})
                          .SetTimeScale(speed);
}

void MagnetBoosterButton::Collect(const Group& group, size_t trayCount, float speed) {
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Magnet_Trigger);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceMagnetBooster());
  const float boardTop = GameplayBoardService::Instance().GetMaxY();
  const Vec3 target = Object().Position() + Vec3(0.315f, 1.406f, 1.342f);
  _collectSequence.Kill();
  _collectSequence = Sequence::Create(this);
  for (size_t i = 0; i < group.size(); ++i)
    if (group[i]) Pull(*group[i], int(i), i < trayCount, boardTop, target);
  _collectSequence.SetTimeScale(speed).OnComplete({this, [this] { OnAllCollected(); }});
}

// Those from the board fly over the heap, those from the tray swing out first.
void MagnetBoosterButton::Pull(MatchItem& item, int index, bool isFromTray, float boardTop, Vec3 target) {
  SceneObject& object = item.Object();
  const Vec3 start = object.Position();
  const float side = target.x - start.x,
              way = std::copysign(std::min(std::abs(side), isFromTray ? 3.25f : 4.25f), side);
  const Vec3 first =
      isFromTray ? Vec3(start.x - way, start.y, start.z + 5.42f) : Vec3(start.x + way, boardTop + 1.2f, start.z + 2.5f);
  const auto path = BezierUtils::CalculateCubicBezierPath(start, first, target + Vec3(0, 0, 2.25f), target, 25);
  const float seconds = BezierUtils::CalculateLength(path) * (isFromTray ? 0.0442f : 0.0362f);

  constexpr AudioTag sounds[] = {AudioTag::Gameplay_Booster_Magnet_Collect_1,
                                 AudioTag::Gameplay_Booster_Magnet_Collect_2,
                                 AudioTag::Gameplay_Booster_Magnet_Collect_3};
  const float at = 0.35f * float(index), scale = object.LocalScale().x, grown = at + (seconds - 0.05f) * 0.25f;
  const Ref<MatchItem> pulled = &item;
  _collectSequence.Insert(at, Tween::Follow(object, path, seconds).SetEase(Ease::InSine))
      .Insert(at, Tween::ScaleTo(object, scale * 1.42f, grown - at).SetEase(Ease::InSine))
      .Insert(grown, Tween::ScaleTo(object, scale, (seconds - 0.05f) * 0.65f).SetEase(Ease::OutSine))
      .Insert(at + seconds - 0.05f, Tween::ScaleTo(object, 0.45f, 0.05f))
      .CallAt(std::max(at + seconds - 0.13333334f, at),
              {this, [sound = sounds[std::min(index, 2)]] { AudioService::Instance().Play(sound); }})
      .CallAt(at + seconds, {this, [this, pulled] {
                               if (pulled) OnCollected(*pulled);
                             }});
}
void MagnetBoosterButton::OnCollected(MatchItem& item) {
  GameplayActionService::Instance().OnItemVisuallyCollected(1, ItemCollectType::Magnet);
  item.RemoveByBooster();
  MatchService::Instance().RepositionMatchItems(true);
}
void MagnetBoosterButton::OnAllCollected() {
  _animation.Release();
  _booster.Release();
  _repositioning.Release();
  GameManager::Instance().OnItemRepositionSequenceCompleted();
}

void MagnetBoosterButton::Reset() {
  GameplayBoosterButton::Reset();
  _collectSequence.Kill();
  _particleSequence.Kill();
  _vacuumParticle->Clear();
}
}  // namespace game
