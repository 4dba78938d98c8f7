/*
 * Answers the game's HTTP requests from memory. A POST to one of the two command paths is parsed
 * as a batch of messages and answered message by message; other requests get pages. The players
 * live in _world, and each has a SyncId that a device must match, unless it logs in, pings or
 * fetches the full state. Answers are put together from built-in handling, listed LiveAnswers and
 * the answer files, and can then be replaced by a mishap or damaged. _mutex guards all this: the
 * entry points take it, and AnswerPage, DamageAnswer and the inner Answer methods rely on it being
 * held.
 */
#include "tools/live/GameServer.h"

#include <Profile/setProfileInfoMessage.pb.h>
#include <fmt/format.h>
#include <loginRequestMessage.pb.h>
#include <loginResponseMessage.pb.h>
#include <pingResponseMessage.pb.h>
#include <request.pb.h>
#include <syncFullMessage.pb.h>
#include <syncInventoryMessage.pb.h>

#include "database/dao/InventoryFields.h"
#include "engine/files/Files.h"
#include "foundation/helpers/Gzip.h"
#include "foundation/helpers/MathUtils.h"
#include "player/PurchaseSign.h"
#include "system/DeviceUtils.h"
#include "tools/live/LiveClock.h"
#include "tools/live/LivePage.h"
#include "tools/live/TeamSocket.h"

using namespace game;

GameServer::GameServer(bool isThere)
    : _teams(std::make_unique<TeamSocket>([this](const auto& visit) { Visit(visit); })),
      _http([this](const std::string& http) { return Answer(http); }, 16) {
  // Set in the body, because the address is known once _http has been constructed.
  _files = AnswerFiles(_http.Url);
  if (isThere) Start();
}
// Defined here, where TeamSocket is a complete type, as a unique_ptr needs to destroy it.
GameServer::~GameServer() = default;

std::map<std::string, std::string> GameServer::Settings(std::map<std::string, std::string> files) const {
  // Put in before the answer files are applied, so that they can still change it. The doubled
  // braces are literal ones for fmt.
  files["Settings/Social.json"] = fmt::format(R"({{"Address": "{}"}})", _teams->Url());
  const std::lock_guard lock(_mutex);
  return _files.ChangeSettings(std::move(files));
}
void GameServer::ReadAnswers(const std::filesystem::path& folder, const std::string& without) {
  const std::lock_guard lock(_mutex);
  _files.Read(folder, without);
}
void GameServer::ShowPage(const std::string& path, AnswerFiles::Page page) {
  const std::lock_guard lock(_mutex);
  _files.Pages[path] = std::move(page);
}
// With "/a" as path, the file b/c.json of the folder becomes "/a/b/c.json", with forward slashes
// on each platform. ShowPage takes the lock for every single file, so requests may see a folder
// that is half there. A file that cannot be read becomes an empty page.
void GameServer::ShowFolder(const std::string& path, const std::filesystem::path& folder) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file())
      ShowPage(path + "/" + std::filesystem::relative(entry.path(), folder).generic_string(),
               {.Body = engine::ReadFile(entry.path()).value_or("")});
}
// Hands the list over and empties it, so the next call returns just what was asked for since.
std::vector<std::string> GameServer::AskedPages() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_askedPages, {});
}
// Acts like another device that has played. The raised SyncId puts the game out of step, and the
// foreign device name keeps a full sync from taking the game's own inventory for the newest.
void GameServer::Change(const std::function<void(Player&)>& change, int64_t id) {
  Visit([&](LiveWorld& world) {
    Player& player = world.Player(id);
    change(player);
    ++player.SyncId;
    player.Device = "another";
  });
}
void GameServer::Visit(const std::function<void(LiveWorld&)>& visit) {
  const std::lock_guard lock(_mutex);
  visit(_world);
}
GameServer::Player GameServer::Known(int64_t id) const {
  const std::lock_guard lock(_mutex);
  // Returns a copy, which stays valid without the lock. An unknown id throws.
  return _world.Players.at(id);
}
void GameServer::Reply(pb::MessageTypes type, const google::protobuf::Message& reply) {
  const std::lock_guard lock(_mutex);
  // From now on this reply stands in for the computed one and that of the files, and the message
  // is no longer handled at all.
  _replies[type] = reply.SerializeAsString();
}
// Takes the place of a mishap that is still pending. Of the requests that follow, `times` that
// hold a message of this type are hit.
void GameServer::Next(Mishap mishap, int times, int type) {
  const std::lock_guard lock(_mutex);
  _mishap = std::move(mishap);
  _mishaps = times;
  _mishapType = type;
}
void GameServer::Damage(unsigned seed) {
  const std::lock_guard lock(_mutex);
  _damage.emplace(seed);
}
void GameServer::DamageAnswer(int type, std::string& data) {
  if (!_damage || data.empty() || type == pb::LOGIN_MSG || type == pb::PING_MSG || type == pb::SYNC_FULL_MSG) return;
  // Overwrites 0 to 3 bytes at random places and leaves the length as it is. The generator goes on
  // from answer to answer, so one seed gives the same damage for the same run of requests.
  for (auto bytes = (*_damage)() % 4; bytes > 0; --bytes) data[(*_damage)() % data.size()] = char((*_damage)());
}
std::vector<GameServer::Heard> GameServer::Requests() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_heard, {});
}

