#pragma once
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
enum class SocialPageViewType { None = -1, Loading, Locked, NoConnection, SearchTeam, CreateTeam, TeamPage };
}  // namespace game
