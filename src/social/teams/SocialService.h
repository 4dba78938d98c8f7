#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "backend/CommandGroup.h"
#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class TeamData;
class TeamMemberData;
class TeamMetaData;
}  // namespace card::protobuf::messages

namespace game {
// The player's team, for all who show it or go another way for who has none. Asks the server for what players do with
// teams.
class SocialService final : public Service<SocialService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int MaxTeamMembersCount = 50, LastBadgeId = 15;
  // What answers say: 0, why the server has refused, or that none has come.
  static constexpr int ResultSuccess = 0, ResultConnectionFailure = -1;
  enum class LeaveReason { SocialPage, Kick };

  // When the home screen opens.
  void Initialize();

  // Whether the player has come far enough for teams.
  bool IsOpen() const;
  bool HasTeam() const;
  // 0 without one.
  int64_t TeamId() const;
  // Null without one, and until the server has told it since the start of the game.
  const pb::TeamData* Team() const;
  // Empty where Team() is null.
  std::string TeamName() const;
  // Null for who is not in the player's team.
  const pb::TeamMemberData* FindMember(int64_t userId) const;
  // Whether Team() was told since the player has last returned to the game.
  bool IsTeamDataFocusValid() const;

  // Team() is another one, has changed, or has gone.
  Event<> OnTeamDataChanged;
  // The server has told of a team, of whichever; the record is empty where it has not answered.
  Event<int, const pb::TeamData&> OnTeamDataReceived;
  // The server has answered a wish to join or to found a team, also with a no. With the PageTriggerSourceType from
  // which the player had come.
  Event<int> OnTeamJoin;
  // The player has left, or was sent away.
  Event<> OnTeamLeave;

  // Whether the player wants to see what others write, and may.
  bool TeamChatEnabled() const;
  void SetTeamChatEnabled(bool isEnabled);
  Event<> OnTeamChatStateChanged;

  // Which team the player has, and the token for its chat. Answers with the id of the team.
  void GetSocialInfo(Callback<int, int64_t> onAnswer = {});
  // The same, and lets the page show what has come of it.
  void TryConnectToSocial();
  // The page shows the player's team, those that he could join, or why there is neither.
  void UpdateSocialPageView(bool isConnected) const;
  // Tells OnTeamDataReceived as well, and whom the player has blocked is asked along with it.
  void GetTeamInfo(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer = {});
  // For the request with which the game returns to the server.
  void AddFocusInCommands(CommandList& commands);

  // The player is no longer in his team, as the server says.
  void TriggerTeamLeaveActions(LeaveReason reason);
};
}  // namespace game
