#include "ui/tutorials/TutorialObject.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(TutorialObject);

// The camera looks along the piece's own z.
Vec3 TutorialObject::WorldToPlanePosition(Vec3 position) const {
  return Vec3(Vec2(Object().ToLocal(position)), 0);
}
}  // namespace game
