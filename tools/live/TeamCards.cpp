// Members of a team ask each other for cards of the collection, and send what they have twice.
#include <Socket/messageTypes.pb.h>
#include <Socket/sendCardNotification.pb.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "tools/live/Team.h"

using namespace game;

std::string LiveTeam::AskForCard(int64_t userId, int cardId) {
  constexpr int asksForCard = 8, hour = 60 * 60 * 1000;
  Team* const team = TeamOf(userId);
  if (!team) return "";
  const auto& who = *std::ranges::find(team->Data.teammembers(), userId, &pb::TeamMemberData::userid);
  std::string& shown = team->CardRequests[userId];
  std::erase(team->Chat, shown);
  shown = nlohmann::ordered_json{{"type", asksForCard},
                                 {"uid", userId},
                                 {"name", who.nickname()},
                                 {"avatarId", who.avatarid()},
                                 {"frameId", who.frameid()},
                                 {"badgeId", who.badgeid()},
                                 {"timestamp", Now()},
                                 {"data", {{"cardId", cardId}, {"collectionId", Season}, {"expireTime", Now() + hour}}}}
              .dump();
  team->Chat.push_front(shown);
  Spread(*team, shown, userId);
  After(6, [=, this] { GetCard(*team, userId, cardId); });
  return shown;
}
// Another member sends the card. Only players who are connected get cards like this: requests of other members are left
// for the players.
void LiveTeam::GetCard(const Team& team, int64_t userId, int cardId) {
  if (!IsThere(userId) || !team.CardRequests.contains(userId)) return;
  const pb::TeamMemberData from = Somebody(team, userId);
  if (from.userid() == 0) return;  // only players are in this team
  Cards[userId].push_back({{from.userid(), from.nickname()}, cardId});
  FulfilCardRequest(userId);
}
void LiveTeam::FulfilCardRequest(int64_t userId) {
  Team* const team = TeamOf(userId);
  if (!team || !team->CardRequests.contains(userId)) return;
  std::erase(team->Chat, team->CardRequests.extract(userId).mapped());
  socketpb::SendCardNotification news;
  news.set_requesteruserid(userId);
  for (const auto& member : team->Data.teammembers()) Notify(member.userid(), socketpb::SEND_CARD_NOTIFICATION, news);
  if (!FindPlayer(userId)) After(3, [=, this] { Write(userId, "Thank you! \U0001F973"); });
}
// Asks for a card that a newcomer's album has twice.
void LiveTeam::AskForAnyCard(const Team& team) {
  if (Season != 0) AskForCard(Somebody(team, 0).userid(), 100 * int(4 + _dice() % 5) + int(1 + _dice() % 4));
}
