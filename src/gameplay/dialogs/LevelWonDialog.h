#pragma once
#include <vector>

#include "foundation/tasks/Task.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class Animator;
class RectFrame;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class TeleTypeTextAnimation;

// How well a level was won: a word, the stars, and the time that was left. From here the player goes home.
class LevelWonDialog : public DialogBase {
 public:
  void Initialize(int starCount, Callback<> onClose);
  void Show(bool animate = true, bool overlay = false) override;
  // Continues, like the button.
  bool CloseByBackButton() override;
  void Destroyed() override;

 protected:
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  void PlayShowAnimation() override;
  void OnShowAnimationCompleted() override;

 private:
  void RegisterFlowTasks();
  void Continue();
  static void OpenNextScene();
  bool TryShowWinStreak();

  std::vector<Ref<TextRenderer>> _resultTextArray, _remainingTimeTextArray;  // all texts of a list show the same
  std::vector<Ref<SceneObject>> _stars, _particles;                          // a burst of particles for each star
  Ref<ActionButton> _continueButton;
  Ref<RectFrame> _card;
  Ref<SceneObject> _winStreakPlace;
  Ref<Animator> _animator;
  std::vector<Ref<TeleTypeTextAnimation>> _teleTypeTextAnimations;
  std::vector<Task> _teleTypeTasks;
  Callback<> _onClose;
  FIELDS(DialogBase, _resultTextArray, _remainingTimeTextArray, _stars, _particles, _continueButton, _card,
         _winStreakPlace, _animator, _teleTypeTextAnimations)
};

// Called by the animation of the stars when one of them appears.
class LevelWonStarController : public Component {
 public:
  void PlayAudio(int index);

 private:
  std::vector<Ref<SceneObject>> _stars;
  FIELDS(Component, _stars)
};
}  // namespace game
