// Live events on a bad line, with a buggy server, and with a phone that ends the game whenever it likes. Whatever
// happens, each prize is paid once. `./check --long` tries many more players.
#include <eventMetaData.pb.h>
#include <google/protobuf/util/json_util.h>
#include <pingResponseMessage.pb.h>
#include <stdlib.h>
#include <syncFullMessage.pb.h>
#include <syncFullResponseMessage.pb.h>
#include <syncInventoryMessage.pb.h>

#include "assets/content/AssetCatalogService.h"
#include "backend/HomeCommands.h"
#include "database/DatabaseHelperService.h"
#include "engine/desk/DeskDevice.h"
#include "events/EventsDataService.h"
#include "events/GameEventCallbackService.h"
#include "events/SetupEvents.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "gameplay/items/EventItem.h"
#include "player/ClaimService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/backend/BackendWorld.h"
#include "tests/events/EventStories.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LongRuns.h"
#include "tests/support/PowerCut.h"

namespace game {
namespace {
namespace protobuf = google::protobuf;

std::unique_ptr<protobuf::Message> Make(const std::string& name) {
  const auto* kind =
      protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName("card.protobuf.messages." + name);
  return std::unique_ptr<protobuf::Message>(protobuf::MessageFactory::generated_factory()->GetPrototype(kind)->New());
}
Json Read(const std::string& name, const std::string& bytes) {
  const auto message = Make(name);
  message->ParseFromString(bytes);
  protobuf::util::JsonPrintOptions whole;
  whole.always_print_primitive_fields = true;
  std::string text;
  protobuf::util::MessageToJsonString(*message, &text, whole);
  return Json::parse(text);
}
// Leaves out fields that the message does not have. A damaged field ends it: only those before it are written.
std::string Write(const std::string& name, const Json& fields) {
  const auto message = Make(name);
  protobuf::util::JsonParseOptions lenient;
  lenient.ignore_unknown_fields = true;
  static_cast<void>(protobuf::util::JsonStringToMessage(fields.dump(), message.get(), lenient));
  return message->SerializeAsString();
}

class AnUnluckyPlayer : public testing::TestWithParam<std::tuple<size_t, int>> {
 protected:
  static constexpr int Id = 41;
  static constexpr int64_t Start = 1'800'000'000, Length = 8 * 3600;

  AnUnluckyPlayer() {
    Random.seed(SeedOf(1 + std::get<1>(GetParam())));
    World.IgnoreErrors();
    Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(Start));
    Begin();
    InventoryService::Instance().SetCurrentLevel(97);
    Coins = InventoryService::Instance().Coins();
    Arrive();
  }
  void Begin();
  void Arrive();
  void GoHome();
  void Play(int levels);
  void Win();
  void Kill(bool mayLoseWrites = true, const std::filesystem::path& left = {});
  void Answer(bool isSound);
  void LoseAnswer();
  void UseOtherPhone();
  void SomethingHappens();
  void LookAtPrizes();
  std::string Response(const pb::Request& request, bool isSound);
  bool TakeInventory(const pb::Request& request, pb::Response& response);
  void Spoil(Json& answer);

  int Number(int below) { return int(Random() % unsigned(below)); }
  int64_t Time() const { return TimeUtils::ToUnixTimeInSeconds(Clock::Instance().UtcNow()); }
  void Pass(int64_t seconds) {
    Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::seconds(seconds));
    World.Frame();
    World.Frame();
  }
  std::filesystem::path Log(const std::filesystem::path& data) const {
    return data / (DatabaseHelperService::GetUserDatabaseName(57) + "-wal");
  }

