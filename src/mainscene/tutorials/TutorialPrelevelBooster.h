#pragma once
#include "ui/tutorials/TutorialBase.h"

namespace game {
class PrelevelBoosterButton;

// Explains a booster in the dialog before the level that gives it away, until the player takes it along.
class TutorialPrelevelBooster final : public TutorialBase {
 public:
  TutorialPrelevelBooster(PrelevelBoosterButton& button, std::string text);
  Routine Start() override;

 private:
  const Ref<PrelevelBoosterButton> _button;
  const std::string _text;
  bool _isUsed = false;
};
}  // namespace game
