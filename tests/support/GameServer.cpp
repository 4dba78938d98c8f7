#include "tests/support/GameServer.h"

#include <fmt/format.h>
#include <loginResponseMessage.pb.h>
#include <pingResponseMessage.pb.h>
#include <request.pb.h>
#include <signInWithAppleResponseMessage.pb.h>
#include <syncFullMessage.pb.h>
#include <syncInventoryMessage.pb.h>

using namespace game;

GameServer::GameServer(bool isThere) : _http([this](const std::string& http) { return Answer(http); }) {
  if (isThere) Start();
}

std::map<std::string, std::string> GameServer::Settings() const {
  return {{"Settings.json", fmt::format(R"({{"Backend": {{"Address": "{}"}}}})", _http.Url)}};
}
void GameServer::Change(const std::function<void(Player&)>& change, int64_t id) {
  const std::lock_guard lock(_mutex);
  Player& player = _players.at(id);
  change(player);
  ++player.SyncId;
}
GameServer::Player GameServer::Known(int64_t id) const {
  const std::lock_guard lock(_mutex);
  return _players.at(id);
}
void GameServer::Reply(pb::MessageTypes type, const google::protobuf::Message& reply) {
  const std::lock_guard lock(_mutex);
  _replies[type] = reply.SerializeAsString();
}
void GameServer::Next(Mishap mishap, int times) {
  const std::lock_guard lock(_mutex);
  _mishap = std::move(mishap);
  _mishaps = times;
}
std::vector<GameServer::Heard> GameServer::Requests() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_heard, {});
}

std::string GameServer::Answer(const std::string& http) {
  const std::lock_guard lock(_mutex);
  const size_t head = http.find("\r\n\r\n");
  pb::Request request;
  pb::Response response;
  Mishap mishap;
  const bool isAsked = http.starts_with("POST /app/lcommand ") || http.starts_with("POST /app/command ");
  if (!isAsked || http.find("\r\nAccept: application/x-protobuf\r\n") > head ||
      http.find("\r\nContent-Type: application/x-protobuf\r\n") > head ||
      !request.ParseFromString(http.substr(head + 4)))
    mishap.Status = 400;
  else
    Answer(request, response);
  if (_mishaps > 0) {
    --_mishaps;
    mishap = _mishap;
    if (mishap.Result != pb::RESULT_SUCCESS) {
      response.clear_messages();
      response.set_resultcode(mishap.Result);
    }
  }
  if (mishap.Status == 0) return "";
  if (mishap.Status == 200 && mishap.Body.empty()) mishap.Body = response.SerializeAsString();
  return fmt::format("HTTP/1.1 {} Said\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", mishap.Status,
                     mishap.Body.size(), mishap.Body);
}

void GameServer::Answer(const pb::Request& request, pb::Response& response) {
  Heard& heard = _heard.emplace_back(request.user().userid(), request.user().token());
  for (const auto& message : request.messages()) {
    heard.Types.push_back(message.type());
    _said[message.type()] = message.data();
  }
  const auto holds = [&](int type) { return std::ranges::count(heard.Types, type) > 0; };

  const bool logsIn = holds(pb::LOGIN_MSG);
  const auto found = _players.find(logsIn ? FirstPlayer : heard.UserId);
  if (found == _players.end()) return response.set_resultcode(pb::RESULT_NO_SUCH_USER);
  Player& player = found->second;
  if (!logsIn && heard.Token != player.Token) return response.set_resultcode(pb::RESULT_INVALID_TOKEN);

  const bool isInStep = request.syncid() == player.SyncId, fetchesState = holds(pb::SYNC_FULL_MSG);
  if (!isInStep && !fetchesState && !logsIn && !holds(pb::PING_MSG)) {
    response.set_resultcode(pb::RESULT_OUT_OF_SYNC);
    return response.set_syncid(player.SyncId);
  }
  for (const auto& message : request.messages()) {
    auto& reply = *response.add_messages();
    reply.set_id(message.id());
    reply.set_type(pb::MessageTypes(message.type() + 1));
    reply.set_data(Answer(message.type(), message.data(), player));
  }
  response.set_syncid(isInStep || fetchesState ? player.SyncId : request.syncid());
}

std::string GameServer::Answer(int type, const std::string& payload, Player& player) {
  const auto known = _replies.find(type);
  if (known != _replies.end()) return known->second;
  switch (type) {
    case pb::PING_MSG: {
      pb::PingResponseMessage reply;
      reply.set_secondssinceepoch(std::time(nullptr));
      return reply.SerializeAsString();
    }
    case pb::LOGIN_MSG: {
      pb::LoginResponseMessage reply;
      reply.mutable_user()->set_userid(FirstPlayer);
      reply.mutable_user()->set_token(player.Token);
      reply.set_restore(player.State.has_inventory());
      return reply.SerializeAsString();
    }
    case pb::SIGN_IN_WITH_APPLE_MSG:
    case pb::SIGN_IN_WITH_FACEBOOK_MSG:
    case pb::SIGN_IN_WITH_GOOGLE_MSG: {  // which all have the same answer
      pb::SignInWithAppleResponseMessage reply;
      reply.set_consentaccepted(1);
      reply.mutable_user()->set_userid(SecondPlayer);
      reply.mutable_user()->set_token(_players.at(SecondPlayer).Token);
      return reply.SerializeAsString();
    }
    case pb::SYNC_INVENTORY_MSG: {
      pb::SyncInventoryMessage message;
      message.ParseFromString(payload);
      *player.State.mutable_inventory() = message.inventory();
      ++player.SyncId;
      return "";
    }
    case pb::SYNC_FULL_MSG: {
      pb::SyncFullMessage message;
      message.ParseFromString(payload);
      if (!player.State.has_inventory()) *player.State.mutable_inventory() = message.inventory();
      const std::string reply = player.State.SerializeAsString();
      player.State.clear_deltainventory();  // granted once
      return reply;
    }
    default:
      return "";
  }
}
