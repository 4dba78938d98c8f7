/*
 * Runs one goal card: its count, its picture and its animations. Increase and Decrease change the
 * count, and each decrease starts either the hit or the complete animation. The animations share
 * _sequence: starting one kills the one before, whose OnKill handler brings the card to its end
 * state, so a handler must work at whatever point it is cut off. Effects are borrowed from the
 * gameplay pools and have to be given back. When a completed card is done, the goal service is
 * asked to reposition the goals.
 */
#include "gameplay/goals/GoalItem.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/SortingExtensions.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/effects/PoolableParticle.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemData.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(GoalItem);

namespace {
constexpr Vec3 UpAxis{0, 1, 0}, ForwardAxis{0, 0, 1};
}  // namespace

void GoalItem::Initialize(int itemType, int count) {
  _sortingOrder = SortingExtensions::GetMinSortingOrder(Object());
  _checkmark->SetActive(false);
  _countText->Object().SetActive(true);
  Object().SetLocalRotation(Quat(1, 0, 0, 0));
  _count = count;
  _itemType = itemType;
  // Drops a load begun for an earlier item type, whose picture could otherwise arrive after the
  // new one.
  _creationTask.Destroy();
  _creationTask = ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, LoadGoalSprite(itemType));
}
Routine GoalItem::LoadGoalSprite(int itemType) {
  StepwiseResult<std::shared_ptr<MatchItemData>> data;
  co_await ItemService::Instance().GetItemData(itemType, data);
  if (data.Result()) _goalSprite->SetSprite(data.Result()->GoalSprite);
  // Runs even when no data came, because Initialize sets the count without writing the text.
  UpdateView();
}

void GoalItem::SetSortingOrder(int order) {
  // Shifts by the difference, so going from 10 to 25 adds 15.
  AddSortingOffset(order - _sortingOrder);
  _sortingOrder = order;
}
// Doesn't touch _sortingOrder, so a temporary offset must be taken back by its negative, as the
// complete animation does with 100 and -100.
void GoalItem::AddSortingOffset(int offset) {
  SortingExtensions::AddSortingOffset(Object(), offset);
}
void GoalItem::ShowFront(bool isFront) {
  _front->SetActive(isFront);
  _back->SetActive(!isFront);
}
void GoalItem::UpdateView() {
  _countText->SetText(std::to_string(_count));
}

void GoalItem::Increase() {
  if (_count < 1) {
    _checkmark->SetActive(false);
    _countText->Object().SetActive(true);
  }
  ++_count;
  UpdateView();
}
bool GoalItem::Decrease() {
  // From 2 the count falls to 1 and the card plays a hit. From 1 it falls to 0, and the checkmark
  // replaces the number.
  if (--_count >= 1) {
    UpdateView();
    PlayHitSequence();
    return false;
  }
  _checkmark->SetActive(true);
  _countText->Object().SetActive(false);
  PlayCompleteSequence();
  return true;
}

// Also the end state of PlayAppearSequence, so it has to set everything that the sequence
// animates.
void GoalItem::AppearInstant(float targetX) {
  ShowFront(true);
  Object().SetLocalPosition({targetX, 0, 0});
  Object().SetLocalRotation(Quat(1, 0, 0, 0));
  Object().SetLocalScale(1);
}
void GoalItem::PlayAppearSequence(float targetX, int index) {
  _sequence.Kill();
  ShowFront(false);
  Object().SetLocalScale(0);
  // Later cards start deeper and later: index 2 begins at z 1.5 and waits 16 frames.
  Object().SetLocalPosition({-CameraService::Instance().ScreenWidth() / 2, -0.46f, float(index) * 0.75f});
  const float wait = Frames(8) * float(index), time = Frames(26);
  const auto turnToFront = [this] { ShowFront(true); };
  // The turn is linear, so after 20 of 26 frames it stands at about 277 degrees, just past edge-on
  // at 270, where swapping back for front is hardly seen.
  _sequence = Sequence::Create(this)
                  .Insert(wait, Tween::MoveLocalTo(Object(), {targetX, 0, 0}, time).SetEase(Ease::OutSine))
                  .Insert(wait, Tween::TurnAbout(Object(), UpAxis, 360, time).SetEase(Ease::Linear))
                  .Insert(wait, Tween::ScaleTo(Object(), 1, time).SetEase(Ease::InOutSine))
                  .CallAt(wait + Frames(20), {this, turnToFront})
                  .OnKill({this, [this, targetX] { AppearInstant(targetX); }});
}
void GoalItem::PlayRepositionSequence(float targetX) {
  // The card takes 0.1 seconds per unit, so 3 units take 0.3 seconds.
  const float way = std::abs(Object().LocalPosition().x - targetX);
  if (way < 0.01f) return;
  _sequence.Kill();
  const auto arrive = [this, targetX] {
    const Vec3 position = Object().LocalPosition();
    Object().SetLocalPosition({targetX, position.y, position.z});
  };
  _sequence = Sequence::Create(this)
                  .Append(Tween::MoveLocalTo(Object(), Axis::X, targetX, way * 0.1f).SetEase(Ease::OutSine))
                  .OnKill({this, arrive});
}