namespace {
std::string Http(int status, std::string_view body, const LiveRequest::Texts& headers = {}) {
  // An empty text stands for closing the connection without an answer.
  if (status == 0) return "";
  std::string head =
      fmt::format("HTTP/1.1 {} Said\r\nContent-Length: {}\r\nConnection: close\r\n", status, body.size());
  for (const auto& [name, value] : headers) head += fmt::format("{}: {}\r\n", name, value);
  return head.append("\r\n").append(body);
}
// The game's web client holds the answer back for as many seconds as this header says.
LiveRequest::Texts Lateness(const AnswerFiles::Mishap& mishap) {
  if (mishap.Seconds <= 0) return {};
  return {{"X-Late", std::to_string(mishap.Seconds)}};
}

// Answers with the part of a page that `range` asks for: "bytes=5-9", "bytes=5-", or "bytes=-5", the last five.
std::string Part(std::string_view whole, const std::string& range, LiveRequest::Texts headers) {
  // These defaults serve "bytes=5-", where the second scan finds just the first number and last
  // stays at the end.
  size_t first = 0, last = whole.size() - 1;
  // Of 10 bytes, "bytes=-5" gives 5 to 9, and "bytes=-50" gives all. "bytes=5-9" does not match
  // this pattern and leaves last untouched for the scan below.
  if (std::sscanf(range.c_str(), "bytes=-%zu", &last) == 1) {
    first = whole.size() - std::min(last, whole.size());
    last = whole.size() - 1;
  } else {
    std::sscanf(range.c_str(), "bytes=%zu-%zu", &first, &last);
  }
  // A start beyond the end gives 416. So does every range of an empty page, whose last wraps round
  // to a huge number but is not used then.
  const bool isThere = first < whole.size() && last >= first;
  last = std::min(last, whole.size() - 1);
  headers["Content-Range"] =
      isThere ? fmt::format("bytes {}-{}/{}", first, last, whole.size()) : fmt::format("bytes */{}", whole.size());
  return isThere ? Http(206, whole.substr(first, last - first + 1), headers) : Http(416, "", headers);
}
}  // namespace

std::string GameServer::Answer(const std::string& http) {
  if (IsDeaf) return "";
  const std::lock_guard lock(_mutex);
  if (!http.starts_with("POST /app/lcommand ") && !http.starts_with("POST /app/command ")) return AnswerPage(http);
  LiveRequest asked = LiveRequest::Read(http);
  pb::Request request;
  pb::Response response;
  Mishap mishap;
  constexpr auto format = "application/x-protobuf";
  // An absent header reads as an empty text here and so leads to status 400, as does a body that
  // is not a Request.
  if (asked.Headers["accept"] != format || asked.Headers["content-type"] != format ||
      !request.ParseFromString(asked.Body))
    mishap.Status = 400;
  else
    mishap = Answer(request, response);
  const bool isMeant =
      _mishapType == AnyType || std::ranges::count(request.messages(), _mishapType, &pb::GenericMessage::type);
  // The messages have been handled by now, so the players have changed; what is lost is the
  // answer. The planned mishap also takes the place of one from the files.
  if (_mishaps > 0 && isMeant) {
    --_mishaps;
    mishap = _mishap;
  }
  if (mishap.Result != pb::RESULT_SUCCESS) {
    // A result code travels without replies, but the sync id stays in the response.
    response.clear_messages();
    response.set_resultcode(mishap.Result);
  }
  // A body that the mishap brings is sent as it is, and a status other than 200 does not get the
  // response.
  if (mishap.Status == 200 && mishap.Body.empty()) mishap.Body = response.SerializeAsString();
  LiveRequest::Texts headers = Lateness(mishap);
  // Compressed last, so that a mishap's own body is treated alike and Http counts the length of
  // the compressed bytes.
  if (asked.Headers["accept-encoding"].find("gzip") != std::string::npos && !mishap.Body.empty()) {
    mishap.Body = Gzip::Compress(mishap.Body, Gzip::Effort::Fast);
    headers["Content-Encoding"] = "gzip";
  }
  return Http(mishap.Status, mishap.Body, headers);
}

