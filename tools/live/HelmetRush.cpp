// The helmet rush of the stand-in server: fourteen others have their helmets already, and the player moves up among
// them.
#include <HelmetRush/getHelmetRushInfoResponseMessage.pb.h>
#include <HelmetRush/joinHelmetRushMessage.pb.h>
#include <HelmetRush/joinHelmetRushResponseMessage.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>
#include <HelmetRush/setHelmetRushStateResponseMessage.pb.h>
#include <setNicknameMessage.pb.h>

#include <algorithm>

#include "tools/live/GameServer.h"

using namespace game;

namespace {
constexpr struct {
  const char *Name, *Team;
  int Helmets, Frame;
} Others[] = {{"Cogsworth", "The Sprockets", 96, 11}, {"Pippa", "Tin Ducks", 71, 4},
              {"Tinker", "Wind-Ups", 58, 7},          {"Bolt", "", 44, 2},
              {"Marigold", "Loom Lions", 37, 9},      {"Spindle", "Night Gears", 29, 1},
              {"Otto", "Red Thread", 24, 2},          {"Juno", "", 19, 1},
              {"Wren", "Happy Bolts", 15, 1},         {"Basil", "Tea & Cogs", 11, 1},
              {"Hazel", "The Sprockets", 8, 4},       {"Fenn", "", 5, 11},
              {"Clover", "Wind-Ups", 3, 4},           {"Rusty", "Button Club", 0, 14}};

pb::HelmetRushInfoMeta Player(const AnswerFiles::Memory& said) {
  const auto join = LastSaid<pb::JoinHelmetRushMessage>(said, pb::JOIN_HELMET_RUSH_MSG);
  const auto state = LastSaid<pb::SetHelmetRushStateMessage>(said, pb::SET_HELMET_RUSH_STATE_MSG);
  const bool isNew = !said.contains(pb::SET_HELMET_RUSH_STATE_MSG);
  pb::HelmetRushInfoMeta player;
  player.set_eventid(join.eventid());
  player.set_ismarathonactive(join.ismarathonactive());
  player.set_progress(state.progress());
  player.set_levelwinstreak(state.levelwinstreak());
  player.set_isrankrewardclaimed(state.isrankrewardclaimed());
  player.set_lastclaimedmarathonstep(state.lastclaimedmarathonstep());
  player.set_iswaitingforfingertutorial(isNew || state.iswaitingforfingertutorial());
  player.set_iswaitingformarathontutorial(isNew || state.iswaitingformarathontutorial());
  if (state.progress() > 0) {
    player.set_groupid(7);
    player.set_rank(
        1 + int(std::ranges::count_if(Others, [&](const auto& other) { return other.Helmets >= state.progress(); })));
  }
  return player;
}
void AddParticipants(pb::GetHelmetRushInfoResponseMessage& answer, const AnswerFiles::Memory& said) {
  int id = 2000;
  const auto addPlayer = [&] {
    auto& player = *answer.add_participants();
    player.set_userid(GameServer::FirstPlayer);
    player.set_nickname(LastSaid<pb::SetNicknameMessage>(said, pb::SET_NICKNAME_MSG).name());
    player.set_progress(answer.infometa().progress());
  };
  for (const auto& [name, team, helmets, frame] : Others) {
    if (answer.participants_size() + 1 == answer.infometa().rank()) addPlayer();
    auto& other = *answer.add_participants();
    other.set_userid(++id);
    other.set_nickname(name);
    other.set_teamname(team);
    other.set_teamid(*team ? id : -1);
    other.set_progress(helmets);
    other.set_frameid(frame);
  }
  if (answer.participants_size() + 1 == answer.infometa().rank()) addPlayer();
}

const Listed<LiveAnswer> Join{{pb::JOIN_HELMET_RUSH_MSG, [](const AnswerFiles::Memory& said) {
                                 pb::JoinHelmetRushResponseMessage answer;
                                 *answer.mutable_infometa() = Player(said);
                                 return answer.SerializeAsString();
                               }}};
const Listed<LiveAnswer> Info{{pb::GET_HELMET_RUSH_INFO_MSG, [](const AnswerFiles::Memory& said) {
                                 constexpr int notJoined = 1;
                                 pb::GetHelmetRushInfoResponseMessage answer;
                                 *answer.mutable_infometa() = Player(said);
                                 AddParticipants(answer, said);
                                 if (!said.contains(pb::JOIN_HELMET_RUSH_MSG)) answer.set_status(notJoined);
                                 return answer.SerializeAsString();
                               }}};
// Sync id 1 says that the player has a group.
const Listed<LiveAnswer> State{{pb::SET_HELMET_RUSH_STATE_MSG, [](const AnswerFiles::Memory& said) {
                                  constexpr int hasFoundGroup = 1;
                                  pb::SetHelmetRushStateResponseMessage answer;
                                  *answer.mutable_infometa() = Player(said);
                                  const bool hasGroup = answer.infometa().progress() > 0;
                                  const auto state =
                                      LastSaid<pb::SetHelmetRushStateMessage>(said, pb::SET_HELMET_RUSH_STATE_MSG);
                                  if (hasGroup && state.syncid() < 1) answer.set_status(hasFoundGroup);
                                  answer.set_syncid(hasGroup);
                                  return answer.SerializeAsString();
                                }}};
}  // namespace
