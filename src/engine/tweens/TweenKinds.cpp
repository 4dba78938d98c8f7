// The things that a Tween can change.
#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Motion.h"
#include "engine/tweens/Tweens.h"

namespace engine {
namespace {
// `begin` is only stored here and runs when the tween first runs. Each kind of tween therefore
// reads its start value inside `begin`, not when it is made.
Tween Make(Life* target, double seconds, TweenMotion::Start begin, Ease ease = Ease::OutQuad) {
  return Tween(Tweens::Instance().Add(std::make_unique<TweenMotion>(target, seconds, std::move(begin), ease)));
}

// `t` may be below 0 or above 1, because eases may lead beyond both ends.
template <class T>
T Between(const T& a, const T& b, float t) {
  return a + (b - a) * t;
}
int Between(int a, int b, float t) {
  // Rounds to the nearest number instead of cutting off: from 0 to 10, progress 0.19 gives 2, not
  // 1.
  return int(std::lround(float(a) + float(b - a) * t));
}
Colour Between(Colour a, Colour b, float t) {
  return {Between(a.R, b.R, t), Between(a.G, b.G, t), Between(a.B, b.B, t), Between(a.A, b.A, t)};
}
// `slerp` takes the shorter arc, so this cannot show a turn of more than 180 degrees. Such turns
// scale their angle instead.
Quat Between(const Quat& a, const Quat& b, float t) {
  return glm::slerp(a, b, t);
}

template <class T>
T Sum(const T& a, const T& b) {
  return a + b;
}
Colour Sum(Colour a, Colour b) {
  return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A};
}
// The order matters: with the start on the left, the added turn is about the object's own axes.
Quat Sum(const Quat& a, const Quat& b) {
  return a * b;
}
}  // namespace

template <class T>
Tween Tween::Change(Life* owner, std::function<T()> get, std::function<void(T)> set, T to, float seconds) {
  return Make(owner, seconds, [get = std::move(get), set = std::move(set), to](bool isRelative) {
    // Both ends are fixed once, at the first run. A start of 3 with `to` 5 leads to 8 when
    // relative, otherwise to 5.
    const T start = get(), end = isRelative ? Sum(start, to) : to;
    // At 1 the end is set as it is, because start + (end - start) can miss it by a rounding error.
    return [set, start, end](float t) { set(t == 1 ? end : Between(start, end, t)); };
  });
}
// `Tween::To` in the header calls this template, but its body is here, so each type of value needs
// its own line. A new type also needs a fitting `Between` and `Sum`.
template Tween Tween::Change(Life*, std::function<int()>, std::function<void(int)>, int, float);
template Tween Tween::Change(Life*, std::function<float()>, std::function<void(float)>, float, float);
template Tween Tween::Change(Life*, std::function<Vec2()>, std::function<void(Vec2)>, Vec2, float);
template Tween Tween::Change(Life*, std::function<Vec3()>, std::function<void(Vec3)>, Vec3, float);
template Tween Tween::Change(Life*, std::function<Vec4()>, std::function<void(Vec4)>, Vec4, float);
template Tween Tween::Change(Life*, std::function<Quat()>, std::function<void(Quat)>, Quat, float);
template Tween Tween::Change(Life*, std::function<Colour()>, std::function<void(Colour)>, Colour, float);

Tween Tween::SetRelative() const {
  // Has an effect only before the first run, because `begin` receives the flag once.
  if (Motion* motion = _motion.Get()) motion->Rules.IsRelative = true;
  return *this;
}