  const EventStory& Event = EventStory::All()[std::get<0>(GetParam())];
  // Some servers only lose answers, others also say what is not true.
  bool IsServerSound = std::get<1>(GetParam()) % 3 != 2;
  bool IsForgotten = false;  // the server knows nothing of him in this event any more
  BackendWorld World{57, {CONTENT_MADE, CONTENT_SOURCES}};
  std::set<int> Prizes;  // that the player has seen as his
  std::minstd_rand Random;
  int Coins = 0;      // that the player had at the start
  int Level = 0;      // that he had at the last look
  int64_t Ahead = 0;  // how far his clock is ahead, in seconds

 private:
  Json _player = Json::object(), _earlier = _player;  // what the server knows of him, and has known
  int _syncId = 0;                                    // of the event
  int _changes = 0;                                   // the sync id of what he owns
  pb::InventoryMetaData _inventory;                   // that the server knows
  bool _isOvertaken = false;                          // another phone has changed it
  uintmax_t _written = 0;                             // of the database's log, at the last look
};

void AnUnluckyPlayer::Begin() {
  World.Scopes->CreateScope(ServiceScopeType::MainSceneScope);
  InitializeService<AssetCatalogService>();
  SetupEvents();
  GoHome();
}
// The catalogue of events comes from the server. When the event is over, it also has the next one.
void AnUnluckyPlayer::Arrive() {
  EventsDataService::Catalogue catalogue;
  for (const int number : {0, 1}) {
    if (number == 1 && Time() < Start + Length) continue;
    auto& event = *catalogue.Add();
    event.set_id(Id + number);
    event.set_type(Event.Type);
    event.set_data(Event.Data);
    event.set_startdate(int(Start - 60 + number * Length));
    event.set_enddate(int(Start + (1 + number) * Length));
  }
  EventsDataService::Instance().OnEventDataListReceived(catalogue);
  auto& service = *GameEventCallbackService::Instance().FindEvent(Event.Type);
  if (service.CurrentEventId() == Id) service.TryChangeCurrentEventIndicatorStateToShown();
}
void AnUnluckyPlayer::GoHome() {
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize);
  CommandList commands;
  for (const HomeCommands& feature : Listed<HomeCommands>::All())
    Guarded("home", [&] { feature.Add(commands); });  // features that need a real home screen fail
  if (!commands.empty()) GameBackendService::Instance().Send(std::move(commands));
}

// Now and then the game is killed during a level. Half of these levels go on after the next start.
void AnUnluckyPlayer::Play(int levels) {
  for (; levels > 0; --levels) {
    UserService::Instance().OnLevelStart();
    GameplayCacheService::Instance().ItemHuntProgress = 7;
    for (const EventItem& item : Listed<EventItem>::All())
      for (int i = 0; i < 4 && item.Collect; ++i) item.Collect();
    if (Number(12) == 0) {
      const std::string save = GameplayCacheService::Instance().Serialize();
      Kill();
      if (Number(2) == 0 || !GameplayCacheService::Instance().Deserialize(save)) return;
      GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnGameStateLoaded);
      UserService::Instance().OnLevelResume();
    }
    if (Number(3) == 0) Answer(true);
    if (Number(8) == 0) return UserService::Instance().OnLevelLost();
    Win();
  }
}
void AnUnluckyPlayer::Win() {
  UserService::Instance().OnLevelWon(3, 0);
  MissionCenterEventService::Instance().AddProgress(MissionType::WinLevels, 1, Time());
  MissionCenterEventService::Instance().AddProgress(MissionType::CollectStars, 3, Time());
}

// With `mayLoseWrites`, the last writes to the database since LookAtPrizes may be lost. The next start may go on with
// what was `left` elsewhere.
void AnUnluckyPlayer::Kill(bool mayLoseWrites, const std::filesystem::path& left) {
  const std::string rivals = Event.Rivals();
  bool isWhole = true;
  World.KillAndStart([&](const std::filesystem::path& data) {
    if (!left.empty()) CopyData(left, data);
    constexpr uintmax_t wholeLog = 1'030'000;  // beyond that, parts of it are in the database already
    const auto log = Log(data);
    const uintmax_t size = std::filesystem::exists(log) ? std::filesystem::file_size(log) : 0;
    if (!mayLoseWrites || size <= _written || size >= wholeLog) return;
    const uintmax_t lost = uintmax_t(Number(int(size - _written + 1)));
    std::filesystem::resize_file(log, size - lost);
    isWhole = lost == 0;
  });
  Begin();
  const std::string now = Event.Rivals();
  if (isWhole && !rivals.empty() && !now.empty()) EXPECT_EQ(now, rivals);
}

