#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Namespace.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
// Decides how the opponents look, so that they look the same on every device.
struct RaceTry {
  int EventId = 0, TryCount = 0;
  int Level = 0;  // of the player: opponents show no frame that is earned later
};

// The player or an opponent, as dialogs and the strips below them show him.
struct RaceMember {
  int Id = 0;
  int Rank = 0;  // from 1
  int Score = 0;
  std::string Nickname, TeamName{};
  bool HasPremiumPass = false, IsPlayer = false;
  ProfileViewModel Profile{};

  static RaceMember Player(int score);
  // Sorts by score, the leader first. With equal scores the player comes first, then the opponents in the order given.
  static std::vector<RaceMember> Standings(std::vector<RaceMember> opponents, int playerScore);
};

// A simulated opponent. The server has sent how long each of his steps takes, and the device replays them.
struct RaceOpponent {
  RaceOpponent(int id, const std::string& nickname, std::vector<int> intervals, const RaceTry& race);

  // How many steps he has made that many seconds after the start.
  size_t StepsAfter(int64_t seconds) const;
  RaceMember AsMember(int score, const std::string& teamName = {}) const;

  int Id;
  std::string Nickname;
  bool HasPremiumPass;
  ProfileViewModel Profile;
  std::vector<int> Intervals;
};
}  // namespace game
