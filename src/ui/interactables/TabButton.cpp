/*
 * Applies COMPONENT to TabButton, whose methods are inline in its header.
 */
#include "ui/interactables/TabButton.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(TabButton);
}  // namespace game
