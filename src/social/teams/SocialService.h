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
// Knows the player's team, and sends the server whatever players do with teams.
class SocialService final : public Service<SocialService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int MaxTeamMembersCount = 50, LastBadgeId = 15;
  // Results of requests. All others are the server's reasons for a refusal.
  static constexpr int ResultSuccess = 0, ResultConnectionFailure = -1;
  enum class LeaveReason { SocialPage, Kick };

  SocialService();
  ~SocialService() override;
  // Called when the home screen opens.
  void Initialize();

  // Whether the player has come far enough for teams.
  bool IsOpen() const;
  bool HasTeam() const;
  // 0 without a team.
  int64_t TeamId() const;
  // Null without a team, and after the start of the game until the server has sent its data.
  const pb::TeamData* Team() const;
  // Empty if Team() is null.
  std::string TeamName() const;
  // Null if the user is not in the player's team.
  const pb::TeamMemberData* FindMember(int64_t userId) const;
  // Whether the server has sent Team() since the player last returned to the game.
  bool IsTeamDataFocusValid() const;
  // "34/50"
  static std::string MemberCount(int count);

  // Team() is another one, has changed, or has gone.
  Event<> OnTeamDataChanged;
  // A request for the data of a team, not only of the player's, has ended. Without an answer the record is empty.
  Event<int, const pb::TeamData&> OnTeamDataReceived;
  // A request to join or found a team has ended, successfully or not. Passes a PageTriggerSourceType: what led to it.
  Event<int> OnTeamJoin;
  // The player has left, or was sent away.
  Event<> OnTeamLeave;

  // Whether the player wants to see what others write, and may.
  bool TeamChatEnabled() const;
  void SetTeamChatEnabled(bool isEnabled);
  Event<> OnTeamChatStateChanged;

  // Asks the server which team the player has, and for the token of its chat. Answers with the id of the team.
  void GetSocialInfo(Callback<int, int64_t> onAnswer = {});
  // Calls GetSocialInfo, and lets the page show the result.
  void TryConnectToSocial();
  // The page shows the player's team, those that he could join, or why there is neither.
  void UpdateSocialPageView(bool isConnected) const;

  using TeamList = std::vector<pb::TeamMetaData>;
  void GetTeamSuggestions(Callback<int, const TeamList&> onAnswer);
  void SearchTeam(const std::string& searchTerm, Callback<int, const TeamList&> onAnswer);
  // Also fires OnTeamDataReceived, and requests the list of users whom the player has blocked.
  void GetTeamInfo(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer = {});
  // The player must have paid the TeamFee.
  void CreateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer);
  void JoinTeam(const pb::TeamMetaData& team, int triggerReason, Callback<int> onAnswer);
  void UpdateTeam(const pb::TeamMetaData& team, Callback<int> onAnswer);
  void LeaveCurrentTeam(Callback<int> onAnswer);
  void KickFromTeam(int64_t userId, Callback<int, int64_t> onAnswer);
  // Adds what the server is asked when the player returns to the game.
  void AddFocusInCommands(CommandList& commands);

  // To be called when the server says that the player is no longer in his team.
  void TriggerTeamLeaveActions(LeaveReason reason);

 private:
  CommandList TeamInfoCommands(int64_t teamId, Callback<int, const pb::TeamData&> onAnswer);
  void TakeTeam(const pb::TeamData& team);
  void TakeSocialInfo(int64_t teamId, bool isAfterFounding);

  std::unique_ptr<pb::TeamData> _team;  // the player's, as the server last sent it
  int _teamDataFocus = -1;              // the FocusCounter() when _team was received
  int _foundings = 0;                   // counts requests to found a team and their ends: odd while one is under way
};
}  // namespace game
