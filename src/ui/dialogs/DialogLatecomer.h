#pragma once
#include "foundation/Namespace.h"

namespace engine {
class SceneObject;
}

namespace game {
// Adds the sorting offset of its dialog to an object that was made after the dialog was shown, for example a row that
// comes into sight.
void LiftToDialog(engine::SceneObject& latecomer);
}  // namespace game
