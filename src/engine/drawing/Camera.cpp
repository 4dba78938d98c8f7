#include "engine/drawing/Camera.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(Camera);

Camera* Camera::Main() {
  for (const Ref<Camera>& camera : Drawing::Instance().Cameras.Tidy())
    if (!camera->IsOverlay()) return camera.Get();
  return nullptr;
}

float Camera::Aspect() const {
  return Screen::Instance().Aspect();
}

void Camera::CopyFrom(const Camera& other) {
  Object().SetPose(other.Object().Position(), other.Object().Rotation());
  _size = other._size;
  _mask = other._mask;
  _background = other._background;
}

Vec3 Camera::ScreenToWorld(Vec2 pixel) const {
  const Screen& screen = Screen::Instance();
  const Vec2 share = pixel / Vec2(screen.Width(), screen.Height()) - 0.5f;
  return Object().Position() + Object().Rotation() * Vec3(share * VisibleSize(), 0);
}
Vec2 Camera::WorldToScreen(Vec3 point) const {
  const Screen& screen = Screen::Instance();
  const Vec3 seen = Object().DirectionToLocal(point - Object().Position());
  return (Vec2(seen) / VisibleSize() + 0.5f) * Vec2(screen.Width(), screen.Height());
}

Mat4 Camera::ViewMatrix() const {
  Mat4 view = glm::mat4_cast(glm::conjugate(Object().Rotation()));
  view[3] = view * Vec4(-Object().Position(), 1);
  return view;
}

void Camera::Enabled() {
  Drawing::Instance().Cameras.Add(*this);
}
}  // namespace engine
