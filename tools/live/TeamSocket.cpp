/*
 * Serves the chat over a websocket that speaks Socket.IO. A guest is greeted when he connects,
 * Admit ties his number to a player by token and team, and from then on Answer handles his binary
 * requests through LiveTeam. In the other direction the constructor gives LiveTeam functions to
 * notify or drop a guest. Events of the connection reach the world only through `_visit`. `_users`
 * leads from a guest to his player and Line.Guests from a player to his guest, so both have to be
 * kept up when somebody comes or goes.
 */
#include "tools/live/TeamSocket.h"

#include <Socket/claimCollectionGiftRequest.pb.h>
#include <Socket/claimCollectionGiftResponse.pb.h>
#include <Socket/claimGiftRequest.pb.h>
#include <Socket/claimGiftResponse.pb.h>
#include <Socket/consumeInboxResponse.pb.h>
#include <Socket/genericMessage.pb.h>
#include <Socket/getChatStatusResponse.pb.h>
#include <Socket/helpLifeRequestRequest.pb.h>
#include <Socket/helpLifeRequestResponse.pb.h>
#include <Socket/requestCardRequest.pb.h>
#include <Socket/requestCardResponse.pb.h>
#include <Socket/sendChatMessageRequest.pb.h>
#include <Socket/sendChatMessageResponse.pb.h>
#include <Socket/sendLifeRequestRequest.pb.h>
#include <Socket/sendLifeRequestResponse.pb.h>

#include <nlohmann/json.hpp>

using namespace game;
using Json = nlohmann::json;

// In seconds, as After expects; the greeting converts it to the 25000 milliseconds of the
// protocol.
static constexpr double PingInterval = 25;

// The leading "0" marks the packet that opens an Engine.IO connection. The client learns from it
// how often to expect pings.
static std::string Greeting(int guest) {
  const Json greeting{{"sid", std::to_string(guest)},
                      {"upgrades", Json::array()},
                      {"pingInterval", PingInterval * 1000},
                      {"pingTimeout", 20000},
                      {"maxPayload", 1000000}};
  return "0" + greeting.dump();
}

TeamSocket::TeamSocket(std::function<void(const std::function<void(LiveWorld&)>&)> visit)
    : _visit(std::move(visit)), _server([this] {
        SocketServer::Listener listener;
        listener.OnCame = [this](int guest, const std::string& path) {
          // Only version 4 of the protocol straight over a websocket is spoken here, so any other
          // path or query ends the connection.
          if (path != "/socket/?EIO=4&transport=websocket") return _server.Close(guest);
          _server.Say(guest, Greeting(guest));
        };
        listener.OnHeard = [this](int guest, const std::string& message, bool isBinary) {
          _visit([&](LiveWorld& world) { Hear(world, guest, message, isBinary); });
        };
        listener.OnGone = [this](int guest) {
          _visit([&](LiveWorld& world) {
            LiveTeam& teams = LiveTeam::In(world);
            // Searches by number, because the map is keyed by player. If he has connected again in
            // the meantime, his entry holds the newer number and survives the end of the old
            // connection.
            std::erase_if(teams.Line.Guests, [&](const auto& there) { return there.second == guest; });
            _users.erase(guest);
          });
        };
        return listener;
      }()) {
  _visit([this](LiveWorld& world) {
    LiveTeam& teams = LiveTeam::In(world);
    teams.Line.Drop = [this](int guest) { _server.Close(guest); };
    teams.Line.Notify = [this](int guest, int type, const google::protobuf::Message& news) {
      socketpb::GenericMessage message;
      message.set_type(socketpb::MessageTypes(type));
      message.set_data(news.SerializeAsString());
      Say(guest, "server-notification", message);
    };
    PingAll(teams);
  });
}