void AnUnluckyPlayer::Spoil(Json& value) {
  static const Json others[] = {nullptr, 0, 1, 2, 3, -1, 41, 42, 1000, INT_MAX, INT_MIN, Start, true, false, "", "Bo"};
  if (value.is_structured() && !value.empty() && Number(5)) {
    auto inner = value.begin();
    std::advance(inner, Number(int(value.size())));
    if (Number(6) == 0) return void(value.erase(inner));
    return Spoil(*inner);
  }
  value = value.is_array() ? Json::array() : others[Number(int(std::size(others)))];
}
void AnUnluckyPlayer::UseOtherPhone() {
  _inventory.set_booster1(_inventory.booster1() + 1);
  ++_changes;
  _isOvertaken = true;
}
// Takes over the inventory of this phone, unless another one was faster. False if the phone must fetch the server's
// state first.
bool AnUnluckyPlayer::TakeInventory(const pb::Request& request, pb::Response& response) {
  const auto holds = [&](int type) { return std::ranges::count(request.messages(), type, &pb::GenericMessage::type); };
  const bool isInStep = request.syncid() == _changes, fetchesState = holds(pb::SYNC_FULL_MSG);
  if (!isInStep && !fetchesState && !holds(pb::PING_MSG)) return false;
  for (int i = 0; i < request.messages_size(); ++i) {
    const auto& message = request.messages(i);
    if (message.type() == pb::SYNC_INVENTORY_MSG) {
      _inventory = ParseMessage<pb::SyncInventoryMessage>(message.data())->inventory();
      ++_changes;
    }
    if (message.type() == pb::PING_MSG) {
      pb::PingResponseMessage reply;
      reply.set_secondssinceepoch(Time() - Ahead);
      response.mutable_messages(i)->set_data(reply.SerializeAsString());
    }
    if (message.type() != pb::SYNC_FULL_MSG) continue;
    if (!std::exchange(_isOvertaken, false))
      _inventory = ParseMessage<pb::SyncFullMessage>(message.data())->inventory();
    pb::SyncFullResponseMessage reply;
    *reply.mutable_inventory() = _inventory;
    response.mutable_messages(i)->set_data(reply.SerializeAsString());
  }
  response.set_syncid(isInStep || fetchesState ? _changes : request.syncid());
  return true;
}
std::string AnUnluckyPlayer::Response(const pb::Request& request, bool isSound) {
  pb::Response response = FakeServer::ReplyTo(request);
  if (!TakeInventory(request, response)) {
    response.clear_messages();
    response.set_resultcode(pb::RESULT_OUT_OF_SYNC);
    return response.SerializeAsString();
  }
  for (int i = 0; i < request.messages_size(); ++i) {
    const auto& message = request.messages(i);
    const auto command = std::ranges::find(Event.Server, int(message.type()), &EventStory::Command::Type);
    if (command == Event.Server.end()) continue;
    const std::string name = command->Name;
    if (IsForgotten) _player = Json::object();
    const int status = command->Answer(_player, Read(name + "Message", message.data()));
    if (Number(4) == 0) _earlier = _player;
    const bool isHonest = isSound || IsServerSound;
    const Json& record = isHonest || Number(2) ? _player : _earlier;  // or it has forgotten what came since
    Json reply = record;
    // The field for the record has another name in each event.
    for (const char* field :
         {"infoMeta", "info", "metaData", "ririDudaInfo", "ririDudaInfoMeta", "outOfSyncInfoMeta", "stateMetaData"})
      if (!record.empty()) (reply[field] = record)["eventId"] = Id;
    reply["eventId"] = Id;
    reply["status"] = isHonest || Number(2) ? status : Number(7);
    reply["syncId"] = ++_syncId;
    if (!isSound && IsServerSound)  // the game can see that this is no answer to its request
      reply = Number(2) ? Json{{"status", 77}} : Json{{"status", status}, {"eventId", 7}};
    reply["commandStatus"] = reply["status"];
    for (int faults = isHonest ? 0 : Number(4); faults > 0; --faults) Spoil(reply);
    response.mutable_messages(i)->set_data(Write(name + "ResponseMessage", reply));
  }
  // A reply may be missing, come twice, or come before another.
  auto& messages = *response.mutable_messages();
  if (!isSound && !messages.empty()) {
    const int any = Number(messages.size()), how = Number(9);
    if (how == 0) messages.DeleteSubrange(any, 1);
    if (how == 1) messages.Add()->CopyFrom(response.messages(any));
    if (how == 2) messages.SwapElements(0, any);
  }
  return response.SerializeAsString();
}
void AnUnluckyPlayer::Answer(bool isSound) {
  auto& server = World.Server();
  if (server.Waiting.empty()) return;
  const bool opensHome = server.Waiting.front().Request.messages().rbegin()->type() == pb::SYNC_FULL_MSG;
  engine::WebResult lost;
  lost.State = Number(2) ? engine::WebState::TimedOut : engine::WebState::Error;
  const int fault = isSound ? 9 : Number(10);
  if (fault == 0) {  // the request does not even reach the server
    server.End(lost);
  } else {
    const std::string body = Response(server.Waiting.front().Request, fault > 5);
    if (fault == 1 || fault == 2)
      server.End(lost);
    else if (fault == 3)
      server.Answer("<html>", std::array{200, 500, 503}[size_t(Number(3))]);
    else
      server.Answer(body);
  }
  World.Frame();
  if (opensHome) GoHome();
}

