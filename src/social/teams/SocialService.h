#pragma once
#include <cstdint>
#include <string>

#include "foundation/scopes/Service.h"

namespace card::protobuf::messages {
class TeamData;
}

namespace game {
// The player's team, for all who show it or go another way for who has none.
class SocialService final : public Service<SocialService, ServiceScopeType::ApplicationScope> {
 public:
  // Whether the player has come far enough for teams.
  bool IsOpen() const;
  bool HasTeam() const;
  // 0 without one.
  int64_t TeamId() const;
  // Null without one, and until the server has told it since the start of the game.
  const card::protobuf::messages::TeamData* Team() const;
  // Empty where Team() is null.
  std::string TeamName() const;

  // Team() is another one, has changed, or has gone.
  Event<> OnTeamDataChanged;
  // The server has answered a wish to join or to found a team, also with a no. With the PageTriggerSourceType from
  // which the player had come.
  Event<int> OnTeamJoin;
  // The player has left, or was sent away.
  Event<> OnTeamLeave;
};
}  // namespace game
