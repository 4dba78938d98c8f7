#pragma once
#include "assets/audio/AudioTag.h"
#include "mainscene/rewards/RewardDialogBase.h"

namespace game {
// The rewards pop up in rows below a title. Most events need no class of their own for it: their template uses
// "Dialogs/RewardDialog" and sets another title.
class GenericRewardDialog : public RewardDialogBase {
 public:
  GenericRewardDialog();
  void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) override;

 protected:
  void PlayShowAnimation() override;

 private:
  std::vector<Ref<RewardDisplay>> _rewards;
  float _scale = 1;  // of each reward, which grows to it anew when another dialog has covered this one
  AudioTag _showSound;
  FIELDS(RewardDialogBase, _showSound)
};
}  // namespace game
