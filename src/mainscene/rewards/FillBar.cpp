#include "mainscene/rewards/FillBar.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/drawing/Material.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/FillbarExtensions.h"
#include "mainscene/rewards/StickerRewardDisplay.h"
#include "player/RewardUtils.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/TickingFill.h"

namespace game {
COMPONENT(FillBar);

static constexpr float MaxWidth = 7.7f;

void FillBar::Initialize(Progress progress) {
  _progress = std::move(progress);
  ShowReward();
  ShowStage();
  ShowProgress(float(_progress.InStage));
  if (IsCompleted() || _progress.Delta <= 0) return End(false);
  Sequence::Create(this).Interval(0.5f).Call({this, [this] {
    FillbarExtensions::Glow(*_fillSprite);
    Add(_progress.Delta);
  }});
}
void FillBar::ShowClosed(std::vector<StepRewardData> stages, const char* term) {
  _progress = {.Stages = std::move(stages)};
  ShowReward();
  ShowStage();
  _fillSprite->SetSize({MaxWidth, _fillSprite->Size().y});
  _fillSprite->SetSharedMaterial(Resources::Instance().Load<Material>("Materials/GrayScaleMaterial"));
  _progressText->SetText(FastLocalize::Get(term));
}
bool FillBar::IsCompleted() const {
  return _progress.Stage == int(_progress.Stages.size()) - 1 && _progress.InStage >= Stage().Target;
}
const StepRewardData& FillBar::Stage() const {
  return _progress.Stages.at(size_t(_progress.Stage));
}

void FillBar::ShowReward() {
  const bool isLast = _progress.Stage == int(_progress.Stages.size()) - 1;
  const RewardData reward = Stage().Rewards.at(0);
  _stickerRewardDisplay->SetRewardData(
      isLast && reward.RewardType == InventoryType::Coin ? RewardUtils::TryCreateGrandCoinReward(reward) : reward);
}
void FillBar::ShowStage() {
  _stageText->SetText(fmt::format("{}: {}/{}", FastLocalize::Get("personal_rewards_one_line"), _progress.Stage + 1,
                                  _progress.Stages.size()));
}
void FillBar::ShowProgress(float value) {
  const int target = Stage().Target;
  const float part = target > 0 ? std::clamp(value / float(target), 0.0f, 1.0f) : 0;
  _fillSprite->SetSize({MaxWidth * part, _fillSprite->Size().y});
  _progressText->SetText(fmt::format("{}/{}", LocalizationUtils::ToGroupedString(std::lround(value)),
                                     LocalizationUtils::ToGroupedString(target)));
}
void FillBar::End(bool isSeen) {
  const char* term = IsCompleted() ? "completed" : _progress.IsEventFinished ? "finished" : nullptr;
  if (!term) return;
  const std::string word = FastLocalize::Get(term);
  if (!isSeen) return _progressText->SetText(word);
  SceneObject& text = _progressText->Object();
  const auto change = [this, word] { _progressText->SetText(word); };
  Sequence::Create(&text)
      .Append(Tween::ScaleTo(text, 0, 0.25f).SetEase(Ease::InBack))
      .Call({this, change})
      .Append(Tween::ScaleTo(text, 1, 0.25f).SetEase(Ease::OutBack));
}

void FillBar::Add(int delta) {
  const int from = _progress.InStage, sum = from + delta, target = Stage().Target, to = std::min(sum, target);
  const auto arrive = [this, sum, target, to] {
    _progress.InStage = to;
    if (sum >= target) return CompleteStage(sum - target);
    FillbarExtensions::Fade(*_fillSprite);
    End(true);
  };
  FillWithTicks(*this, {.From = float(from), .To = float(to), .Seconds = Seconds(0.75f)},
                [this](float value) { ShowProgress(value); })
      .SetEase(Ease::OutQuad)
      .OnComplete({this, arrive});
}
void FillBar::CompleteStage(int rest) {
  AudioService::Instance().Play(AudioTag::Multiplier_Score_Hit);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  _targetHitParticle->Play();
  _stickerRewardDisplay->PlayFloatRewardAnimation(921, Seconds(0.9f));
  if (IsCompleted()) {
    FillbarExtensions::Fade(*_fillSprite);
    return End(true);
  }
  ++_progress.Stage;
  _progress.InStage = 0;
  ShowStage();
  _stickerRewardDisplay->PlayTargetChangeAnimation({this, [this] { ShowReward(); }}, Seconds(0.4f));
  Add(rest);
}
}  // namespace game
