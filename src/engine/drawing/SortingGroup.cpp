/*
 * Adds a sorting group to the groups of Drawing when it is enabled.
 */
#include "engine/drawing/SortingGroup.h"

#include "engine/drawing/Drawing.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(SortingGroup);

void SortingGroup::Enabled() {
  Drawing::Instance().Groups.Add(*this);
}
}  // namespace engine