std::string GameServer::AnswerPage(const std::string& http) {
  const LiveRequest request = LiveRequest::Read(http);
  const auto range = request.Headers.find("range");
  // Noted before the page is looked for, so missing pages are listed too. A range is added to the
  // entry, as in "GET /variants.json bytes=5-9".
  std::string& asked = _askedPages.emplace_back(request.Method + " " + request.Path);
  if (range != request.Headers.end()) asked += " " + range->second;

  AnswerFiles::Page worked;
  // Points either to the page made for this request or to the stored one, which is not copied. A
  // LivePage goes before a stored page with the same path.
  const AnswerFiles::Page* page = &worked;
  if (const LivePage* const answer = LivePage::Find(request.Path))
    worked = answer->Reply(request, _world);
  else if (const auto found = _files.Pages.find(request.Path); found != _files.Pages.end())
    page = &found->second;
  else
    return Http(404, "");
  // Comes after the 404, so asking for a missing page uses up no mishap. For pages just the status
  // and the delay of a mishap count.
  const Mishap mishap = _files.NextMishap(request.Path);
  if (mishap.Status != 200) return Http(mishap.Status, "", Lateness(mishap));

  LiveRequest::Texts headers = page->Headers;
  // merge keeps what is there already, so a header set by the page itself wins.
  headers.merge(Lateness(mishap));
  std::string answer;
  if (page->Status == 200 && range != request.Headers.end()) {
    answer = Part(page->Body, range->second, headers);
  } else {
    headers["Accept-Ranges"] = "bytes";
    headers["x-amz-meta-tarvo-md5"] = fmt::format("\"{}\"", MD5Utils::Md5Sum(page->Body));
    answer = Http(page->Status, page->Body, headers);
  }
  // HEAD gets the same headers, with the length of the full body, and is cut off after the blank
  // line.
  return request.Method == "HEAD" ? answer.substr(0, answer.find("\r\n\r\n") + 4) : answer;
}