// Changes a property of the object, whole or along one axis.
template <Vec3 (Transform::*Get)() const, void (Transform::*Set)(Vec3)>
static Tween ChangePlace(SceneObject& target, Vec3 to, float seconds) {
  // Holding the target by reference works because it is also the owner: the motion ends, without
  // calling these functions, once the owner is gone.
  return Tween::To(&target, [&target] { return (target.*Get)(); }, [&target](Vec3 v) { (target.*Set)(v); }, to,
                   seconds);
}
template <Vec3 (Transform::*Get)() const, void (Transform::*Set)(Vec3)>
static Tween ChangePlace(SceneObject& target, Axis axis, float to, float seconds) {
  const int i = int(axis);
  const auto set = [&target, i](float value) {
    // Reads the whole vector anew for each change, so that tweens of other axes can run at the
    // same time without undoing each other.
    Vec3 all = (target.*Get)();
    all[i] = value;
    (target.*Set)(all);
  };
  return Tween::To(&target, [&target, i] { return (target.*Get)()[i]; }, set, to, seconds);
}

Tween Tween::MoveTo(SceneObject& target, Vec3 to, float seconds) {
  return ChangePlace<&Transform::Position, &Transform::SetPosition>(target, to, seconds);
}
Tween Tween::MoveTo(SceneObject& target, Axis axis, float to, float seconds) {
  return ChangePlace<&Transform::Position, &Transform::SetPosition>(target, axis, to, seconds);
}
Tween Tween::MoveLocalTo(SceneObject& target, Vec3 to, float seconds) {
  return ChangePlace<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, to, seconds);
}
Tween Tween::MoveLocalTo(SceneObject& target, Axis axis, float to, float seconds) {
  return ChangePlace<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, axis, to, seconds);
}
Tween Tween::ScaleTo(SceneObject& target, Vec3 to, float seconds) {
  return ChangePlace<&Transform::LocalScale, &Transform::SetLocalScale>(target, to, seconds);
}

Tween Tween::TurnTo(SceneObject& target, const Quat& to, float seconds) {
  return To(&target, [&target] { return target.Rotation(); }, [&target](Quat q) { target.SetRotation(q); }, to,
            seconds);
}
Tween Tween::TurnLocalTo(SceneObject& target, const Quat& to, float seconds) {
  return To(&target, [&target] { return target.LocalRotation(); }, [&target](Quat q) { target.SetLocalRotation(q); },
            to, seconds);
}
Tween Tween::TurnBy(SceneObject& target, Vec3 degrees, float seconds) {
  return Make(&target, seconds, [&target, degrees](bool) {
    // The angles are scaled before they become a rotation. A turn by 720 degrees is at 180 when t
    // is 0.25, while a blend towards the final rotation would stand still.
    return [&target, degrees, start = target.LocalRotation()](float t) {
      target.SetLocalRotation(start * FromEuler(degrees * t));
    };
  });
}
Tween Tween::TurnAbout(SceneObject& target, Vec3 localAxis, float degrees, float seconds) {
  // An axis of any length will do, since the rotation needs one of length 1.
  return Make(&target, seconds, [&target, axis = Normalized(localAxis), degrees](bool) {
    return [&target, axis, degrees, start = target.LocalRotation()](float t) {
      target.SetLocalRotation(start * AngleAxis(degrees * t, axis));
    };
  });
}

namespace {
// Straight lines from point to point, by the share of the whole way.
class Way {
 public:
  // `_reached` holds the distance from the first point to each point along the way. The points
  // (0,0,0), (3,0,0) and (3,4,0) give 0, 3 and 7.
  explicit Way(std::vector<Vec3> points) : _points(std::move(points)), _reached(_points.size()) {
    for (size_t i = 1; i < _points.size(); ++i)
      _reached[i] = _reached[i - 1] + glm::distance(_points[i - 1], _points[i]);
  }
  // For shares below 0 or above 1, the way goes straight on.
  Vec3 At(float share) const {
    const float length = _reached.back(), at = share * length;
    // Also covers a single point and points that all coincide, where there is no stretch to divide
    // by.
    if (length <= 0 || share == 1) return _points.back();
    size_t next = size_t(std::upper_bound(_reached.begin(), _reached.end(), at) - _reached.begin());
    // The search gives 0 before the start and the number of points past the end. The clamp keeps
    // both `next - 1` and `next` valid.
    next = std::clamp<size_t>(next, 1, _points.size() - 1);
    while (_reached[next] == _reached[next - 1]) next > 1 ? --next : ++next;
    // On the way with distances 0, 3 and 7, share 0.5 lies at 3.5: t is 0.5 / 4 = 0.125 of the
    // second stretch, which is (3, 0.5, 0).
    const float t = (at - _reached[next - 1]) / (_reached[next] - _reached[next - 1]);
    return Between(_points[next - 1], _points[next], t);
  }

