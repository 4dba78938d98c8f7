#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class SpaceTripSimulationDataManager;
class StickerRewardDisplay;
class TypesetterTemplate;

// The bar over the board: how far it is to the next reward, and which one that is. Everything is settled before the
// points arrive here; the bar only shows it.
class SpaceTripProgressContainer final : public Component {
 public:
  // Balls that a step brings fly to `ballCounter`, and `onBallHit` hears how many have arrived.
  void Initialize(SpaceTripSimulationDataManager& data, SceneObject& ballCounter, Callback<int> onBallHit);
  // The next time the player opens the list of rewards, it shows all of them.
  void SetTutorialSession() { _isTutorialSession = true; }
  void AddProgress(int points);
  Vec3 GetCollectIconPosition() const { return _collectIcon->Position(); }
  // A step is being completed. Meanwhile the player can neither shoot nor open the list of rewards.
  bool IsBusy() const { return _isBusy; }
  // Tells what waits at the end of the trip.
  void ShowGrandPrizeTooltip();
  // Ends all that still moves.
  void Dispose();
  // Goes on filling the bar after another dialog has covered the board.
  void Enabled() override {
    if (_isBusy || _waiting > 0) _filling = Start(Fill());
  }
  void Destroyed() override { Dispose(); }

 private:
  bool IsOnLastStage() const;
  int CurrentTarget() const;
  void SetProgress(float progress, int target);
  void SetStageView();
  void SetTargetVisuals();
  Routine Fill();
  Tween FillTo(int progress, int target, bool completes);
  void FinishStep();
  void GiveReward(const RewardData& reward);

  Ref<SpriteRenderer> _fillSprite;
  Ref<StickerRewardDisplay> _stickerRewardDisplay;
  Ref<TypesetterTemplate> _progressInfoText, _stageText;
  Ref<ActionButton> _rewardDisplayButton;
  Ref<ParticleSystem> _targetHitParticle;
  Ref<SceneObject> _collectIcon;

  SpaceTripSimulationDataManager* _data = nullptr;  // the dialog's, which outlives this
  Ref<SceneObject> _ballCounter;
  Callback<int> _onBallHit;
  int _currentStage = 0, _currentProgress = 0, _waiting = 0;  // _waiting: points that are not in the bar yet
  bool _isTutorialSession = false, _isBusy = false;
  RoutineHandle _filling;
  Tween _fill, _glow;
  Sequence _balls;  // the balls that a step has brought fly to their counter
  FIELDS(Component, _fillSprite, _stickerRewardDisplay, _progressInfoText, _stageText, _rewardDisplayButton,
         _targetHitParticle, _collectIcon)
};
}  // namespace game
