#pragma once
#include <array>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Gives a text the shape between six objects, which animations move: its corners, and two in the middle of its sides.
class PerspectiveText : public Component {
 public:
  void Enabled() override { _shapedVersion = 0; }
  void LateUpdate() override;
  // Whether the shape has changed in this frame.
  bool IsUpdating() const { return _isUpdating; }
  void ApplyPerspective();

 private:
  // Returns a point in the world. u and v run from 0 to 1 over the text's rectangle, from its lower left corner.
  Vec3 BilinearInterpolation(float u, float v) const;
  std::array<Vec3, 6> Handles() const;

  Ref<TextRenderer> _textComponent;
  Ref<SceneObject> _topLeft, _topRight, _bottomRight, _bottomLeft, _middleLeft, _middleRight;
  std::array<Vec3, 6> _lastHandles{};
  unsigned _shapedVersion = 0;
  bool _isUpdating = false;
  FIELDS(Component, _textComponent, _topLeft, _topRight, _bottomRight, _bottomLeft, _middleLeft, _middleRight)
};
}  // namespace game
