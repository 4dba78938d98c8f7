#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"

namespace engine {
// A curve through keys. Eases, sounds and animations use it for values that change over time.
class Curve {
 public:
  struct Key {
    float Time, Value;
    float In = 0, Out = 0;  // the slopes before and after the key, in value for each unit of time
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  // Reads a file with a list of keys, [[time, value, in, out], ...]. Without the last two numbers the slopes are 0.
  static std::shared_ptr<Curve> Read(const std::string& path);

  // The value at this time. Before the first key it is that key's value, after the last key that one's.
  float At(float time) const;
  // The time of the last key.
  float EndTime() const { return _keys.empty() ? 0 : _keys.back().Time; }
  const std::vector<Key>& Keys() const { return _keys; }

 private:
  std::vector<Key> _keys;
};

// In a template, a field of this type is such a list or the path of a file.
template <>
struct FieldReader<Curve> {
  static void Read(Curve& field, const Value& value, SceneObject* root);
  static void Redirect(Curve&, const Copies&) {}
  static bool IsMissing(const Curve&) { return false; }
};
}  // namespace engine
