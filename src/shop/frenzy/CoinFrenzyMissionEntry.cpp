#include "shop/frenzy/CoinFrenzyMissionEntry.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "shop/frenzy/CoinFrenzyService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/TickingFill.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(CoinFrenzyMissionEntry);

RectFrame& CoinFrenzyMissionEntry::Frame() const {
  return *Object().Get<RectFrame>();
}
void CoinFrenzyMissionEntry::Initialize(int index, const StepRewardData& step, bool isLocked, int progress,
                                        InteractableObject& list, Callback<const std::vector<RewardData>&> onClaimed) {
  _index = index;
  _step = step;
  _isLocked = isLocked;
  _onClaimed = std::move(onClaimed);
  _text->SetText(step.Target == 1 ? FastLocalize::Get("coin_frenzy_mission_text_single")
                                  : FastLocalize::Get("coin_frenzy_mission_text", step.Target));
  _reward->SetRewardData(step.Rewards.front());
  _button->SetTargetMask(&list);
  _button->AssignAction({this, [this] { OnClicked(); }});
  ShowProgress(float(progress));
  ShowState();
}
void CoinFrenzyMissionEntry::Destroyed() {
  _shake.Kill();
  _opening.Kill();
}

void CoinFrenzyMissionEntry::ShowProgress(float progress) {
  constexpr float shortest = 0.42f, width = 3.58f;
  _progress = int(progress);
  const float share = std::min(progress / float(std::max(_step.Target, 1)), 1.f);
  _fill->Object().SetActive(share > 0);
  _fill->SetSize({std::max(shortest, width * share), _fill->Size().y});
  _progressText->SetText(fmt::format("{}/{}", std::min(_progress, _step.Target), _step.Target));
}
void CoinFrenzyMissionEntry::ShowState() {
  const bool isClaimed = CoinFrenzyService::Instance().IsStepClaimed(_index), isOpen = IsCompleted() && !isClaimed;
  _face->SetSprite(isOpen ? _claimFace : _defaultFace);
  _bar->SetActive(!IsCompleted() || (isOpen && _isLocked));
  _claim->SetActive(isOpen && !_isLocked);
  _tick->SetActive(isClaimed);
  _lock->SetActive(_isLocked);
}

Tween CoinFrenzyMissionEntry::Fill(int from, int to) {
  to = std::min(to, _step.Target);
  const float share = float(to - from) / float(std::max(_step.Target, 1));
  const auto celebrate = [this] {
    if (!IsCompleted()) return;
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    AudioService::Instance().Play(AudioTag::Mission_Center_Machine_Progress_Bar_Tick);
    _glitter->Play();
    ShowState();
    if (_isLocked) ShakeLock();
  };
  const TickingFill fill{
      .From = float(from), .To = float(to), .Seconds = 0.5f + 0.5f * share, .Whole = float(_step.Target)};
  return FillWithTicks(*this, fill, [this](float value) { ShowProgress(value); }).OnComplete({this, celebrate});
}
void CoinFrenzyMissionEntry::Unlock(bool isAnimated) {
  _isLocked = false;
  if (!isAnimated) return ShowState();
  _shake.Kill();
  // The lock springs open and falls off.
  _opening = Sequence::Create(this)
                 .Append(Tween::ScaleTo(*_lock, 1.3f, 0.12f).SetEase(Ease::OutQuad))
                 .Append(Tween::MoveLocalTo(*_lock, Axis::Y, -1.2f, 0.3f).SetRelative().SetEase(Ease::InQuad))
                 .Join(Tween::TurnAbout(*_lock, {0, 0, 1}, -70, 0.3f))
                 .Join(Tween::ScaleTo(*_lock, 0, 0.3f).SetEase(Ease::InQuad))
                 .Call({this, [this] { ShowState(); }});
}

void CoinFrenzyMissionEntry::OnClicked() {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  const auto claimed =
      !_isLocked && IsCompleted() ? CoinFrenzyService::Instance().ClaimStep(_index) : std::vector<RewardData>();
  if (claimed.empty()) {
    ShowTooltip();
    if (_isLocked) ShakeLock();
    return;
  }
  AudioService::Instance().Play(AudioTag::Floating_Reward);
  constexpr int aboveRows = 60;
  _reward->PlayFloatRewardAnimation(_face->Order() + aboveRows, 0.9f);
  ShowState();
  _onClaimed(claimed);
}
void CoinFrenzyMissionEntry::ShowTooltip() {
  if (!IsCompleted() && CoinFrenzyService::Instance().RemainingTime() <= 0) return;
  const bool isClaimed = CoinFrenzyService::Instance().IsStepClaimed(_index);
  const char* term = !IsCompleted() ? _isLocked ? "coin_frenzy_tooltip_activate_collect" : "coin_frenzy_tooltip_collect"
                     : _isLocked    ? "coin_frenzy_tooltip_activate_to_claim"
                     : isClaimed    ? "coin_frenzy_tooltip_already_claim"
                                    : "try_again_message";
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _button.Get(),
       .Parent = &Object(),
       .TargetPoint = _button->Object().Position(),
       .DefaultDirection = Direction::Up,
       .ArrowPointOffset = {0, 0.67f}},
      FastLocalize::Get(term), {.Size = {8.58f, 1.9f}, .Padding = {0.45f, 0.26f}, .MaxFontSize = 4.8f});
  constexpr int order = 750;
  tooltip.SetSorting(SortingLayer::Dialog, order);
  tooltip.Show(true);
}
void CoinFrenzyMissionEntry::ShakeLock() {
  if (_shake.IsActive()) return;
  const auto turn = [this](float degrees, float seconds) {
    return Tween::TurnLocalTo(*_lock, FromEuler({0, 0, degrees}), seconds);
  };
  _shake = Sequence::Create(this)
               .Append(turn(15, 0.035f))
               .Join(Tween::ScaleTo(*_lock, 0.93f, 0.035f))
               .Append(turn(-15, 0.07f))
               .Append(turn(15, 0.07f))
               .Append(turn(-15, 0.07f))
               .Append(turn(0, 0.035f))
               .Join(Tween::ScaleTo(*_lock, 1, 0.035f));
}
}  // namespace game
