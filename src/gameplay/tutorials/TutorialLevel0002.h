#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// The lesson of the second level: the time is limited.
class TutorialLevel0002 final : public LevelTutorial {
 public:
  Routine Start() override;
};
}  // namespace game
