#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// The second level: time runs.
class TutorialLevel0002 final : public LevelTutorial {
 public:
  Routine Start() override;
};
}  // namespace game