// Sends "2", the ping of Engine.IO, and plans its own next run. It runs on the time of the teams,
// so the interval passes only as LiveTeam's clock advances.
void TeamSocket::PingAll(LiveTeam& teams) {
  for (const auto& [user, guest] : teams.Line.Guests)
    if (!teams.Line.Silenced.contains(guest)) _server.Say(guest, "2");
  teams.After(PingInterval, [this, &teams] { PingAll(teams); });
}
// Sends a Socket.IO event with binary data: "4" is a message, "5" a binary event and "1-" its one
// attachment. The text holds a placeholder for the bytes that follow, as in
// 451-/team,["server-response",{"_placeholder":true,"num":0}]. Nothing may come between the two
// frames, so they are sent together.
void TeamSocket::Say(int guest, const char* name, const Message& message) {
  _server.SayTogether(guest, "451-/team," + Json{name, {{"_placeholder", true}, {"num", 0}}}.dump(),
                      message.SerializeAsString());
}

void TeamSocket::Hear(LiveWorld& world, int guest, const std::string& message, bool isBinary) {
  LiveTeam& teams = LiveTeam::In(world);
  // Silenced guests are not heard either, so their requests change nothing.
  if (teams.Line.Silenced.contains(guest)) return;
  if (message.starts_with("40")) return Admit(world, guest, message.substr(2));
  Message question;
  // Other text, such as pongs or the header that precedes a binary event, falls through here. A
  // binary frame counts only from an admitted guest and only if it parses.
  if (isBinary && _users.contains(guest) && question.ParseFromString(message)) Answer(teams, guest, question);
}

// Lets a guest into a namespace of the connection. `packet` is "{..}" for the main one, or "/team,{..}".
void TeamSocket::Admit(LiveWorld& world, int guest, const std::string& packet) {
  LiveTeam& teams = LiveTeam::In(world);
  // Without a brace find returns npos, and substr would throw for it. The limit makes the whole
  // packet the namespace and leaves an empty text, which parses to a discarded value. For
  // "/team,{..}" the result is 6.
  const size_t shown = std::min(packet.find('{'), packet.size());
  const std::string space = packet.substr(0, shown);
  const Json pass = Json::parse(packet.substr(shown), nullptr, false);
  const auto player = std::ranges::find_if(world.Players, [&](const auto& known) {
    return pass.is_object() && pass.value("token", "") == known.second.Token;
  });
  const LiveTeam::Team* const team = player == world.Players.end() ? nullptr : teams.TeamOf(player->first);
  // The order matters: only an attempt to enter the team's namespace uses up the planned refusal,
  // not the one for the main namespace before it.
  const bool isRefused = space == "/team," && std::exchange(teams.Line.RefusesNext, false);
  // `pass` is read only when a team was found, which implies that it is an object; value would
  // throw for anything else.
  if (isRefused || !team || team->Data.teammetadata().teamid() != pass.value("team_id", int64_t(0)))
    return _server.Say(guest, "44" + space + R"({"message":"no","data":{"code":7,"message":"not in this team"}})");
  _server.Say(guest, "40" + space + R"({"sid":"s)" + std::to_string(guest) + "\"}");
  _users[guest] = player->first;
  // A second connection of the same player replaces the number here, so notifications go to the
  // newest one.
  teams.Line.Guests[player->first] = guest;
}

