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

// What all dialogs have in common that show what the player has won: a title, the rewards, and a short line that asks
// for a tap anywhere. GenericRewardFlowController leads through them. It owns the rewards, which go on when the dialog
// is gone.
class RewardDialogBase : public DialogBase {
 public:
  virtual void Initialize();
  void Show(bool animate = true, bool overlay = false) override;
  // Places them for the dialog's show.
  virtual void SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) = 0;
  // Below the title, where the dialog has a line there.
  void SetInfoText(const std::string& text);
  bool IsTapped() const { return _isTapped; }
  // All but the rewards goes away.
  virtual Sequence CreateDisappearSequence();
  // Only a tap leads on.
  bool CloseByBackButton() override { return false; }
  void Destroyed() override;

 protected:
  static constexpr float DisappearSeconds = 0.2f;
  virtual void OnTapped() { _isTapped = true; }

  // The rewards from the most wanted one down, each at its place in the dialog's band of orders.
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
