#pragma once
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Curve.h"
#include "foundation/Namespace.h"

namespace game {
// Puts characters of a text onto a curve that runs from its left to its right edge: each is lifted to the curve and
// turned along it.
class TextBend {
 public:
  // The curve is multiplied by `height`, and must outlive this object.
  TextBend(const TextLayout& layout, const Curve& curve, float height);
  // Moves the character's four corners from where they were laid out. `scale` enlarges it around the middle of its
  // baseline.
  void Apply(const TextCharacter& character, FlatCorner* corners, float scale = 1) const;

 private:
  const Curve& _curve;
  const float _height, _left, _width;
};

// The four corners of a visible character.
inline FlatCorner* CornersOf(std::vector<TextMesh>& meshes, const TextCharacter& character) {
  return &meshes[size_t(character.Mesh)].Corners[size_t(character.FirstVertex)];
}
}  // namespace game
