#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {
// Looks along its object's forward direction, without perspective. One main camera shows the world; overlay cameras
// draw over its picture, in the order in which they were switched on.
class Camera : public Component {
 public:
  // Null while there is none.
  static Camera* Main();

  // Half the height of what it shows, in units.
  float Size() const { return _size; }
  void SetSize(float size) { _size = size; }
  // The width comes from the screen.
  float Aspect() const;
  Vec2 VisibleSize() const { return Vec2(Aspect(), 1) * (2 * _size); }

  // The layers of objects that it draws.
  LayerMask Mask() const { return _mask; }
  void SetMask(LayerMask mask) { _mask = mask; }
  bool IsOverlay() const { return _isOverlay; }
  void SetOverlay(bool overlay) { _isOverlay = overlay; }
  Colour Background() const { return _background; }
  void SetBackground(Colour background) { _background = background; }
  void CopyFrom(const Camera& other);

  // The point in the camera's own plane. What is seen at this pixel lies from there along Object().Forward().
  Vec3 ScreenToWorld(Vec2 pixel) const;
  Vec2 WorldToScreen(Vec3 point) const;
  // From the world to the camera's own axes: x right, y up, z away from it.
  Mat4 ViewMatrix() const;

  void Enabled() override;
  bool IsListed = false;  // for AwakeList

 private:
  float _size = 9.75f;
  LayerMask _mask = AllLayers;
  bool _isOverlay = false;
  Colour _background{0.208f, 0.125f, 0.306f, 1};
  FIELDS(Component, _size, _isOverlay, _background)
};
}  // namespace engine
