#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"
#include "system/CameraService.h"

namespace game {
// The words "Tap to claim" on the dark backdrop. The home screen's play button shines through it, so the words stand
// below that button.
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
