/*
 * Shifts the drawing order of sprites found by path, measured from a default order kept for each
 * path. A default is recorded by CaptureDefaultSortingOrders, or else by the first shift of that
 * path.
 */
#include "foundation/visuals/SpriteSortingEventReceiver.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(SpriteSortingEventReceiver);
OPERATION(SpriteSortingEventReceiver, ApplySpriteSortingOffset);

SpriteRenderer* SpriteSortingEventReceiver::Find(const std::string& path) {
  const SceneObject* object = Object().Find(path);
  return object ? object->Get<SpriteRenderer>() : nullptr;
}

void SpriteSortingEventReceiver::ApplySpriteSortingOffset(int offset, const std::string& path) {
  SpriteRenderer* sprite = Find(path);
  if (!sprite)
    return LogManager::LogWarning(LogTag::Dialog,
                                  "{}: SpriteSortingEventReceiver could not resolve a SpriteRenderer at path '{}' for "
                                  "a sorting-offset event.",
                                  Object().Name(), path);
  // try_emplace keeps an existing default: a sprite at 5 with offset 3 goes to 8, and offset 0
  // then takes it back to 5.
  sprite->SetOrder(_defaultSortingOrders.try_emplace(path, sprite->Order()).first->second + offset);
}

void SpriteSortingEventReceiver::CaptureDefaultSortingOrders() {
  for (const std::string& path : _managedSpritePaths)
    if (const SpriteRenderer* sprite = Find(path)) _defaultSortingOrders[path] = sprite->Order();
}
}  // namespace game
