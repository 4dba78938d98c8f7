#pragma once
#include <vector>

#include "engine/core/Routine.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class GenericModalDialogTitleController;

// Base of all dialogs that show what the player has won: a title, the rewards, and a short line that asks for a tap
// anywhere. GenericRewardFlowController runs these dialogs. It owns the rewards, which outlive the dialog.
class RewardDialogBase : public DialogBase {
 public:
  virtual void Initialize();
  void Show(bool animate = true, bool overlay = false) override;
  // Puts the rewards in their places in the dialog.
  virtual void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) = 0;
  // Sets the line below the title, if the dialog has one.
  void SetInfoText(const std::string& text);
  bool IsTapped() const { return _isTapped; }
  // Hides everything except the rewards.
  virtual Sequence CreateDisappearSequence();
  // Only a tap closes the dialog.
  bool CloseByBackButton() override { return false; }
  void Destroyed() override;

 protected:
  static constexpr float DisappearSeconds = 0.2f;
  virtual void OnTapped() { _isTapped = true; }

  // Sorts the rewards, the most wanted one first, and puts them into the dialog's band of drawing orders.
  std::vector<Ref<RewardDisplay>> Sorted(std::vector<Ref<RewardDisplay>> rewards) const;
  void AppearTitle(const Sequence& show, float at);
  void AppearContinueText(const Sequence& show, float at);

 private:
  OptionalRef<GenericModalDialogTitleController> _title;
  OptionalRef<TextRenderer> _infoText;  // between title and rewards
  Ref<TextRenderer> _continueText;
  Ref<ActionButton> _touchButton;
  bool _isTapped = false;
  Sequence _disappear;
  FIELDS(DialogBase, _title, _infoText, _continueText, _touchButton)
};
}  // namespace game
