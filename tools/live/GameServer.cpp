#include "tools/live/GameServer.h"

#include <Profile/setProfileInfoMessage.pb.h>
#include <fmt/format.h>
#include <loginResponseMessage.pb.h>
#include <pingResponseMessage.pb.h>
#include <request.pb.h>
#include <signInWithAppleResponseMessage.pb.h>
#include <syncFullMessage.pb.h>
#include <syncInventoryMessage.pb.h>

#include "engine/files/Files.h"
#include "system/DeviceUtils.h"

using namespace game;

GameServer::GameServer(bool isThere) : _http([this](const std::string& http) { return Answer(http); }, 3) {
  _files = AnswerFiles(_http.Url);
  for (auto& [id, player] : _players) {  // everybody has a picture
    player.State.set_avatarid(1);
    player.State.set_frameid(1);
  }
  if (isThere) Start();
}

std::map<std::string, std::string> GameServer::Settings(const std::string& shipped) const {
  const std::lock_guard lock(_mutex);
  return {{"Settings.json", _files.ChangeSettings(shipped)}};
}
void GameServer::ReadAnswers(const std::filesystem::path& folder, const std::string& without) {
  const std::lock_guard lock(_mutex);
  _files.Read(folder, without);
}
void GameServer::ShowPage(const std::string& path, AnswerFiles::Page page) {
  const std::lock_guard lock(_mutex);
  _files.Pages[path] = std::move(page);
}
void GameServer::ShowFolder(const std::string& path, const std::filesystem::path& folder) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file())
      ShowPage(path + "/" + std::filesystem::relative(entry.path(), folder).generic_string(),
               {.Body = engine::ReadFile(entry.path()).value_or("")});
}
std::vector<std::string> GameServer::AskedPages() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_askedPages, {});
}
void GameServer::Change(const std::function<void(Player&)>& change, int64_t id) {
  const std::lock_guard lock(_mutex);
  Player& player = _players.at(id);
  change(player);
  ++player.SyncId;
  player.Device = "another";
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
void GameServer::Damage(unsigned seed) {
  const std::lock_guard lock(_mutex);
  _damage.emplace(seed);
}
void GameServer::DamageAnswer(int type, std::string& data) {
  if (!_damage || data.empty() || type == pb::LOGIN_MSG || type == pb::PING_MSG || type == pb::SYNC_FULL_MSG) return;
  for (auto bytes = (*_damage)() % 4; bytes > 0; --bytes) data[(*_damage)() % data.size()] = char((*_damage)());
}
std::vector<GameServer::Heard> GameServer::Requests() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_heard, {});
}

static std::string Http(int status, std::string_view body, std::string_view headers = "") {
  if (status == 0) return "";
  return fmt::format("HTTP/1.1 {} Said\r\nContent-Length: {}\r\n{}Connection: close\r\n\r\n{}", status, body.size(),
                     headers, body);
}

std::string GameServer::Answer(const std::string& http) {
  const std::lock_guard lock(_mutex);
  if (http.starts_with("GET ") || http.starts_with("HEAD ")) return AnswerPage(http);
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
  if (mishap.Status == 200 && mishap.Body.empty()) mishap.Body = response.SerializeAsString();
  return Http(mishap.Status, mishap.Body);
}

