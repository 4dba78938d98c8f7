/*
 * Shows the energy count and sends batteries flying towards it. Energy is counted before its
 * battery arrives, so each battery holds back its share in DelayedRewardService, and VisibleEnergy
 * leaves that out. Changes to the count or to the held amounts lead to Refresh, which lowers the
 * number at once or lets CountUp raise it. Initialize makes these subscriptions, so it has to run
 * first.
 */
#include "modes/merge/board/MergeEnergyPanel.h"

#include <AudioTags.h>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/Frames.h"
#include "foundation/visuals/SortingExtensions.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/board/MergePools.h"
#include "player/DelayedRewardService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MergeEnergyPanel);

// After ShowLast, _last stands in for the event's own count. With 40 counted and 15 still in
// flight, 25 is visible.
int MergeEnergyPanel::VisibleEnergy() const {
  return std::max(0, _last.value_or(MergeEventService::Instance().EnergyCount()) -
                         DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::MergeEnergy));
}

void MergeEnergyPanel::Initialize() {
  // Drops what earlier flights left held back, which would make the first number too small.
  DelayedRewardService::Instance().ClearDelayedReward(InventoryType::MergeEnergy);
  Show(float(VisibleEnergy()));
  _energyChanged = MergeEventService::Instance().OnEnergyChanged.Subscribe({this, [this] { Refresh(); }});
  _delayChanged = DelayedRewardService::Instance().OnDelayedRewardsChanged.Subscribe(
      {this, [this](InventoryType, int) { Refresh(); }});
}
void MergeEnergyPanel::ShowLast(int energy) {
  _last = energy;
  Refresh();
}
void MergeEnergyPanel::Destroyed() {
  _hit.Kill();
}

void MergeEnergyPanel::Show(float amount) {
  _shown = amount;
  _energyAmountText->SetText(std::to_string(int(std::nearbyint(amount))));
}
void MergeEnergyPanel::Refresh() {
  if (float(VisibleEnergy()) < _shown) return Show(float(VisibleEnergy()));
  if (!_isCounting) Start(CountUp());
}
// Counts from the next frame on, because energy that is about to fly here is held back later in this one.
Routine MergeEnergyPanel::CountUp() {
  constexpr float speed = 75;
  // Stays true when another dialog cuts the routine short, and so tells Enabled to start it again.
  _isCounting = true;
  co_await NextFrame();
  // The target is read anew in each frame, so batteries that arrive meanwhile prolong the count.
  // At 75 a second, 30 more energy takes 0.4 s.
  while (_shown < float(VisibleEnergy())) {
    Show(std::min(float(VisibleEnergy()), _shown + speed * Clock::Instance().FrameTime()));
    co_await NextFrame();
  }
  _isCounting = false;
}

void MergeEnergyPanel::OnEnergyClaimed(Vec3 from, int amount, int batteries, const Callback<>& onArrived) {
  const Sequence all = Sequence::Create(this);
  // Raised before Fly holds the same amount back; the other way round, the visible energy would
  // fall below the number shown.
  if (_last) *_last += amount;
  // The last battery carries the remainder: 10 energy on 3 batteries makes 3, 3 and 4. The max
  // avoids a division by zero when there are no batteries.
  const int each = amount / std::max(batteries, 1);
  for (int i = 0; i < batteries; ++i)
    all.Insert(Frames(5) * float(i), Fly(from, i + 1 < batteries ? each : amount - each * (batteries - 1), i));
  all.OnKill(onArrived);
}
Sequence MergeEnergyPanel::Fly(Vec3 from, int amount, int turn) {
  constexpr float slowness = 3.5f * 0.85f;  // frames for each unit
  const auto share =
      std::make_shared<DelayedRewardHold>(DelayedRewardService::Instance().Hold(InventoryType::MergeEnergy, amount));
  auto& random = Random::Instance();
  auto& battery = MergePools::Instance().Spawn<PoolableObject>("MergeEnergyBolt", Object());
  SceneObject& object = battery.Object();
  SortingExtensions::AddSortingOffset(object, _baseOrder);
  const auto aside = [&random](float reach) { return random.Float(-reach, reach); };
  const Vec3 start = from + Vec3(aside(0.3f), aside(0.3f), 0), out = start + Vec3(aside(0.45f), aside(0.45f) + 0.2f, 0);
  object.SetPosition(start);
  object.SetLocalScale(0);
  // Grows with the distance, and by 3 frames for each turn: a distance of 4 at turn 2 takes 11.9 +
  // 6 = 17.9 frames.
  const float seconds = Frames(glm::distance(Vec2(from), Vec2(_energyIcon->Position())) * slowness + 3.f * float(turn));
  const auto arrive = [this, share] {
    share->Release();
    Arrive();
  };
  return Sequence::Create(&battery)
      .Call({&object, [&object] { object.SetLocalScale(0.35f); }})
      .Append(Tween::MoveTo(object, out, Frames(20)).SetEase(Ease::OutSine))
      .Join(Tween::ScaleTo(object, 1, Frames(20)).SetEase(Ease::OutSine))
      .Append(Tween::MoveTo(object, _energyIcon->Position(), seconds).SetEase(Ease::InQuad))
      .Join(Tween::ScaleTo(object, 1.3f, seconds / 2).SetEase(Ease::InSine).SetLoops(2, Loop::ThereAndBack))
      .Call({this, arrive})
      .OnComplete({&battery, [&battery] { battery.Recycle(); }});
}
void MergeEnergyPanel::Arrive() {
  constexpr float seconds = 0.1f;
  AudioService::Instance().Play(AudioTag::Merge_Event_Collect);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  // Ending the running bounce sets the icon back to its normal size, so batteries arriving in
  // quick succession do not make it swell further.
  _hit.Kill();
  _hit = Sequence::Create(this)
             .Append(Tween::ScaleTo(*_energyIcon, 1.1f, seconds))
             .Append(Tween::ScaleTo(*_energyIcon, 1, seconds))
             .OnKill({_energyIcon.Get(), [icon = _energyIcon] { icon->SetLocalScale(1); }});
}
}  // namespace game
