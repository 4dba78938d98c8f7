#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The key that the key challenge asks for now.
class MarathonKeyIcon : public Component {
 public:
  void UpdateView();

 private:
  Ref<SpriteRenderer> _icon;
  std::vector<std::shared_ptr<Sprite>> _keyIcons;  // one for each kind of key
  FIELDS(Component, _icon, _keyIcons)
};
}  // namespace game
