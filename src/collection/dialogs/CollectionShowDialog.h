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

// A dialog that plays by itself, asks for taps on its way, and closes at its end. It also closes when something fails in
// it, so that nobody is left before a dark screen.
class CollectionShowDialog : public DialogBase {
 public:
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override;  // as a tap

 protected:
  // What overrides of Initialize call first.
  void Prepare();
  virtual Routine Play() = 0;
  // Shows that line, and hides it again.
  Routine AskForTap(std::string term = "tap_to_continue");
  // So many of all cards, in the bar and as a number.
  static void ShowCount(SpriteRenderer& fill, TextRenderer& text, float cards, int allCards);
  // Whether there was one since the last question.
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