void TeamSocket::Answer(LiveTeam& teams, int guest, const Message& question) {
  const int64_t user = _users.at(guest);
  LiveTeam::Team* const team = teams.TeamOf(user);
  // Somebody who has left his team since he was admitted gets no answer at all.
  if (!team) return;
  Message answer;
  answer.set_id(question.id());
  // Relies on the numbering of the message types, where a response directly follows its request.
  answer.set_type(socketpb::MessageTypes(question.type() + 1));
  const auto say = [&](const google::protobuf::Message& said) { answer.set_data(said.SerializeAsString()); };
  switch (question.type()) {
    case socketpb::GET_CHAT_STATUS_REQUEST: {
      // Comes before the chat is copied, so that a new gift is already in this answer.
      teams.GiveTo(user);
      socketpb::GetChatStatusResponse status;
      status.mutable_chat()->Assign(team->Chat.begin(), team->Chat.end());
      status.set_online(int(teams.Line.Guests.size()));
      status.set_nextliferequesttime(teams.NextLifeRequest[user]);
      status.set_nextcardrequesttime(teams.NextCardRequest[user]);
      status.set_cooldowncollectionid(int(teams.Season));
      say(status);
      break;
    }
    case socketpb::SEND_CHAT_MESSAGE_REQUEST:
      teams.Write(user, ParseMessage<socketpb::SendChatMessageRequest>(question.data())->chat());
      break;
    case socketpb::SEND_LIFE_REQUEST_REQUEST: {
      const auto request = ParseMessage<socketpb::SendLifeRequestRequest>(question.data());
      socketpb::SendLifeRequestResponse lives;
      // A first request finds 0 here and passes. With a period of 60000, a request at 1000000
      // moves it to 1060000; another at 1030000 gets status 1 and the same time again. The
      // reference stays valid while AskForLives runs, since a map doesn't move its entries.
      int64_t& next = teams.NextLifeRequest[user];
      lives.set_status(next > teams.Now());
      if (lives.status() == 0) {
        next = teams.Now() + request->requestperiod();
        lives.set_chatobject(teams.AskForLives(user, request->maxhelpcount()));
      }
      lives.set_nextliferequesttime(next);
      say(lives);
      break;
    }
    case socketpb::HELP_LIFE_REQUEST_REQUEST: {
      const auto request = ParseMessage<socketpb::HelpLifeRequestRequest>(question.data());
      socketpb::HelpLifeRequestResponse help;
      help.set_chataction(teams.Help(user, request->targetuserid()));
      // An empty action means that the help wasn't needed, which becomes status 1.
      help.set_status(help.chataction().empty());
      say(help);
      break;
    }
    case socketpb::REQUEST_CARD_REQUEST: {
      // Eight hours in milliseconds. Unlike for lives, the request has no say in the pause.
      constexpr int64_t pause = 8 * 60 * 60 * 1000;
      const auto request = ParseMessage<socketpb::RequestCardRequest>(question.data());
      socketpb::RequestCardResponse card;
      int64_t& next = teams.NextCardRequest[user];
      card.set_status(next > teams.Now());
      if (card.status() == 0) {
        next = teams.Now() + pause;
        card.set_chatobject(teams.AskForCard(user, request->cardid()));
      }
      card.set_nextcardrequesttime(next);
      card.set_cooldowncollectionid(request->collectionid());
      say(card);
      break;
    }
    case socketpb::CLAIM_GIFT_REQUEST: {
      const auto gift = ParseMessage<socketpb::ClaimGiftRequest>(question.data());
      socketpb::ClaimGiftResponse claim;
      // The 0 stands for a pass gift, which is found by its sender alone.
      claim.set_status(teams.TakeGift(user, gift->targetuserid(), 0));
      say(claim);
      break;
    }
    case socketpb::CLAIM_COLLECTION_GIFT_REQUEST: {
      const auto gift = ParseMessage<socketpb::ClaimCollectionGiftRequest>(question.data());
      socketpb::ClaimCollectionGiftResponse claim;
      claim.set_status(teams.TakeGift(user, gift->targetuserid(), gift->targetmessagetimestamp()));
      say(claim);
      break;
    }
    case socketpb::CONSUME_INBOX_REQUEST: {
      socketpb::ConsumeInboxResponse inbox;
      // Takes the lives out of the map while reading them, so a second request gets an empty
      // inbox.
      for (const auto& [sender, name] : std::exchange(teams.Lives[user], {})) {
        auto& item = *inbox.add_items();
        item.set_type(1);
        item.set_amount(1);
        item.set_senderid(sender);
        item.set_sendername(name);
      }
      say(inbox);
      break;
    }
    default:
      break;
  }
  // Read after the switch, because Write may have set the delay just now. The exchange makes it
  // count for one answer only.
  const double late = std::exchange(teams.Line.NextIsLate, 0);
  if (late <= 0 || question.type() == socketpb::SEND_CHAT_MESSAGE_REQUEST) {
    // The answer to a chat message is never held back. If the delay is 5, this answer leaves at
    // once and the next one to another kind of request waits 5 seconds.
    if (late > 0) teams.Line.NextIsLate = late;  // this very message has asked for it
    return Say(guest, "server-response", answer);
  }
  // Captures the answer by value, as the local one is gone when the plan runs.
  teams.After(late, [this, guest, answer] { Say(guest, "server-response", answer); });
}
