/*
 * Plays what a won level brought: keys rise in a trail, fly to the tile's icon, and the bar then
 * fills and pays step by step. PlayCollectSequence starts the flight and keeps the level in _gain.
 * The first key to arrive moves _gain into the FillBar task, so an empty _gain tells OnKeysEnded
 * that the bar has taken over. While either part runs, changes of the event are not shown; both
 * ways out end with ResetProgressCache and ShowEvent, in that order.
 */
#include "events/marathon/MarathonEventDisplay.h"

#include <AudioTags.h>

#include <algorithm>

#include "abtest/services/MainSceneFlowSpeedAbService.h"
#include "collection/packs/PackShow.h"
#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "events/marathon/MarathonInfoDialog.h"
#include "events/marathon/MarathonKeyIcon.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/FillbarExtensions.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/InventoryTypeUtil.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"
#include "ui/TickingFill.h"

namespace game {
COMPONENT(MarathonEventDisplay);

namespace {
constexpr float BarWidth = 7.602f;
const std::string Things = "UI/MainScene/MenuDisplay/CollectObjects/";

// A trail that rises to the right, now and then with a small drop.
std::vector<Vec3> PlacesOfKeys(int count) {
  auto& chance = Random::Instance();
  std::vector<Vec3> places;
  Vec3 last{0, -2, 0};
  float highest = last.y;
  bool hasDropped = false;
  for (int i = 0; i < count; ++i) {
    // A drop does not lower this, so the trail goes on from its peak. After places at -1.7 and
    // -1.8 the next one is at least 0.25 above -1.7.
    highest = std::max(highest, last.y);
    // No two drops follow each other.
    const bool drops = !hasDropped && chance.Float(0, 100) < 15;
    // The key after a drop moves a little further right, clear of the lower one.
    const Vec3 place{last.x + chance.Float(0.25f, 0.3f) + (hasDropped ? 0.13f : 0),
                     highest + (drops ? chance.Float(-0.1f, -0.05f) : chance.Float(0.25f, 0.42f)), 0};
    hasDropped = place.y < last.y;
    places.push_back(last = place);
  }
  return places;
}
}  // namespace

void MarathonEventDisplay::Initialize(int order) {
  DisplayBase::Initialize(order);
  SetSpeedMultiplier(MainSceneFlowSpeedAbService::Instance().GetBaseSpeedMultiplier());
  _eventChanged =
      MarathonEventService::Instance().OnCurrentEventChanged.Subscribe({this, [this] { TryLoadEventData(); }});
  // The event may have been chosen before the subscription, so the present one is shown here.
  TryLoadEventData();
}
void MarathonEventDisplay::Destroyed() {
  // The task was started in the scope of the main scene, not in that of this tile, so it has to be
  // stopped by hand.
  _filling.Destroy();
  _keys.Kill();
}

void MarathonEventDisplay::TryLoadEventData() {
  // A change that comes during the animation is not lost, as the animation calls ShowEvent when it
  // ends.
  if (!ProgressAnimationPlaying()) ShowEvent();
}
void MarathonEventDisplay::UpdateRemainingTime() {
  const int64_t seconds = MarathonEventService::Instance().RemainingTime();
  View().ShowRemainingTime(seconds);
  // An event that runs out during the animation stays visible until the bar is done.
  if (seconds <= 0 && !ProgressAnimationPlaying()) Show(false);
}
void MarathonEventDisplay::GetTouchAction(bool isAfterTutorial) {
  MarathonInfoDialog::Open(isAfterTutorial);
}

void MarathonEventDisplay::ShowEvent() {
  auto& event = MarathonEventService::Instance();
  const bool isPlaying = event.IsPlaying();
  if (isPlaying) {
    // LastLevel holds the progress from before the won level until ResetProgressCache is called.
    // Current progress would give the result away before the keys have flown.
    const auto& last = event.LastLevel();
    _keyIcon->UpdateView();
    ShowProgress(float(last.Progress), event.GetStepTarget(last.Step));
    ShowReward(*event.CurrentEventData(), last.Step);
  }
  Show(isPlaying);
}
void MarathonEventDisplay::ShowProgress(float value, int target) {
  // The bar keeps a sliver of its width at 0, and also for target 0, which would otherwise divide
  // by zero. 3 of 12 keys give 0.25 * 7.602 = 1.9005.
  const float share = target > 0 ? std::clamp(value / float(target), 0.001f, 1.f) : 0.001f;
  _barFill->SetSize({share * BarWidth, _barFill->Size().y});
  _infoText->SetText(fmt::format("{}/{}", int(value), target));
}
// Coins of the last step are shown as a whole heap.
void MarathonEventDisplay::ShowReward(const MarathonEventData& event, int step) {
  // After the last step there is no next reward, and the display keeps what it shows.
  if (step >= event.StepCount()) return;
  const RewardData& reward = event.Reward(step);
  const bool isGrand = step + 1 == event.StepCount() && reward.RewardType == InventoryType::Coin;
  _rewardDisplay->SetRewardData(isGrand ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
}

void MarathonEventDisplay::SetSpeedMultiplier(float speedMultiplier) {
  // Stored for the sequences to come; the lines below hurry those that already run.
  _speedMultiplier = speedMultiplier;
  _keys.SetTimeScale(speedMultiplier);
  _bar.SetTimeScale(speedMultiplier);
}

float MarathonEventDisplay::PlayCollectSequence(const MarathonEventService::LevelResult& level) {
  // Has to come first: if an older flight still runs, its kill leads to OnKeysEnded, which empties
  // _gain and destroys _flying.
  _keys.Kill();
  _gain = {.Level = level};
  // One hold for each reward, in the same order, so that FillBar finds both under one index.
  for (const auto& [type, amount] : level.Rewards)
    _gain.Shares.push_back(DelayedRewardService::Instance().TakeOver(type, amount));
  AudioService::Instance().Play(AudioTag::Marathon_Key_Appear);
  _flying = &SceneObject::Create("Flying", &Object());
  const std::vector<Vec3> places = PlacesOfKeys(level.Gained);
  // front() needs at least one key. The service makes no level result for the tile when nothing
  // was gained.
  _keys = Sequence::Create(this).Append(AddCounter(places.front() + Vec3(-0.651f, -0.32f, 0)));
  for (int i = 0; i < level.Gained; ++i) {
    SceneObject& key = Instantiate(Things + "MarathonDisplayCollectObject", &*_flying);
    key.SetPosition(places[size_t(i)]);
    key.GetInTree<MarathonKeyIcon>()->UpdateView();
    // FlightOf waits another 0.1 s per index, so keys start 0.16 s apart. At speed 1 the first
    // arrives after 0.316 + 0.675 = 0.991 s and the fifth after 1.631 s.
    _keys.Insert(0.06f * float(i), FlightOf(key, i));
  }
  // Duration does not include the speed yet, so it is divided here.
  const float seconds = _keys.Duration() / _speedMultiplier;
  // The clean-up hangs on the kill, so that it also happens when the flight is cut short.
  _keys.SetTimeScale(_speedMultiplier).OnKill({this, [this] { OnKeysEnded(); }});
  return seconds;
}

// Shows how many keys were won. If they count double, it shows half of that number first, until a key from the play
// button has flown into it.
Sequence MarathonEventDisplay::AddCounter(Vec3 place) {
  // Gained already contains the multiplier: three keys that count double arrive as 6, shown as +3
  // and then as +6.
  const int keyCount = _gain.Level.Gained;
  const bool isDouble = _gain.Level.Multiplier == 2;
  SceneObject& counter = Instantiate(Things + "MultiplierAnimation/KeyChallengeCollectMultiplier", &*_flying);
  auto& text = *counter.GetInTree<TypesetterTemplate>();
  counter.SetPosition(place);
  counter.SetLocalScale(0);
  text.SetText(fmt::format("+{}", isDouble ? keyCount / 2 : keyCount));
  Sequence show = Sequence::Create(&counter).Append(Tween::ScaleTo(counter, 1, 0.35f).SetEase(Ease::OutBack));
  if (isDouble) {
    SceneObject& key = Instantiate(Things + "MarathonDisplayCollectObject", &*_flying);
    HomePage& home = MainSceneUI::Instance().HomePage();
    key.GetInTree<MarathonKeyIcon>()->UpdateView();
    key.SetPosition(home.GetPlayButtonPosition());
    key.SetLocalScale(0);
    const auto showAll = [&text, &key, keyCount] {
      key.Destroy();
      text.SetText(fmt::format("+{}", keyCount));
      text.SetColour({1, 1, 0, 1});
    };
    // The button is hit at the moment the key leaves it. The key grows in the first half of its
    // way, and the text changes when it lands.
    show.Call({&home, [&home] { home.PlayButton().PlayHitAnimation(false); }})
        .Append(Tween::MoveTo(key, place, 0.2f).SetEase(Ease::Linear))
        .Join(Tween::ScaleTo(key, 2.4f, 0.1f))
        .Call({&counter, showAll})
        .Append(Tween::ScaleTo(counter, 1.4f, 0.15f).SetLoops(2, Loop::ThereAndBack));
  }
  // The counter stays readable for a moment. Altogether it takes 1.3 s, or 1.8 s with the
  // doubling.
  return show.Interval(0.6f).Append(Tween::ScaleTo(counter, 0, 0.35f).SetEase(Ease::InBack));
}

Sequence MarathonEventDisplay::FlightOf(SceneObject& key, int index) {
  const auto& camera = CameraService::Instance();
  const Vec3 icon = View().Icon().Position();
  // Given in shares of the screen, so that the bend grows with it.
  const Vec3 swing{-0.4f * camera.ScreenWidth(), -0.3f * camera.ScreenHeight(), 0};
  const auto path = BezierUtils::CalculateCubicBezierPath(key.Position(), swing, icon, 25);
  constexpr float appear = 0.316f, fly = 0.675f;
  key.SetLocalScale(0);
  // The delay grows with the index, so key 0 is the first to arrive, on which OnKeyArrived relies.
  return Sequence::Create(&key)
      .Interval(0.1f * float(index))
      .Append(Tween::ScaleTo(key, 1, appear).SetEase(Ease::OutBack))
      .Append(Tween::Follow(key, path, fly).SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(key, 0.475f, fly).SetEase(Ease::InSine))
      .Call({this, [this, arrived = Ref(&key), index] {
    // The key may be gone by now, hence the test of the reference.
    if (arrived) arrived->DestroyNow();
    OnKeyArrived(index == 0);
  }});
}
void MarathonEventDisplay::OnKeyArrived(bool isFirst) {
  // The exchange hands the level to the task and leaves _gain empty. The bar fills while the other
  // keys are still in the air.
  if (isFirst)
    _filling = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, FillBar(std::exchange(_gain, {})));
  AudioService::Instance().Play(AudioTag::Marathon_Key_Collect);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  View().HitParticle().Play();
  SceneObject& icon = View().Icon();
  // Keys can land faster than the bounce of 0.141 s ends: at speed 2 they come 0.08 s apart.
  // Without the reset to 1 the icon would start from a half-finished scale.
  _keyHit.Kill();
  icon.SetLocalScale(1);
  _keyHit = Sequence::Create(&icon)
                .Append(Tween::ScaleTo(icon, 0.9375f, 0.0585f).SetEase(Ease::OutSine))
                .Append(Tween::ScaleTo(icon, 1, 0.0825f).SetEase(Ease::InSine));
}
// If the keys were cut short before the first one arrived, the bar shows the player's progress at once.
void MarathonEventDisplay::OnKeysEnded() {
  // Takes along the counter and the keys that have not arrived.
  _flying->DestroyNow();
  // Event is still set only if no key has arrived. Otherwise FillBar owns the level and shows the
  // event at its end.
  if (!std::exchange(_gain, {}).Level.Event) return;
  MarathonEventService::Instance().ResetProgressCache();
  ShowEvent();
}

Routine MarathonEventDisplay::FillBar(Gain gain) {
  const auto& event = gain.Level.Event->Data.As<MarathonEventData>();
  // `left` counts from the start of the current step, not from where the bar stands. With targets
  // 5 and 8, progress 3 and 9 keys it is 12: the bar goes from 3 to 5, pays, and then goes from 0
  // to 7 of 8.
  int step = gain.Level.Step, from = gain.Level.Progress, left = from + gain.Level.Gained;
  _glow.Kill();
  _glow = FillbarExtensions::Glow(*_barFill);
  for (; step < event.StepCount(); ++step, from = 0) {
    const int target = event.Target(step);
    // If the keys end exactly on a target, the next step has nothing to fill and the loop stops
    // there.
    if (const int to = std::min(left, target); to > from) co_await FillTo(from, to, target);
    if (left < target) break;
    left -= target;
    // Rewards and shares begin with the first step that this level completed, not with step 0 of
    // the event.
    const size_t completed = size_t(step - gain.Level.Step);
    gain.Shares.at(completed).HandOver();
    co_await GiveReward(gain.Level.Event, step, gain.Level.Rewards.at(completed));
  }
  if (step < event.StepCount())  // after the last step its dialog opens the packs
    co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened("MarathonRewardClaim"),
                                    _rewardDisplay->Object().Position());
  _glow.Kill();
  _glow = FillbarExtensions::Fade(*_barFill);
  // Needed before ShowEvent, which would otherwise jump back to the progress from before the
  // level.
  MarathonEventService::Instance().ResetProgressCache();
  ShowEvent();  // another event may have come meanwhile
}
Tween MarathonEventDisplay::FillTo(int from, int to, int target) {
  AudioService::Instance().Play(AudioTag::Marathon_Bar_Fill);
  // Sets the start at once, so that the bar does not show the old value until the first tick.
  ShowProgress(float(from), target);
  // Takes half a second however many keys there are. It is kept in _bar so that SetSpeedMultiplier
  // can hurry it.
  _bar = FillWithTicks(*this, {.From = float(from), .To = float(to), .Seconds = 0.5f},
                       [this, target](float value) { ShowProgress(value, target); })
             .SetEase(Ease::InOutSine)
             .SetTimeScale(_speedMultiplier);
  return _bar;
}

