#pragma once
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
// Shows how one reward turns into another: the first one counts down to nothing and goes, the other one comes and
// counts up. Then a tap closes the dialog, and the new reward flies to where it is counted.
class ConversionDialogBase : public DialogBase {
 public:
  void Initialize(const RewardData& initialReward, const RewardData& convertedReward, Callback<> onComplete);

 protected:
  // Fills the three texts.
  virtual void InitializeTexts() = 0;
  const RewardData& ConvertedReward() const { return _convertedReward; }
  Ref<TypesetterTemplate> _finishedText, _infoText, _continueText;

  void PlayShowAnimation() override;
  void OnCloseAnimationCompleted() override;

 private:
  Tween Count(InventoryType type, int from, int to);
  void ShowAmount(const RewardData& reward);

  Ref<ActionButton> _touchButton;
  OptionalRef<GenericModalDialogTitleController> _titleController;
  Ref<RewardDisplay> _rewardDisplay;

  RewardData _convertedReward;
  Callback<> _onComplete;
  double _lastTick = 0;
  FIELDS(DialogBase, _finishedText, _infoText, _continueText, _touchButton, _titleController, _rewardDisplay)
};
}  // namespace game
