#pragma once
#include "mainscene/rewards/GenericRewardDialog.h"

namespace game {
class FrameCollectAnimation;

// Celebrates the level that the player has reached. First come the rewards, if there are any, and after a tap the new
// frame, which the player may put around his picture at once.
class MilestoneRewardDialog final : public GenericRewardDialog {
 public:
  void Initialize() override;
  // Adds the new frame, if there is one.
  void SetFrame(int frameId);
  void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) override;
  // The picture that flies to the profile after the dialog has closed; null without a new frame.
  FrameCollectAnimation* Frame() const;
  void Close(bool animate = true) override;

 protected:
  void PlayShowAnimation() override;
  void OnTapped() override;

 private:
  void ShowFrame();

  Ref<TextRenderer> _levelText, _frameText;
  Ref<SceneObject> _framePart;  // all that is seen together with the frame
  Ref<FrameCollectAnimation> _frame;
  Ref<ActionButton> _equipButton, _closeButton;
  int _frameId = 0;
  std::vector<Ref<RewardDisplay>> _rewards;
  FIELDS(GenericRewardDialog, _levelText, _frameText, _framePart, _frame, _equipButton, _closeButton)
};
}  // namespace game
