#pragma once
#include <string>

#include "foundation/texts/TextForm.h"

namespace game {
// How one player, or one bot, looks to others. ProfileAssetProvider draws it.
struct ProfileViewModel {
  int AvatarId = 0, FrameId = 0;
  int BadgeId = 0;  // 0 or below: none

  bool operator==(const ProfileViewModel&) const = default;
  std::string ToString() const { return fmt::format("{} - {} - {}", AvatarId, FrameId, BadgeId); }
};

// The tabs of the profile dialog. Players' files hold the numbers.
enum class ProfileTabType { None, Avatar, Frame, Badge };
}  // namespace game
