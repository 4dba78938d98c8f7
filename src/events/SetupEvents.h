#pragma once

namespace game {
// Sets up the services of all live events. They hear of levels in the order of that list.
void SetupEvents();
}  // namespace game
