#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"

namespace engine {
// A line drawn through keys: an ease, a volume over time, the track of an animation.
class Curve {
 public:
  struct Key {
    float Time, Value;
    float In = 0, Out = 0;  // how steep the line comes and leaves, in value for each unit of time
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  // The file at this path: a list of keys, [[time, value, in, out], ...]. A key of two numbers is flat.
  static std::shared_ptr<Curve> Read(const std::string& path);

  // Before the first key and after the last one their values hold.
  float At(float time) const;
  // When the last key comes.
  float EndTime() const { return _keys.empty() ? 0 : _keys.back().Time; }
  const std::vector<Key>& Keys() const { return _keys; }

 private:
  std::vector<Key> _keys;
};

// A field that holds a curve takes such a list, or the path of a file.
template <>
struct FieldReader<Curve> {
  static void Read(Curve& field, const Value& value, SceneObject* root);
  static void Redirect(Curve&, const Copies&) {}
  static bool IsMissing(const Curve&) { return false; }
};
}  // namespace engine