 private:
  std::vector<Vec3> _points;
  std::vector<float> _reached;
};

// The places through which a thing shakes. Each lies roughly opposite to the one before it.
std::vector<Vec3> Shocks(const ShakeStyle& style, float seconds) {
  Random& random = Random::Instance();
  // At least 2, so that one shock remains between the two zeros even in a very short shake. Ten
  // shocks a second for half a second give 5 stretches between 6 places.
  const int count = std::max(2, int(float(style.Vibrato) * seconds));
  std::vector<Vec3> shocks{Vec3(0)};
  float angle = glm::degrees(std::atan2(style.Strength.y, style.Strength.x));
  for (int i = 0; i < count - 1; ++i) {
    // With a count of 5 the four shocks have the sizes 1, 0.8, 0.6 and 0.4.
    const float size = style.FadesOut ? 1 - float(i) / float(count) : 1, a = glm::radians(angle);
    shocks.push_back(style.Strength * size * Vec3(std::cos(a), std::sin(a), i % 2 ? -1 : 1));
    // Half a turn leads back across the middle, and the random part strays from that line.
    angle += 180 + random.Float(style.IsHarmonic ? 0 : -style.Randomness, style.Randomness);
  }
  // The closing zero brings the target back to its start.
  shocks.emplace_back(0);
  return shocks;
}

template <Vec3 (Transform::*Get)() const, void (Transform::*Set)(Vec3)>
Tween ShakePlace(SceneObject& target, const ShakeStyle& style, float seconds) {
  const auto begin = [&target, style, seconds](bool) {
    // The shocks are drawn once, at the first run, so further loops and restarts repeat the same
    // shake.
    return [&target, start = (target.*Get)(), shocks = Shocks(style, seconds)](float t) {
      // Clamped because an ease may lead beyond both ends, where there are no places. With 6
      // places, t = 0.5 gives 2.5, halfway from place 2 to place 3.
      const float at = Clamp01(t) * float(shocks.size() - 1);
      // At t = 1 the position is 5, so the last stretch, from 4, is used with its full share.
      const size_t from = std::min(size_t(at), shocks.size() - 2);
      (target.*Set)(start + Between(shocks[from], shocks[from + 1], Eased(Ease::InOutSine, at - float(from))));
    };
  };
  // Linear as a whole, because each stretch already has an ease of its own.
  return Make(&target, seconds, begin, Ease::Linear);
}
}  // namespace

Tween Tween::Follow(SceneObject& target, std::vector<Vec3> points, float seconds) {
  return Make(&target, seconds, [&target, points = std::move(points)](bool) mutable {
    // The way starts where the target is at the first run. The points can be moved out afterwards,
    // since `begin` is called only once.
    points.insert(points.begin(), target.Position());
    return [&target, way = Way(std::move(points))](float t) { target.SetPosition(way.At(t)); };
  });
}
Tween Tween::Shake(SceneObject& target, const ShakeStyle& style, float seconds) {
  return ShakePlace<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, style, seconds);
}
Tween Tween::ShakeTurn(SceneObject& target, const ShakeStyle& style, float seconds) {
  return ShakePlace<&Transform::LocalEuler, &Transform::SetLocalEuler>(target, style, seconds);
}
}  // namespace engine