void AnUnluckyPlayer::LoseAnswer() {
  auto& server = World.Server();
  if (server.Waiting.empty()) return;
  Response(server.Waiting.front().Request, true);
  engine::WebResult lost;
  lost.State = engine::WebState::TimedOut;
  server.End(lost);
  World.Frame();
}

void AnUnluckyPlayer::SomethingHappens() {
  switch (Number(16)) {
    case 0:  // he moves his clock, and is found out
      if (IsServerSound) return;
      Pass(Number(2) ? -Number(3600) : Number(3600));
      return GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnTimeHack);
    case 1:
      return DeskDevice::Instance().SetNetwork(Number(3) == 0 ? Reachability::None : Reachability::LocalNetwork);
    case 2:
      return Pass(Number(1800));
    case 3:
      return GoHome();
    case 4:
      return Arrive();
    case 5:
      return GameBackendService::Instance().RequestFullSync();
    case 6:
    case 7:
    case 8:
      return Play(1 + Number(3));
    case 9:
    case 10:
      Event.Tap(Random);
      return Event.Tap(Random);
    default:
      return Answer(false);
  }
}
void AnUnluckyPlayer::LookAtPrizes() {
  if (Event.CanLookBack || GameEventCallbackService::Instance().FindEvent(Event.Type)->CurrentEventId() == Id)
    Event.AddPrizes(Prizes, IsServerSound);
  const int level = InventoryService::Instance().CurrentLevel();
  EXPECT_GE(level, std::exchange(Level, level));
  const auto log = Log(World.Engine().Options().Data);
  _written = std::filesystem::exists(log) ? std::filesystem::file_size(log) : 0;
}

