#pragma once
#include <setNicknameMessage.pb.h>

#include <algorithm>

#include "tools/live/GameServer.h"

// Those who race with the player in live events. They have their points already, and he moves up among them.
struct Rivals {
  int PointsEach = 1;  // the points in the table below are multiplied by this

  int RankOf(int progress) const {
    return 1 +
           int(std::ranges::count_if(All, [&](const auto& rival) { return rival.Points * PointsEach >= progress; }));
  }
  // Adds all of them and the player, in the order of their ranks.
  template <class Answer>
  void AddTo(Answer& answer, int progress, const LivePlayer& asker) const {
    int id = 2000;
    const auto addPlayer = [&] {
      if (answer.participants_size() + 1 != RankOf(progress)) return;
      auto& player = *answer.add_participants();
      player.set_userid(asker.Id);
      player.set_nickname(asker.LastSaid<game::pb::SetNicknameMessage>(game::pb::SET_NICKNAME_MSG).name());
      player.set_progress(progress);
    };
    for (const auto& [name, team, points, frame] : All) {
      addPlayer();
      auto& other = *answer.add_participants();
      other.set_userid(++id);
      other.set_nickname(name);
      other.set_teamname(team);
      other.set_teamid(*team ? id : -1);
      other.set_progress(points * PointsEach);
      other.set_frameid(frame);
    }
    addPlayer();
  }

 private:
  static constexpr struct {
    const char *Name, *Team;
    int Points, Frame;
  } All[] = {{"Cogsworth", "The Sprockets", 96, 11}, {"Pippa", "Tin Ducks", 71, 4},
             {"Tinker", "Wind-Ups", 58, 7},          {"Bolt", "", 44, 2},
             {"Marigold", "Loom Lions", 37, 9},      {"Spindle", "Night Gears", 29, 1},
             {"Otto", "Red Thread", 24, 2},          {"Juno", "", 19, 1},
             {"Wren", "Happy Bolts", 15, 1},         {"Basil", "Tea & Cogs", 11, 1},
             {"Hazel", "The Sprockets", 8, 4},       {"Fenn", "", 5, 11},
             {"Clover", "Wind-Ups", 3, 4},           {"Rusty", "Button Club", 0, 14}};
};