void GoalItem::PlayHitSequence() {
  // The kill comes first because the end handler of the previous hit may set a new recycle task,
  // which the next line then has to end too.
  _sequence.Kill();
  _countParticleRecycleTask.Destroy();
  const Ref<PoolableParticle> particle =
      &ParticleService::Instance().PlayParticle(GoalCountUpdateParticlePath, *_particleHolder);
  particle->Object().SetLocalPosition({0, -0.673f, 0});
  const auto hit = [this, particle] {
    AudioService::Instance().Play(AudioTag::UI_Goal_Collected);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    if (!particle) return;
    particle->Play();
    _countParticleRecycleTask = particle->WaitAndRecycle(ServiceScopeType::LevelSessionScope);
  };
  const auto end = [this, particle] {
    Object().SetLocalScale(1);
    if (!particle || particle->IsInPool()) return;
    particle->StopEmitting();
    // If the sequence was killed before the hit, no recycle task exists yet and the effect would
    // stay out of its pool.
    if (!_countParticleRecycleTask.IsRunning() &&
        ScopeManager::Instance().IsScopeActive(ServiceScopeType::LevelSessionScope))
      _countParticleRecycleTask = particle->WaitAndRecycle(ServiceScopeType::LevelSessionScope);
  };
  _sequence = Sequence::Create(this)
                  .Append(Tween::ScaleTo(Object(), 1.18f, Frames(2)).SetEase(Ease::OutSine))
                  .Call({this, hit})
                  .Append(Tween::ScaleTo(Object(), 1, Frames(9)).SetEase(Ease::InOutSine))
                  .OnKill({this, end});
}

void GoalItem::PlayCompleteSequence() {
  // Held until OnCompletePlayed releases it, which also happens when the animation is cut short.
  _completing = GameplaySceneStateService::Instance().GoalComplete.Hold();
  AddSortingOffset(100);
  _completeParticle = &ParticleService::Instance().PlayParticle(GoalCompletedParticlePath, *_particleHolder);
  _sequence.Kill();

  const auto tilt = [this](float degrees, float frames, Ease ease = Ease::InOutSine) {
    return Tween::TurnLocalTo(Object(), AngleAxis(degrees, ForwardAxis), Frames(frames)).SetEase(ease);
  };
  const auto face = [this](bool isFront) { return Callback<>(this, [this, isFront] { ShowFront(isFront); }); };
  const auto playParticle = [this] {
    if (_completeParticle) _completeParticle->Play();
  };
  // The sparks outlive the card.
  const auto freeParticle = [this] {
    if (!_completeParticle) return;
    SceneObject& sparks = _completeParticle->Object();
    // The card has shrunk to 0 by now and would hide its children, so the sparks move to the
    // gameplay scope's object and get their own scale back.
    sparks.SetParent(&ScopeManager::Instance().GetServiceScope(ServiceScopeType::GameplayScope)->ScopeObject());
    sparks.SetLocalScale(1);
  };
  // The big turn starts at frame 6 + 9 + 8 + 14 + 8 = 45. The faces are swapped 4, 12 and 22
  // frames into it, when the eased turn is at about 105, 297 and 467 degrees, each shortly past
  // edge-on at 90, 270 and 450. Changing a tilt's length or the ease means moving these three
  // calls as well.
  _sequence = Sequence::Create(this)
                  .Call({this, [] { AudioService::Instance().Play(AudioTag::UI_Goal_Completed); }})
                  .Append(Tween::ScaleTo(Object(), 1.3f, Frames(5)).SetEase(Ease::OutSine))
                  .Join(tilt(3.725f, 6, Ease::OutSine))
                  .Call({this, playParticle})
                  .Append(tilt(-2.561f, 9))
                  .Append(tilt(0.605f, 8))
                  .Append(tilt(-0.302f, 14))
                  .Append(tilt(0, 8))
                  .Append(Tween::TurnAbout(Object(), UpAxis, 520, Frames(31)).SetEase(Ease::OutSine))
                  .Interval(0.35f)
                  .Append(Tween::ScaleTo(Object(), 0, 0.3f).SetEase(Ease::OutSine))
                  .Call({this, freeParticle})
                  .Interval(0.3f)
                  .CallAt(Frames(49), face(false))
                  .CallAt(Frames(57), face(true))
                  .CallAt(Frames(67), face(false))
                  .Insert(0, Tween::ScaleTo(*_checkmark, 1.45f, Frames(6)).SetEase(Ease::OutSine))
                  .Insert(Frames(6), Tween::ScaleTo(*_checkmark, 1, Frames(6)).SetEase(Ease::InSine))
                  .OnKill({this, [this] { OnCompletePlayed(); }});
}
void GoalItem::OnCompletePlayed() {
  AddSortingOffset(-100);
  _completing.Release();
  // The effect may already have gone back by itself. Otherwise it fades first while the session
  // scope is active, and is recycled at once when it isn't.
  if (_completeParticle && !_completeParticle->IsInPool()) {
    _completeParticle->StopEmitting();
    if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::LevelSessionScope))
      _completeParticle->WaitAndRecycle(ServiceScopeType::LevelSessionScope);
    else
      _completeParticle->Recycle();
  }
  // Forgotten here, since the pool may give the same object to another user.
  _completeParticle = nullptr;
  _countParticleRecycleTask.Destroy();
  // Find is used because a destroyed card also gets here through Reset, possibly after the service
  // has gone.
  if (auto* goals = GoalService::Find()) goals->RepositionGoals();
}

void GoalItem::Reset() {
  _sequence.Kill();
}
}  // namespace game
