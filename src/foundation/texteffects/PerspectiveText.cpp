/*
 * Moves a text's corners into the shape that its six handles span. LateUpdate calls
 * ApplyPerspective only when the text or a handle has changed. That lays the text out afresh, maps
 * each corner through BilinearInterpolation to a point in the world, and brings it back into the
 * text's own space.
 */
#include "foundation/texteffects/PerspectiveText.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texteffects/TextBend.h"

namespace game {
COMPONENT(PerspectiveText);

std::array<Vec3, 6> PerspectiveText::Handles() const {
  return {_topLeft->Position(),    _topRight->Position(),   _bottomRight->Position(),
          _bottomLeft->Position(), _middleLeft->Position(), _middleRight->Position()};
}

void PerspectiveText::LateUpdate() {
  const auto isSame = [](Vec3 a, Vec3 b) { return glm::distance(a, b) < 1e-5f; };
  const std::array<Vec3, 6> handles = Handles();
  // The handles are compared with those of the last shaping, not of the last frame, so slow
  // movement adds up until it counts.
  _isUpdating = _textComponent->Version() != _shapedVersion || !std::ranges::equal(handles, _lastHandles, isSame);
  if (_isUpdating) ApplyPerspective();
}

void PerspectiveText::ApplyPerspective() {
  _textComponent->ForceLayout();
  std::vector<TextMesh>& meshes = _textComponent->EditMeshes();
  SceneObject& object = _textComponent->Object();
  const Rect room = object.GetOrAdd<RectFrame>().LocalRect();
  for (const TextCharacter& character : _textComponent->Layout().Characters) {
    if (!character.IsVisible) continue;
    FlatCorner* const corners = CornersOf(meshes, character);
    for (FlatCorner* corner = corners; corner != corners + 4; ++corner) {
      const Vec3 place = BilinearInterpolation((corner->Position.x - room.X) / room.Width,
                                               (corner->Position.y - room.Y) / room.Height);
      corner->Position = Vec3(Vec2(object.ToLocal(place)), corner->Position.z);
    }
  }
  _lastHandles = Handles();
  // Read after the layout, so that a version raised by it does not cause another shaping in the
  // next frame.
  _shapedVersion = _textComponent->Version();
}

// Interpolates the lower and the upper half by themselves. Values outside of 0 to 1 are fine: outlines may reach beyond
// the rectangle.
Vec3 PerspectiveText::BilinearInterpolation(float u, float v) const {
  const bool isLower = v <= 0.5f;
  const SceneObject &bottomLeft = isLower ? *_bottomLeft : *_middleLeft, &topLeft = isLower ? *_middleLeft : *_topLeft;
  const SceneObject &bottomRight = isLower ? *_bottomRight : *_middleRight,
                    &topRight = isLower ? *_middleRight : *_topRight;
  // Stretches the half to 0 to 1: v = 0.75 gives 0.5 in the upper half. At v = 0.5 the lower half
  // gives 1, which is the middle handles, where the upper half begins.
  const float height = isLower ? 2 * v : 2 * v - 1;
  return glm::mix(glm::mix(bottomLeft.Position(), topLeft.Position(), height),
                  glm::mix(bottomRight.Position(), topRight.Position(), height), u);
}
}  // namespace game
