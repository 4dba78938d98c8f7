#pragma once
#include "ui/tutorials/ExplanationTutorial.h"

namespace game {
// Lets the player open the list of his own rewards, below a race.
class PersonalRoadLesson : public ExplanationTutorial {
 public:
  // `term`: the text that says what the rewards are for.
  PersonalRoadLesson(SceneObject& road, const char* term, std::function<bool()> isOpened)
      : _road(&road), _term(term), _isOpened(std::move(isOpened)) {}
  Routine Start() override;

 private:
  const Ref<SceneObject> _road;
  const char* const _term;
  const std::function<bool()> _isOpened;
};
}  // namespace game
