#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class StickerRewardDisplay;

// Shows the progress towards the next reward of an event. If the player has made progress since he saw it last, the bar
// fills, gives the reward, and goes on to the next one.
class FillBar final : public Component {
 public:
  struct Progress {
    std::vector<StepRewardData> Stages;  // each target counts from the one before
    int Stage = 0, InStage = 0;          // as the player saw it last
    int Delta = 0;                       // what has come since
    bool IsFast = false, IsEventFinished = false;
  };
  // Begins to fill after a moment.
  void Initialize(Progress progress);
  // Shows a grey and full bar with the text `term`, which tells why nothing can be won here.
  void ShowClosed(std::vector<StepRewardData> stages, const char* term);

 private:
  bool IsCompleted() const;
  float Seconds(float usual) const { return _progress.IsFast ? usual * 0.66f : usual; }
  const StepRewardData& Stage() const;
  void ShowReward();
  void ShowStage();
  void ShowProgress(float value);
  void Add(int delta);
  void CompleteStage(int rest);
  // Called when the bar does not fill any further. If the event is completed or finished, the numbers are replaced by
  // that word.
  void End(bool isSeen);

  Ref<SpriteRenderer> _fillSprite;
  Ref<TextRenderer> _progressText, _stageText;
  Ref<StickerRewardDisplay> _stickerRewardDisplay;
  Ref<ParticleSystem> _targetHitParticle;
  Progress _progress;
  FIELDS(Component, _fillSprite, _progressText, _stageText, _stickerRewardDisplay, _targetHitParticle)
};
}  // namespace game
