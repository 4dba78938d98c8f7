#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"
#include "system/CameraService.h"

namespace game {
// "Tap to claim" is written on the dark before the home screen, whose play button shines through: it stands below that.
class TapCall final : public Component {
 public:
  void Started() override {
    constexpr float aboveEdge = 2.7f;
    Vec3 place = Object().LocalPosition();
    place.y = std::min(place.y, CameraService::Instance().GetBottomPosition(true) + aboveEdge);
    Object().SetLocalPosition(place);
  }
};
COMPONENT(TapCall);
}  // namespace game
