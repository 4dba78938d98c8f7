#pragma once
#include <vector>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Explains something in parts that pop in one after the other, each with its sound. A tap closes it once all are there.
// Templates begin with Kit/StepTutorial, which has a title and three pictures with their sentences, and change what is
// special about theirs.
class GenericStepTutorialDialog : public DialogBase {
 public:
  void Initialize(Callback<> onClose = {});
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override;
  bool HasBackground() const override { return _hasBackground; }
  void Destroyed() override;

 protected:
  void PlayShowAnimation() override;
  void OnCloseAnimationCompleted() override;

 private:
  std::vector<OptionalRef<SceneObject>> _targets;
  std::vector<int> _sfxTags;  // for each target: 1 to 3 for the sounds of the steps, 0 for none
  Ref<ActionButton> _continueButton;
  float _scaleDuration = 0.525f, _delayBetween = 0.265f;  // seconds
  float _backdropAlpha = 0.82f;
  bool _hasBackground = true;

  Sequence _sequence;
  Callback<> _onClose;
  FIELDS(DialogBase, _targets, _sfxTags, _continueButton, _scaleDuration, _delayBetween, _backdropAlpha, _hasBackground)
};
}  // namespace game