GameServer::Mishap GameServer::Answer(const pb::Request& request, pb::Response& response) {
  // Recorded before any check, so refused requests are listed as well.
  Heard& heard = _heard.emplace_back(request.user().userid(), request.user().token());
  for (const auto& message : request.messages()) heard.Types.push_back(message.type());
  const auto holds = [&](int type) { return std::ranges::count(heard.Types, type) > 0; };
  const auto refuse = [&](pb::ResultCodes result) {
    // The refusal lies in the response's result code. The mishap returned stays an ordinary one,
    // so the HTTP status is 200.
    response.set_resultcode(result);
    return Mishap();
  };

  const auto login = std::ranges::find(request.messages(), int(pb::LOGIN_MSG), &pb::GenericMessage::type);
  const bool logsIn = login != request.messages().end();
  Player* player = nullptr;
  if (logsIn) {
    player = &_world.GuestOf(
        ParseMessage<pb::LoginRequestMessage>(login->data()).value_or(pb::LoginRequestMessage()).autologinid());
  } else {
    // A player from before this server was started is known by his token, which follows from his id, and goes on.
    if (heard.Token == LiveWorld::TokenOf(heard.UserId)) _world.Player(heard.UserId);
    const auto found = _world.Players.find(heard.UserId);
    if (found == _world.Players.end()) return refuse(pb::RESULT_NO_SUCH_USER);
    player = &found->second;
    if (heard.Token != player->Token) return refuse(pb::RESULT_INVALID_TOKEN);
  }
  if (player->IsDeleted()) return refuse(pb::RESULT_DELETED_USER);
  // A player who is new to this server takes over the number of his device. Otherwise a game that
  // was played before the server started would be out of step at once.
  if (player->SyncId == 0 && !player->State.has_inventory()) player->SyncId = request.syncid();

  // Settled before the messages are handled, because an inventory sync among them raises the
  // player's SyncId.
  const bool isInStep = request.syncid() == player->SyncId, fetchesState = holds(pb::SYNC_FULL_MSG);
  // Refuses the whole batch before any message has changed something, and tells the game the
  // server's number. One ping, login or full sync lets the rest of its batch through.
  if (!isInStep && !fetchesState && !logsIn && !holds(pb::PING_MSG)) {
    response.set_syncid(player->SyncId);
    return refuse(pb::RESULT_OUT_OF_SYNC);
  }
  Mishap mishap;
  for (const auto& message : request.messages()) {
    // Must come before the reply, since the handlers and the placeholders of the files read the
    // last message and its count from here.
    auto& [times, last] = player->Said[message.type()];
    ++times;
    last = message.data();
    auto& reply = *response.add_messages();
    reply.set_id(message.id());
    // Relies on the numbering of the types, where the answer's type follows directly on that of
    // its request.
    reply.set_type(pb::MessageTypes(message.type() + 1));
    const Mishap own = _files.NextMishap(pb::MessageTypes_Name(message.type()));
    // One mishap holds for the whole response, so the last one that has an effect wins. A refusal
    // alone does not count here, as it concerns just its own message.
    if (own.Status != 200 || own.Result != pb::RESULT_SUCCESS || own.Seconds > 0) mishap = own;
    const auto known = _replies.find(message.type());
    // With a refusal or a fixed reply, Answer is not called, so the message is remembered in Said
    // but changes nothing else.
    reply.set_data(!own.Refusal.empty()      ? own.Refusal
                   : known != _replies.end() ? known->second
                                             : Answer(message, *player, request));
    DamageAnswer(message.type(), *reply.mutable_data());
  }
  // A device that is behind and has not fetched the state gets its own number back: with the
  // server at 5, a ping with 3 is answered with 3. Sending 5 would make it look up to date without
  // the state.
  response.set_syncid(isInStep || fetchesState ? player->SyncId : request.syncid());
  return mishap;
}

// Messages that are written one after the other are read as one message with the fields of all.
std::string GameServer::Answer(const pb::GenericMessage& message, Player& player, const pb::Request& request) {
  const auto& worked = Listed<LiveAnswer>::All();
  const auto found = std::ranges::find(worked, message.type(), &LiveAnswer::At);
  // The files come last, so a single value that they give replaces the computed one, while
  // repeated fields are added up. A part without an answer is empty and changes nothing.
  return AnswerItself(message, player, request) + (found == worked.end() ? "" : found->Reply(player, _world)) +
         _files.Reply(message.type(), player.Said);
}

// An account is deleted a minute after its player has asked for that, unless he changes his mind.
static void NoteDeletion(LivePlayer& player) {
  constexpr int wishPosition = 3;  // among the bits of the account
  const bool isWished = BitwiseUtils::IsBitSet(player.State.inventory().data(), wishPosition);
  // The moment is set once: a wish first seen at 1000 gives 1060, and later syncs keep that.
  // Taking the wish back sets 0, so a new one waits the full minute again.
  player.DeletedFrom = !isWished ? 0 : player.DeletedFrom != 0 ? player.DeletedFrom : LiveClock::Now() + 60;
}

