#pragma once
#include "events/jetpackride/JetpackRideCharacterController.h"
#include "events/jetpackride/JetpackRideUtils.h"
#include "foundation/tasks/Task.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class JetpackRidePipe;
class JetpackRidePlatform;
class ParallaxController;
class VerticalDefaultScrollContent;
class VerticalScrollableMaskArea;

// The tower of the jetpack ride. The pilot flies from where the player has seen him last to where he is now, and the
// player opens the crates of the checkpoints that he has passed.
class JetpackRideInfoDialog final : public DialogBase {
 public:
  void Initialize();
  void Close(bool animate = true) override;
  bool CloseByBackButton() override;
  void LateUpdate() override;
  void Destroyed() override;

 private:
  static constexpr float BetweenPlatforms = 6.1f;

  void CreateTower(int progress);
  // Called each second, and whenever something was claimed.
  void UpdateView();

  Routine PlayProgress(int from, bool hasLost, int to);
  // Returns how many seconds it takes.
  float MoveToProgress(int progress, float speed);
  // How high the pilot is at that progress, and whether he stands there.
  std::pair<float, bool> GetCharacterPosition(int progress) const;
  float GetCharacterScrollPoint(float reach = BetweenPlatforms) const;
  void LockOnCharacter(bool follow);
  void OnProgressBarUpdated(int progress);
  void TryShowNextStepTooltip();
  Routine ShowNextCrate(float delay);

  void Claim(size_t index);
  void ClaimAll();

  Ref<VerticalScrollableMaskArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<ParallaxController> _parallaxController;
  Ref<ActionButton> _closeButton, _infoButton, _mainButton;
  Ref<TextRenderer> _mainButtonText, _infoText, _timerText;
  Ref<JetpackRideCharacterController> _characterController;
  Ref<JetpackRidePipe> _pipe;
  Ref<SceneObject> _ground;
  std::vector<Ref<JetpackRidePlatform>> _platforms;  // one for each checkpoint

  JetpackRideCheckpoints _checkpoints;
  std::vector<RewardData> _claimed;  // is shown when the dialog has closed
  Task _flight;
  bool _followsCharacter = false;
  float _scrollSpeed = 0;
  Subscription _secondPassed;
  FIELDS(DialogBase, _scrollableArea, _scrollContent, _parallaxController, _closeButton, _infoButton, _mainButton,
         _mainButtonText, _infoText, _timerText, _characterController, _pipe, _ground, _platforms)
};
}  // namespace game