TEST_P(AnUnluckyPlayer, GetsEachPrizeOnce) {
  const auto paid = [&] { return InventoryService::Instance().Coins() - Coins; };
  const auto sum = [&] {
    int all = 0;
    for (const int prize : Prizes) all += EventStory::Coins(prize);
    return all;
  };
  for (int i = 0; i < 150; ++i) {
    SomethingHappens();
    if (Number(12) == 0) Kill();
    LookAtPrizes();
    ASSERT_LE(paid(), sum()) << "more than he has won, after " << i;
  }
  // The line is back, and the server is sound.
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  for (const int64_t wait : {int64_t(0), std::max<int64_t>(Start + Length - Time(), 0) + 1}) {
    Pass(wait);
    Kill();
    for (int i = 0; i < 20; ++i) {
      if (i % 4 == 0) Arrive();
      for (int answers = 0; !World.Server().Waiting.empty(); ++answers) {
        ASSERT_LT(answers, 100) << "it asks without end";
        Answer(true);
      }
      LookAtPrizes();
      Event.Tap(Random);
      LookAtPrizes();
      if (i % 5 == 4) GoHome();
    }
  }
  if (IsServerSound) EXPECT_EQ(paid(), sum()) << testing::PrintToString(Prizes);
}

// A player with two phones. Stories are lines of words:
//   W T   he wins a level; he taps on all that the event lets him do
//   t     he taps until he is paid
//   - +   there is no network; there is one again, and the game pings
//   a A   one answer comes; all of them come
//   L     the server has done what it was asked for, but its answer gets lost
//   K X   his phone is killed, and goes on; its battery dies first
//   O     he plays on the other one
//   G     he gets a thousand coins that nobody gives a second time
//   D d   the disk is full, and its reserve used up; there is room again
//   C c   his phone's clock is put ahead until the event is over; it is right again
//   E F   the event is over; the server has forgotten it
// In the end he has each prize that the event calls his, once. An event that the server has forgotten makes room for
// the next one.
constexpr const char* Stories[] = {
    "-WWWTO+AWWW",       // what this phone has won alone gives way, with its prizes
    "-WWWTKO+AWWW",      // also after a kill
    "-WWWTO+aaKAWWW",    // or with a kill before he is told how far he is
    "-WWWTO+aaaLKAWWW",  // or when that answer gets lost
    "WWWA-ETKO+AW",      // or after the event's end
    "-WWTWTK+AWWW",      // nobody was faster
    "WWWTLOAWWW",        // the server knows of the prizes, and so does the other phone
    "WWWTLTAWWW",        // the answer to a claim is lost, and he claims again
    "WWWTaOKWTAWWW",     // he claims while the other phone plays
    "WWWAOKaTAWWW",      // or while the server's state is on its way
    "WWWWA-tO+aatAWW",   // also when some prizes give way to that state
    "WWWWA-tO+aaaLtAW",  // or before he is told which ones do
    "WWWA-ETKOF+AW",     // the server has forgotten the event
    "WWWA-GTO+AWWW",     // what he was given gives way to nobody
    "WWWADTAKdAWWW",     // the prize is forgotten, since there was no room for it
    "WWWA-CTcKAWWW",     // a wrong clock ends nothing
    "WWWATAXAWWW",       // the server knows what he has claimed, and so does a phone without power
    "WWWATaWAXTAWWW"     // also if it has heard of more since
};
class AnOwnerOfTwoPhones : public AnUnluckyPlayer {
 protected:
  AnOwnerOfTwoPhones() { IsServerSound = true; }
  void Do(char word) {
    auto& waiting = World.Server().Waiting;
    const auto coins = [] { return InventoryService::Instance().Coins(); };
    switch (word) {
      case 'W':
        UserService::Instance().OnLevelStart();
        Win();
        GoHome();
        break;
      case 'T':
        for (int i = 0; i < 20; ++i) Event.Tap(Random);
        break;
      case 't':
        for (int i = 0, before = coins(); i < 20 && coins() == before; ++i) Event.Tap(Random);
        break;
      case '-':
      case '+':
        DeskDevice::Instance().SetNetwork(word == '-' ? Reachability::None : Reachability::LocalNetwork);
        if (word == '+') GameBackendService::Instance().Ping();
        break;
      case 'a':
        Answer(true);
        break;
      case 'A':
        for (int answers = 0; !waiting.empty(); ++answers) {
          ASSERT_LT(answers, 100) << "it asks without end";
          Answer(true);
          for (int i = 0; i < 12 && waiting.empty(); ++i) World.Frame();  // one question acts on its answer in each
        }
        break;
      case 'L':
        LoseAnswer();
        break;
      case 'K':
      case 'X':
        if (word == 'X') _power->Happens();
        Kill(false, word == 'X' ? std::filesystem::path(_left) : std::filesystem::path());
        _power.emplace(World.Engine().Options().Data, _left);
        Arrive();
        GoHome();
        break;
      case 'G':
        ClaimService::Instance().ClaimReward({InventoryType::Coin, 1000}, [] {}, {.IsGivenOnce = true});
        Coins += 1000;
        break;
      case 'D':
        _disk.emplace();
        break;
      case 'd':
        _disk.reset();
        break;
      case 'C':
      case 'c':
        World.Engine().NotifyPause(true);
        World.Frame();
        Ahead += word == 'C' ? Length : -Length;
        Pass(word == 'C' ? Length : -Length);
        World.Engine().NotifyPause(false);
        GoHome();
        break;
      case 'E':
        Pass(Start + Length - Time() + 1);
        Arrive();
        GoHome();
        break;
      case 'F':
        IsForgotten = true;
        break;
      case 'O':
        UseOtherPhone();
        break;
    }
    World.Frame();
    World.Frame();
  }

