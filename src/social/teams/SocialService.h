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

  SocialService();
  ~SocialService() override;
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
  // "34/50"
  static std::string MemberCount(int count);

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

  // These answer with one of the results above, or with why the server has refused.
  using TeamList = std::vector<pb::TeamMetaData>;
  void GetTeamSuggestions(Callback<int, const TeamList&> onAnswer);
  void SearchTeam(const std::string& searchTerm, Callback<int, const TeamList&> onAnswer);
  // Tells OnTeamDataReceived as well, and whom the player has blocked is asked along with it.
  void GetTeamInfo(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer = {});
  // The player has paid the TeamFee.
  void CreateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer);
  void JoinTeam(const pb::TeamMetaData& team, int triggerReason, Callback<int> onAnswer);
  void UpdateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer);
  void LeaveCurrentTeam(Callback<int> onAnswer);
  void KickFromTeam(int64_t userId, Callback<int, int64_t> onAnswer);
  // For the request with which the game returns to the server.
  void AddFocusInCommands(CommandList& commands);

  // The player is no longer in his team, as the server says.
  void TriggerTeamLeaveActions(LeaveReason reason);

 private:
  CommandList TeamInfoCommands(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer);
  void TakeTeam(const pb::TeamData& team);
  void TakeSocialInfo(int64_t teamId, bool isAfterFounding);

  std::unique_ptr<pb::TeamData> _team;  // that of the player, as the server has told it last
  int _teamDataFocus = -1;              // when it was
  int _foundings = 0;                   // grows when one is asked for, and when that has ended
};
}  // namespace game
