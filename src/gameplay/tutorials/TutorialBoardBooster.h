#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// Teaches that boosters can lie on the board, and work when they are picked.
class TutorialBoardBooster final : public LevelTutorial {
 public:
  enum class Kind { Lightning, Clock };
  TutorialBoardBooster(Kind kind, std::string text) : _kind(kind), _text(std::move(text)) {}
  Routine Start() override;

 private:
  const Kind _kind;
  const std::string _text;
};
}  // namespace game