std::string GameServer::AnswerPage(const std::string& http) {
  const size_t from = http.find(' ') + 1, range = http.find("\r\nRange: bytes=");
  const std::string path = http.substr(from, http.find_first_of(" ?", from) - from);
  std::string& asked = _askedPages.emplace_back(http.substr(0, from) + path);
  if (range != http.npos) asked += http.substr(range + 8, http.find('\r', range + 2) - range - 8);
  const auto found = _files.Pages.find(path);
  if (found == _files.Pages.end()) return Http(404, "");
  const auto& [status, whole] = found->second;

  std::string answer;
  if (status != 200 || range == http.npos) {
    const std::string sum = game::MD5Utils::Md5Sum(whole);
    answer = Http(status, whole, "Accept-Ranges: bytes\r\nx-amz-meta-tarvo-md5: \"" + sum + "\"\r\n");
  } else {  // "5-9", "5-" or "-5", the last five
    size_t first = 0, last = whole.size() - 1;
    const char* const text = http.c_str() + range + std::strlen("\r\nRange: bytes=");
    if (std::sscanf(text, "-%zu", &last) == 1) {
      first = whole.size() - std::min(last, whole.size());
      last = whole.size() - 1;
    } else {
      std::sscanf(text, "%zu-%zu", &first, &last);
    }
    if (first >= whole.size() || last < first)
      answer = Http(416, "", fmt::format("Content-Range: bytes */{}\r\n", whole.size()));
    else
      answer =
          Http(206, std::string_view(whole).substr(first, last - first + 1),
               fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, std::min(last, whole.size() - 1), whole.size()));
  }
  return http.starts_with("HEAD ") ? answer.substr(0, answer.find("\r\n\r\n") + 4) : answer;
}

void GameServer::Answer(const pb::Request& request, pb::Response& response) {
  Heard& heard = _heard.emplace_back(request.user().userid(), request.user().token());
  for (const auto& message : request.messages()) {
    heard.Types.push_back(message.type());
    auto& [times, last] = _said[message.type()];
    ++times;
    last = message.data();
  }
  const auto holds = [&](int type) { return std::ranges::count(heard.Types, type) > 0; };

  const bool logsIn = holds(pb::LOGIN_MSG);
  const auto found = _players.find(logsIn ? FirstPlayer : heard.UserId);
  if (found == _players.end()) return response.set_resultcode(pb::RESULT_NO_SUCH_USER);
  Player& player = found->second;
  if (!logsIn && heard.Token != player.Token) return response.set_resultcode(pb::RESULT_INVALID_TOKEN);

  // Whoever has played before this server began goes on where he was.
  if (player.SyncId == 0 && !player.State.has_inventory()) player.SyncId = request.syncid();
  const bool isInStep = request.syncid() == player.SyncId, fetchesState = holds(pb::SYNC_FULL_MSG);
  if (!isInStep && !fetchesState && !logsIn && !holds(pb::PING_MSG)) {
    response.set_resultcode(pb::RESULT_OUT_OF_SYNC);
    return response.set_syncid(player.SyncId);
  }
  for (const auto& message : request.messages()) {
    auto& reply = *response.add_messages();
    reply.set_id(message.id());
    reply.set_type(pb::MessageTypes(message.type() + 1));
    // Two messages written one after the other are read as one that holds the fields of both.
    const auto known = _replies.find(message.type());
    reply.set_data(known != _replies.end() ? known->second
                                           : Answer(message.type(), message.data(), player, request.deviceid()) +
                                                 _files.Reply(message.type(), _said));
    DamageAnswer(message.type(), *reply.mutable_data());
  }
  response.set_syncid(isInStep || fetchesState ? player.SyncId : request.syncid());
}

std::string GameServer::Answer(int type, const std::string& payload, Player& player, const std::string& device) {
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
      player.Device = device;
      return "";
    }
    case pb::SET_PROFILE_INFO_MSG: {
      pb::SetProfileInfoMessage message;
      message.ParseFromString(payload);
      player.State.set_avatarid(message.avatarid());
      player.State.set_frameid(message.frameid());
      player.State.set_badgeid(message.badgeid());
      return "";
    }
    case pb::SYNC_FULL_MSG: {
      pb::SyncFullMessage message;
      message.ParseFromString(payload);
      if (!player.State.has_inventory()) player.Device = device;
      if (player.Device == device) *player.State.mutable_inventory() = message.inventory();
      const std::string reply = player.State.SerializeAsString();
      player.State.clear_deltainventory();  // granted once
      return reply;
    }
    default:
      break;
  }
  const auto& worked = game::Listed<LiveAnswer>::All();
  const auto found = std::ranges::find(worked, type, &LiveAnswer::At);
  return found == worked.end() ? "" : found->Reply(_said);
}