 private:
  std::optional<FullDisk> _disk;
  const FreshFolder _left;
  std::optional<PowerCut> _power{std::in_place, World.Engine().Options().Data, _left};
};
TEST_P(AnOwnerOfTwoPhones, HasEachPrizeOnce) {
  for (const char word : std::string("AKATAWTA") + Stories[std::get<1>(GetParam())] + "ATATA") Do(word);
  if (IsForgotten) {
    EXPECT_EQ(GameEventCallbackService::Instance().FindEvent(Event.Type)->CurrentEventId(), Id + 1);
    return;
  }
  const auto owed = [&] {
    Prizes.clear();
    Event.AddPrizes(Prizes, true);
    int coins = Coins - InventoryService::Instance().Coins();
    for (const int prize : Prizes) coins += EventStory::Coins(prize);
    return coins;
  };
  for (int i = 0; i < 20 && owed() > 0; ++i) Do('T');  // some of his taps hit nothing
  EXPECT_EQ(owed(), 0) << testing::PrintToString(Prizes);
  EXPECT_FALSE(Prizes.empty());
}

std::string NameOf(const testing::TestParamInfo<std::tuple<size_t, int>>& info) {
  return fmt::format("{}{}", EventStory::All()[std::get<0>(info.param)].Name, std::get<1>(info.param));
}
// The places in EventStory::All of events that pay as soon as the player taps.
std::vector<size_t> EventsThatPayAtOnce() {
  std::vector<size_t> events;
  for (size_t i = 0; i < EventStory::All().size(); ++i)
    if (EventStory::All()[i].PaysAtOnce) events.push_back(i);
  return events;
}
INSTANTIATE_TEST_SUITE_P(, AnOwnerOfTwoPhones,
                         testing::Combine(testing::ValuesIn(EventsThatPayAtOnce()),
                                          testing::Range(0, int(std::size(Stories)))),
                         NameOf);

int PlayerCount() {
  return InLongRuns(150, 3);
}
INSTANTIATE_TEST_SUITE_P(, AnUnluckyPlayer,
                         testing::Combine(testing::Range<size_t>(0, EventStory::All().size()),
                                          testing::Range(0, PlayerCount())),
                         NameOf);
}  // namespace
}  // namespace game
