#pragma once
#include "tools/live/GameServer.h"
#include "tools/live/Team.h"

// Makes the player a member of The Sprockets. The others have welcomed him in the chat already.
struct TeamMember {
  explicit TeamMember(GameServer& server, const char* name = "Bobbin") {
    server.Visit([name](LiveWorld& world) {
      game::pb::TeamMemberData player;
      player.set_userid(GameServer::FirstPlayer);
      player.set_nickname(name);
      LiveTeam::In(world).Join(LiveTeam::Sprockets, player);
      LiveTeam::In(world).Pass(10);
    });
  }
};
