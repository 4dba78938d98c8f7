#pragma once
#include <teamData.pb.h>

#include <deque>

#include "tools/live/LiveWorld.h"

// The teams of the leaderboard, and what goes on in them. The answers to commands and the chat's line both ask here:
//   server.Visit([](LiveWorld& world) { LiveTeam::In(world).Pass(60); });
class LiveTeam {
 public:
  static constexpr int64_t Sprockets = 11, Closed = 16, Full = 12, ForMasters = 18;
  static LiveTeam& In(LiveWorld& world) { return world.Records.Of<LiveTeam>(); }
  LiveTeam();

  struct Team {
    game::pb::TeamData Data;
    std::deque<std::string> Chat;  // the actions in it as the game reads them, the newest first
  };
  std::map<int64_t, Team> Teams;  // by their ids

  // Null without one.
  Team* TeamOf(int64_t userId);
  // Answers with the status that the game hears, 0 for success.
  int Join(int64_t teamId, const game::pb::TeamMemberData& newcomer);
  void Leave(int64_t userId);
  void Kick(int64_t userId, const std::string& kicker);
  // Writes an action into the chat of a team, for all who are in it.
  void Tell(Team& team, std::string action);

  // The game's time goes on, and the teams live with it.
  void Pass(double seconds);
};