// Whether a device that is one state behind has an older copy of its files: it has what the server knew before the last
// change, and lacks what that has brought. Lives are not compared, because they come back by themselves.
static bool IsCopy(const pb::InventoryMetaData& said, const LivePlayer& player) {
  const auto isAsBefore = [&](const InventoryField& field) {
    // Before is the inventory that the last sync replaced.
    return field.Type == InventoryType::Life || (said.*field.Get)() == (player.Before.*field.Get)();
  };
  const auto& known = player.State.inventory();
  const auto isFewer = [&](const InventoryField& field) {
    return field.Type != InventoryType::Life && (said.*field.Get)() < (known.*field.Get)();
  };
  constexpr int noAdsPosition = 7;  // among the bits of the account; the only one of them that must count here
  // Finds the bit if the server has it and the device lacks it. The other way round does not
  // count.
  const bool lacksNoAds = BitwiseUtils::IsBitSet(known.data() & ~said.data(), noAdsPosition);
  // Both halves are needed. With a count of 100 before and 600 now, a device that says 100 has the
  // old copy, but one that says 150 has gone on by itself. If the last change brought nothing,
  // looking like before proves nothing.
  return (lacksNoAds || std::ranges::any_of(CountedFields, isFewer)) &&
         std::ranges::all_of(CountedFields, isAsBefore) && std::ranges::all_of(ProgressFields, isAsBefore);
}

std::string GameServer::AnswerItself(const pb::GenericMessage& message, Player& player, const pb::Request& request) {
  switch (message.type()) {
    case pb::PING_MSG: {
      pb::PingResponseMessage reply;
      reply.set_secondssinceepoch(LiveClock::Now());
      reply.set_isfullbanned(player.IsBanned);
      return reply.SerializeAsString();
    }
    case pb::LOGIN_MSG: {
      pb::LoginResponseMessage reply;
      reply.mutable_user()->set_userid(player.Id);
      reply.mutable_user()->set_token(player.Token);
      reply.set_restore(player.State.has_inventory());
      return reply.SerializeAsString();
    }
    case pb::SYNC_INVENTORY_MSG: {
      const auto said = player.LastSaid<pb::SyncInventoryMessage>(message.type());
      // Stores the new inventory and keeps the one it replaces, which IsCopy needs in a later full
      // sync.
      player.Before = std::exchange(*player.State.mutable_inventory(), said.inventory());
      NoteDeletion(player);
      // The step that puts all other devices out of step; the device noted below then counts as
      // the one with the newest state.
      ++player.SyncId;
      player.Device = request.deviceid();
      return "";
    }
    case pb::SET_PROFILE_INFO_MSG: {
      const auto said = player.LastSaid<pb::SetProfileInfoMessage>(message.type());
      player.State.set_avatarid(said.avatarid());
      player.State.set_frameid(said.frameid());
      player.State.set_badgeid(said.badgeid());
      return "";
    }
    case pb::SYNC_FULL_MSG: {
      const auto said = player.LastSaid<pb::SyncFullMessage>(message.type());
      // Must be asked before mutable_inventory below, which creates the inventory. The first
      // device to send one counts as its owner.
      if (!player.State.has_inventory()) player.Device = request.deviceid();
      // The device that made the last change has the newest inventory. It may be one state behind, because an answer
      // got lost. One that is further behind has an older copy of its files, such as a backup, and only a level that it
      // has won meanwhile counts. And if its disk was full, it may have forgotten a level, and gets that back.
      auto& known = *player.State.mutable_inventory();
      // 0 means in step, 1 fits a lost answer, and 2 or more makes the device's files an old copy.
      const int missed = player.SyncId - request.syncid();
      // Who remembers a purchase may have spent its coins again, and has no older copy.
      const bool isHis = player.Device == request.deviceid(),
                 isMarked = HasPurchaseSign(said.inventory().lastlifeusedtime(), known.lastlifeusedtime()),
                 isOldCopy = missed > 1 || (missed == 1 && !isMarked && IsCopy(said.inventory(), player)),
                 isNewest = isHis && !isOldCopy && said.inventory().level() >= known.level();
      // With level 40 here, an old copy of the same device at 42 changes just the level to 42, and
      // one at 38 changes nothing. Another device never alters the inventory; it just receives it.
      if (isNewest)
        known = said.inventory();
      else if (isHis)
        known.set_level(std::max(known.level(), said.inventory().level()));
      NoteDeletion(player);
      // Written out before the clean-up below, so this one answer still has the purchase sign and
      // the granted extras.
      const std::string reply = player.State.SerializeAsString();
      // The sign is for this answer only: another phone that has bought the same would take it for its own.
      if (isNewest && isMarked) known.set_lastlifeusedtime(known.lastlifeusedtime() - 1);
      player.State.clear_deltainventory();  // granted once
      return reply;
    }
    default:
      return "";
  }
}
