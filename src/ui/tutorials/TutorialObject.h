#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"

namespace game {
// A piece of a lesson: the dark, a bubble, a hand. It hangs in front of the camera, and points at things wherever they
// stand in the world.
class TutorialObject : public Component {
 public:
  void SetPosition(Vec3 position) { _container->SetLocalPosition(WorldToPlanePosition(position)); }
  // The position of the piece itself, which is in front of the camera on the line to its target.
  Vec3 Position() const { return _container->Position(); }
  void Show(bool show) { Object().SetActive(show); }
  void Destroy() { Object().Destroy(); }

 protected:
  // Where the player sees that point of the world, in the local space of this piece.
  Vec3 WorldToPlanePosition(Vec3 position) const;

  Ref<SceneObject> _container;  // holds everything that is visible
  FIELDS(Component, _container)
};
}  // namespace game
