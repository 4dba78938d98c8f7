/*
 * Shows one reward of the pass and decides what a tap on it does. Initialize has to come first,
 * because the path and index it stores are what the later calls ask the event service about.
 * SetReachedSteps then brings in the progress, and Refresh turns progress, premium state and claim
 * state into button, tick and lock. A tap ends in a claim or in a tooltip that tells why there is
 * none; a claim goes through the service, and what comes back floats up from here.
 */
#include "shop/pass/RivetPassRewardDisplay.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassPurchaseFlow.h"
#include "shop/pass/RivetPassTooltip.h"
#include "system/AudioService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(RivetPassRewardDisplay);
using enum PassPathType;

namespace {
constexpr int AboveList = 900;
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}
}  // namespace

void RivetPassRewardDisplay::Initialize(PassPathType path, int index, ScrollableArea& list) {
  _path = path;
  _index = index;
  const auto& [chestType, rewards] = Pass().Data().Reward(path, index);
  const bool areGifts = path == Premium && index == 0;
  // One item without a chest type is shown as itself; a chest type other than 0, or two items and
  // more, make it a chest.
  const bool isChest = !areGifts && (chestType != 0 || rewards.size() > 1);
  _reward->Object().SetActive(!areGifts && !isChest);
  if (!rewards.empty()) _reward->SetRewardData(rewards.front());
  _chest->Object().SetActive(isChest);
  // Held within the images at both ends: with three of them, type -1 takes image 0 and type 7
  // takes image 2. There must be at least one image, or at() throws.
  _chest->SetSprite(_chestImages.at(std::min(size_t(std::max(chestType, 0)), _chestImages.size() - 1)));
  if (_gifts) _gifts->SetActive(areGifts);
  if (_ownName && areGifts) PassGoldenNameUtils::HandleGoldenName(*_ownName);

  for (const auto& button : {_button, _claimButton}) button->SetTargetMask(&list);
  _button->AssignAction({this, [this] { OnTouch(); }});
  _claimButton->AssignAction({this, [this] { Claim(); }});
}
void RivetPassRewardDisplay::Destroyed() {
  _appear.Kill();
  _shake.Kill();
}

bool RivetPassRewardDisplay::IsReached() const {
  // Indexes count from 0, so 3 reached steps cover the indexes 0 to 2. Extra rewards follow the
  // normal steps: with 30 of those, extra reward 0 needs 31.
  return _reachedSteps > (_path == Extra ? Pass().Data().NormalStepCount() + _index : _index);
}
bool RivetPassRewardDisplay::IsLocked() const {
  return _path != Free && !Pass().IsPremium();
}
bool RivetPassRewardDisplay::IsClaimable() const {
  return IsReached() && !IsLocked() && !Pass().IsRewardClaimed(_path, _index);
}
void RivetPassRewardDisplay::Refresh() {
  constexpr float aboveButton = 0.33f;
  _claimButton->Object().SetActive(IsClaimable());
  _content->SetLocalPosition({0, IsClaimable() ? aboveButton : 0, 0});
  _tick->SetActive(Pass().IsRewardClaimed(_path, _index));
  if (_lock) _lock->SetActive(IsLocked());
}
void RivetPassRewardDisplay::SetReachedSteps(int steps, bool animate) {
  _reachedSteps = steps;
  // Has to be read before Refresh, which switches the button on. A button that was there already
  // does not pop up again.
  const bool isNew = !_claimButton->Object().IsActive();
  Refresh();
  if (!animate || !isNew || !IsClaimable()) return;
  constexpr float seconds = 0.45f;
  SceneObject& button = _claimButton->Object();
  _appear.Complete();
  const Vec3 scale = button.LocalScale();
  button.SetLocalScale(0);
  _appear = Sequence::Create(this).Append(Tween::ScaleTo(button, scale, seconds).SetEase(Ease::OutBack));
}
void RivetPassRewardDisplay::PlayUnlockAnimation() {
  if (!_lock) return;
  constexpr float pause = 0.5f, opens = 0.5f;
  // Once the pass is premium, Refresh hides the lock, so it is brought back for its own farewell.
  _lock->SetActive(true);
  const Vec3 scale = _lock->LocalScale();
  _shake.Complete();
  // The tween leaves the lock at size 0, so its scale is restored before it is hidden; a lock
  // shown later would be invisible otherwise.
  const auto hideLock = [this, scale] {
    _lock->SetLocalScale(scale);
    _lock->SetActive(false);
  };
  _shake = Sequence::Create(this)
               .Interval(pause)
               .Append(Tween::ShakeTurn(*_lock, {.Strength = {0, 0, 18}}, opens / 2))
               .Append(Tween::ScaleTo(*_lock, 0, opens / 2).SetEase(Ease::InBack))
               .OnKill({this, hideLock});
}
void RivetPassRewardDisplay::ShakeLock() {
  if (!_lock || !_lock->IsActive()) return;
  constexpr float seconds = 0.3f;
  _shake.Complete();
  _shake = Sequence::Create(this).Append(Tween::ShakeTurn(*_lock, {.Strength = {0, 0, 15}}, seconds));
}

void RivetPassRewardDisplay::OnTouch() {
  // Raised before any of the returns below, so listeners hear of the tap whatever comes of it. The
  // claim button goes straight to Claim and does not raise it.
  OnTouched();
  ShakeLock();
  const auto& [chestType, rewards] = Pass().Data().Reward(_path, _index);
  const bool isReached = IsReached(), isPremium = Pass().IsPremium();
  // With 30 normal steps, 30 reached ones open the extra road, but its first reward still needs
  // one more.
  const bool isRoadOpen = _path != Extra || _reachedSteps >= Pass().Data().NormalStepCount();
  if (Pass().IsRewardClaimed(_path, _index))
    return RivetPassTooltip::ShowText(*_button, Object(), "reward_collected_already");
  if (_path == Premium && _index == 0) return BuyPremiumPass("INFO_DIALOG");
  // A chest shows its contents even when it can be claimed; claiming it takes the claim button.
  if ((chestType != 0 || rewards.size() > 1) && isRoadOpen)
    return RivetPassTooltip::ShowRewards(*_button, Object(), rewards);
  if (IsClaimable()) return Claim();
  // Example: premium reward 5 without the pass gives "unlock_and_get_pass" at 3 reached steps and
  // "get_pass_to_get_reward" at 6.
  RivetPassTooltip::ShowText(*_button, Object(),
                             !isRoadOpen ? isPremium ? "complete_all_pass_stages" : "complete_and_get_pass"
                             : isReached ? "get_pass_to_get_reward"
                             : _path == Free || isPremium ? "collect_more_star_to_unlock"
                                                          : "unlock_and_get_pass");
}
void RivetPassRewardDisplay::Claim() {
  const auto rewards = Pass().ClaimReward(_path, _index);
  Refresh();
  // Still claimable after the call means that the service has refused, as it does while an earlier
  // command is in doubt.
  if (IsClaimable()) return RivetPassTooltip::ShowText(*_button, Object(), "try_again_message");
  if (rewards.empty()) return;
  FloatRewards(Object(), rewards, AboveList);
  OnClaimed();
}
}  // namespace game
