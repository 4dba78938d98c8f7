/*
 * Turns keys given in any order into a curve and reads values from it. The constructor sorts the
 * keys by time, and `At` needs that order to find the two neighbours of a time by binary search. A
 * field is filled from a list of keys or copied from a curve loaded by path, and a curve's own
 * file goes through the same reader.
 */
#include "engine/tweens/Curve.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"

namespace engine {
// Strictly later, so keys of equal time keep their given order, and the two keys that `At` picks
// never share a time, which would divide by zero.
static auto FirstAfter(const std::vector<Curve::Key>& keys, float time) {
  return std::upper_bound(keys.begin(), keys.end(), time,
                          [](float at, const Curve::Key& key) { return at < key.Time; });
}

Curve::Curve(std::vector<Key> keys) {
  for (const Key& key : keys) _keys.insert(FirstAfter(_keys, key.Time), key);
}

float Curve::At(float time) const {
  if (_keys.empty()) return 0;
  const auto next = FirstAfter(_keys, time);
  if (next == _keys.begin()) return next->Value;
  if (next == _keys.end()) return _keys.back().Value;
  const Key &a = *(next - 1), &b = *next;
  // A cubic that meets both keys with their slopes.
  const float length = b.Time - a.Time, t = (time - a.Time) / length, rest = 1 - t;
  // From (0, 0) to (2, 10) with flat slopes, time 0.5 gives t = 0.25 and 10 * 0.0625 * 2.5 =
  // 1.5625.
  return a.Value * rest * rest * (1 + 2 * t) + b.Value * t * t * (3 - 2 * t) +
         length * t * rest * (a.Out * rest - b.In * t);
}

std::shared_ptr<Curve> Curve::Read(const std::string& path) {
  const auto file = Value::FromFile(path);
  if (!file) return nullptr;
  auto curve = std::make_shared<Curve>();
  Guarded(path + ".json", [&] { FieldReader<Curve>::Read(*curve, *file, nullptr); });
  return curve;
}

void FieldReader<Curve>::Read(Curve& field, const Value& value, SceneObject*) {
  if (value.IsText()) {
    const auto file = Resources::Instance().Load<Curve>(value.Text());
    if (!file) throw std::runtime_error("no curve at '" + value.Text() + "'");
    field = *file;
    return;
  }
  std::vector<Curve::Key> keys(value.Size());
  for (size_t i = 0; i < keys.size(); ++i) {
    const Value key = value[i];
    if (key.Size() != 2 && key.Size() != 4) throw std::runtime_error("a key of a curve should hold 2 or 4 numbers");
    keys[i] = {float(key[0].Number()), float(key[1].Number())};
    if (key.Size() == 4) keys[i].In = float(key[2].Number()), keys[i].Out = float(key[3].Number());
  }
  // Assigned only after all keys are read, so a bad key leaves the field unchanged.
  field = Curve(std::move(keys));
}
}  // namespace engine