// The row and the reward are taken by value, because a coroutine can outlive the arguments it was
// called with.
Routine MarathonEventDisplay::GiveReward(MarathonEventService::Row row, int step, RewardData reward) {
  const auto& event = row->Data.As<MarathonEventData>();
  const bool isLast = step + 1 == event.StepCount();
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  const Vec3 place = _rewardDisplay->Object().Position();
  // Empties the bar for the next step. After the last one the text reads 0/0.
  ShowProgress(0, isLast ? 0 : event.Target(step + 1));
  if (isLast) {
    // The dialog takes over the last reward, and the bar does not wait for it.
    GenericRewardFlowController::Start("Dialogs/Marathon/MarathonClaimDialog",
                                       {.Rewards = {reward}, .Claim = "MarathonRewardClaim"});
    co_return;
  }
  // The next reward takes the place of the old one just before that one flies off.
  ShowReward(event, step + 1);
  _rewardChangeParticle->Play();
  // The flight starts when PayFrom is called; only the wait comes after it.
  co_await Seconds(PayFrom(place, reward));
}
// Lets a reward fly to where it is counted. Returns after how many seconds the bar may go on; coins and free time are
// still flying then.
float MarathonEventDisplay::PayFrom(Vec3 place, const RewardData& reward) {
  const auto& panels = MainSceneUI::Instance().TopPanel();
  constexpr float untilSeen = 0.42f;
  if (reward.RewardType == InventoryType::Coin) {
    panels.Coins().PlayCoinCollectSequence(place, reward.Amount, 5, {});
    return untilSeen;
  }
  if (reward.RewardType == InventoryType::UnlimitedLife) {
    panels.Lives().PlayLifeCollectSequence(place, reward.Amount, 0);
    return untilSeen;
  }
  if (InventoryTypeUtil::IsPackOrWildcard(reward.RewardType)) return untilSeen;  // opened when the bar stands still
  auto& flight = RewardCollectAnimationController::Create();
  // Starts where the tile has shown the reward, so that it seems to leave the tile.
  flight.InstantiateRewardDisplay(reward).Object().SetPosition(place);
  flight.PlayCollectAnimation();
  return 0.2f;
}
}  // namespace game
