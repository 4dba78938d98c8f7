#pragma once
#include <memory>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class InfoButtonTutorial;
class SlicedProgressBar;
class TypesetterTemplate;

// How many won levels lead to the super ball, or that the player has it.
class SuperBallInfoDialog final : public DialogBase {
 public:
  ~SuperBallInfoDialog() override;
  // `play` is called after the play button has closed the dialog. `shouldShowTutorial`: a lesson points at the button
  // that explains the ball.
  static void Open(bool isSuperBallActive, int progress, Callback<> play, bool shouldShowTutorial);
  void Initialize(bool isSuperBallActive, int progress, Callback<> play, bool shouldShowTutorial);

 private:
  void ShowExplanation();
  Routine Teach();

  Ref<ActionButton> _infoButton, _playButton, _closeButton;
  Ref<SceneObject> _stateBasedViewParent;
  bool _isInfoButtonClicked = false;
  std::unique_ptr<InfoButtonTutorial> _tutorial;
  FIELDS(DialogBase, _infoButton, _playButton, _closeButton, _stateBasedViewParent)
};

// What stands in the dialog; each of its two states has a template.
class SuperBallStateBasedView final : public Component {
 public:
  void Initialize(int progress, const std::string& infoText);

 private:
  Ref<TypesetterTemplate> _infoText;
  Ref<SlicedProgressBar> _progressBar;
  FIELDS(Component, _infoText, _progressBar)
};
}  // namespace game
