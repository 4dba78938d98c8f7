#pragma once
#include "foundation/Namespace.h"

namespace engine {
class SceneObject;
}

namespace game {
// Lifts what was made below a dialog that has its place on the stack already, as rows that come into sight.
void LiftToDialog(engine::SceneObject& latecomer);
}  // namespace game
