#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
// Lets an animation put pictures below its object higher or lower in the order of drawing.
class SpriteSortingEventReceiver : public Component {
 public:
  // The offset is added to the picture's default order, so that offsets do not add up and 0 brings it back.
  void ApplySpriteSortingOffset(int offset, const std::string& path);
  // Makes the present orders of the managed pictures their default ones.
  void CaptureDefaultSortingOrders();
  void ResetCapturedDefaults() { _defaultSortingOrders.clear(); }

 private:
  SpriteRenderer* Find(const std::string& path);
  std::vector<std::string> _managedSpritePaths;
  std::map<std::string, int> _defaultSortingOrders;
  FIELDS(Component, _managedSpritePaths)
};
}  // namespace game
