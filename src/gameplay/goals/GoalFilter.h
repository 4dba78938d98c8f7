#pragma once

namespace game {
// Which items are meant: those that the player still has to collect, or the rest.
enum class GoalFilter { Goals, Others, All };
}  // namespace game
