#pragma once
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// The views of SocialPage, in the order of its `_views`.
enum class SocialPageViewType { None = -1, Loading, Locked, NoConnection, SearchTeam, CreateTeam, TeamPage };
}  // namespace game

template <>
struct engine::EnumNames<game::SocialPageViewType> {
  static constexpr std::string_view Names[] = {"Loading",    "Locked",     "NoConnection",
                                               "SearchTeam", "CreateTeam", "TeamPage"};
};
