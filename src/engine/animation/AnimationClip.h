#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/tweens/Curve.h"

namespace engine {
struct Sprite;

// What a clip can change on an object.
enum class Animated { At, Turn, Scale, Colour, FlipX, Active, Sprite };

// One property of one object over time.
struct AnimationTrack {
  std::string Node;  // path from the animator's object
  Animated What;
  std::array<Curve, 4> Parts;                    // x, y, z, or red, green, blue, alpha; an empty curve changes nothing
  std::vector<std::shared_ptr<Sprite>> Sprites;  // the values of the curve are places in this list
  bool Jumps() const { return What >= Animated::FlipX; }  // from value to value, with nothing in between
};

// Calls an operation of the components on the animator's object; see OPERATION.
struct AnimationEvent : Record {
  float At = 0;
  std::string Call, Text;
  int Number = 0;
  FIELDS(Record, At, Call, Text, Number)
};

// An animation of an object and all objects below it; docs/animations.md shows how it is written.
struct AnimationClip : Record {
  static std::shared_ptr<AnimationClip> Read(const std::string& path);
  // In seconds: until the last key or event, or `Length` if that is longer.
  float Duration() const;

  float Length = 0;
  bool Loops = false;
  std::vector<AnimationTrack> Tracks;
  std::vector<AnimationEvent> Events;  // in the order of their times
  FIELDS(Record, Length, Loops, Tracks, Events)
};

template <>
struct FieldReader<std::vector<AnimationTrack>> {
  static void Read(std::vector<AnimationTrack>& field, const Value& value, SceneObject* root);
  static void Redirect(std::vector<AnimationTrack>&, const Copies&) {}
  static bool IsMissing(const std::vector<AnimationTrack>&) { return false; }
};
// In a file, such a field holds the clip itself or the path of its file.
template <>
struct FieldReader<std::shared_ptr<AnimationClip>> {
  static void Read(std::shared_ptr<AnimationClip>& field, const Value& value, SceneObject* root);
  static void Redirect(std::shared_ptr<AnimationClip>&, const Copies&) {}
  static bool IsMissing(const std::shared_ptr<AnimationClip>&) { return false; }
};
}  // namespace engine
