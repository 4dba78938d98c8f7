#pragma once
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class TypesetterTemplate;

// A dialog that plays by itself, asks for taps on its way, and closes at its end. It also closes when something fails
// in it, so that nobody is left before a dark screen.
class CollectionShowDialog : public DialogBase {
 public:
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override;  // counts as a tap

 protected:
  // Must be called first by the Initialize of each such dialog.
  void Prepare();
  virtual Routine Play() = 0;
  // Shows the text of `term` until the player taps.
  Routine AskForTap(std::string term = "tap_to_claim");
  // Shows how many of all cards there are, in the bar and as a number.
  static void ShowCount(SpriteRenderer& fill, TextRenderer& text, float cards, int allCards);
  // Whether the player has tapped since the last call.
  bool TakeTap();

  void PlayShowAnimation() override;
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  Ref<ActionButton> _touchButton;
  Ref<TypesetterTemplate> _continueText;
  bool _isTapped = false;
  FIELDS(DialogBase, _touchButton, _continueText)
};
}  // namespace game
