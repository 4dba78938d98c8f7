#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A cloud that drifts past the tower, and comes again from the other side.
class JetpackRideCloud final : public Component {
 public:
  void Started() override { Drift(); }
  void Destroyed() override { _drift.Kill(); }

 private:
  void Drift() {
    const float way = std::abs(_endX - Object().LocalPosition().x);
    _drift = Tween::MoveLocalTo(Object(), Axis::X, _endX, way / _speed).SetEase(Ease::Linear).OnComplete({this, [this] {
      Object().SetLocalPosition({_startX, Object().LocalPosition().y, 0});
      Drift();
    }});
  }

  float _startX = 0, _endX = 0, _speed = 1;
  Tween _drift;
  FIELDS(Component, _startX, _endX, _speed)
};
COMPONENT(JetpackRideCloud);
}  // namespace game
