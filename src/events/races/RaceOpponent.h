#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Namespace.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
// What the looks of opponents follow from, so that they are the same on every device.
struct RaceTry {
  int EventId = 0, TryCount = 0;
  int Level = 0;  // none of them is further than that
};

// Somebody who takes part, as dialogs and the strips below them show him.
struct RaceMember {
  int Id = 0;
  int Rank = 0;  // from 1
  int Score = 0;
  std::string Nickname, TeamName{};
  bool HasPremiumPass = false, IsPlayer = false;
  ProfileViewModel Profile{};

  static RaceMember Player(int score);
  // The leader first. Of equals the player comes first, then whoever stood first.
  static std::vector<RaceMember> Standings(std::vector<RaceMember> opponents, int playerScore);
};

// Somebody against whom the player races. The server has sent how long each of his steps takes, and devices replay it.
struct RaceOpponent {
  RaceOpponent(int id, const std::string& nickname, std::vector<int> intervals, const RaceTry& race);

  // How many steps he has made that long after the start, in seconds.
  size_t StepsAfter(int64_t seconds) const;
  RaceMember AsMember(int score, const std::string& teamName = {}) const;

  int Id;
  std::string Nickname;
  bool HasPremiumPass;
  ProfileViewModel Profile;
  std::vector<int> Intervals;
};
}  // namespace game
