// Throws random input at all code that reads what comes from outside. `./check --long` gives each target a minute. The
// fuzzer learns which bytes lead the code to new places. When it finds a fault, mend it, and put the input as text into
// tests/backend/HostileInputTest.cpp.
//   build/check/fuzz                             names the targets
//   TARGET=levels build/check/fuzz found-7f3a    reads that input again
#include <eventMetaData.pb.h>
#include <stdlib.h>

#include <iostream>

#include "abtest/AbTestTypes.h"
#include "abtest/SegmentVariantRelatedDataResolver.h"
#include "assets/content/AssetCatalogService.h"
#include "assets/content/ContentCatalogue.h"
#include "collection/season/CollectionAlbum.h"
#include "database/dao/AbTestDaos.h"
#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Base64.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/PackedPicture.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "events/EventsDataService.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "events/SetupEvents.h"
#include "foundation/data/LocationData.h"
#include "foundation/data/ServerJson.h"
#include "foundation/helpers/JsonUtils.h"
#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "levels/dynamic/LevelBundle.h"
#include "modes/merge/board/MergeBoard.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "player/GameLogicCallbackService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/RewardUtils.h"
#include "social/chat/socket/GameSocketService.h"
#include "social/chat/socket/SocketIo.h"
#include "superball/SuperBallData.h"
#include "tests/backend/BackendWorld.h"
#include "tests/events/EventStories.h"
#include "tests/levels/dynamic/Bundles.h"
#include "ui/interactables/GlyphTextHyperlinkUtils.h"

namespace game {
namespace {
namespace protobuf = google::protobuf;
using Bytes = std::string;
using Seeds = std::vector<Bytes>;  // sound inputs, which the fuzzer then changes

// The game's clock is set to this moment, so an input does the same on whatever day it is read
// again.
constexpr int64_t Now = 1'800'000'000;

// Delivers data as if the server had sent a list with one running event of the story's type. It
// began a minute ago and lasts another day, so the game takes it as current. The version rises
// with each call, so new data never comes with the version of older data under the same id.
void Arrive(const EventStory& story, const std::string& data) {
  static int version = 0;
  EventsDataService::Catalogue catalogue;
  auto& event = *catalogue.Add();
  // Fill writes the same 41 into fields named eventId, so that sample answers speak of this event.
  event.set_id(41);
  event.set_type(story.Type);
  event.set_data(data);
  event.set_startdate(Now - 60);
  event.set_enddate(Now + 86400);
  event.set_version(++version);
  EventsDataService::Instance().OnEventDataListReceived(catalogue);
  if (auto* service = GameEventCallbackService::Instance().FindEvent(story.Type))
    service->TryChangeCurrentEventIndicatorStateToShown();
}

// A game whose player takes part in all events. It begins anew after each 500 inputs, because what one of them leaves
// behind may change what later ones do.
BackendWorld& Game() {
  static auto& world = *new std::optional<BackendWorld>;  // never destroyed, as it is needed until the very end
  static int inputs = 0;
  // True for each call but the first of every 500. It counts calls and not inputs, so a reader
  // that asks for the game twice, as ReadSound does, uses up two.
  if (inputs++ % 500) return *world;
  world.reset();
  world.emplace(57, std::vector<std::filesystem::path>{CONTENT_MADE, CONTENT_SOURCES});
  // Broken input makes the game report errors, which is expected here and must not end the run.
  world->IgnoreErrors();
  // The order matters. The clock comes first, since events are current only at that time, and
  // SetupEvents comes before the arrivals, since Arrive looks for the service of each event.
  Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(Now));
  world->Scopes->CreateScope(ServiceScopeType::MainSceneScope);
  InitializeService<AssetCatalogService>();
  SetupEvents();
  InventoryService::Instance().SetCurrentLevel(97);
  for (const EventStory& story : EventStory::All()) Arrive(story, story.Data);
  return *world;
}

// The first byte of an input chooses an entry of the list, for which the rest is meant.
template <class List>
const auto& Chosen(const List& list, const Bytes& bytes) {
  // The cast keeps bytes above 127 from becoming negative. With a list of 10, for instance, the
  // byte 200 chooses entry 0 and 203 chooses entry 3. A list of more than 256 entries would have
  // some that can't be reached.
  return list[uint8_t(bytes.at(0)) % list.size()];
}
// Makes one seed for each entry, the counterpart of Chosen. The count of seeds so far is the index
// of the entry, so the fourth seed begins with the byte 3 and is read with entry 3 again.
template <class List>
Seeds ForEach(const List& list, const std::function<std::string(const typename List::value_type&)>& text) {
  Seeds seeds;
  for (const auto& each : list) seeds.push_back(char(seeds.size()) + text(each));
  return seeds;
}
// Small files in small numbers keep the fuzzer quick, as it changes and reads them over and over.
// The walk has no fixed order, so when more than 100 files fit, which of them are taken can differ
// between machines.
Seeds FilesBelow(const std::filesystem::path& folder, std::string_view ending, uintmax_t mostBytes = 4096) {
  constexpr size_t most = 100;
  Seeds seeds;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (seeds.size() < most && file.path().extension() == ending && file.file_size() <= mostBytes)
      seeds.push_back(ReadFile(file).value());
  return seeds;
}

// Reads the data of an event, and then does all that its dialogs let the player do.
void ReadEvent(const Bytes& bytes) {
  auto& world = Game();
  const EventStory& story = Chosen(EventStory::All(), bytes);
  Arrive(story, bytes.substr(1));
  // Without a seed of its own the generator always begins alike, so the same input leads to the
  // same taps.
  std::minstd_rand chance;
  story.Tap(chance);
  // Forgets requests that nobody will answer, so they don't pile up from one input to the next.
  world.Server().Waiting.clear();
  world.Frame();
}

// Gives these bytes as the answer to each message that the game sends when the player comes home.
void ReadAnswer(const Bytes& bytes) {
  auto& world = Game();
  auto& server = world.Server();
  // These three calls make the game send its messages; the loop below then answers them.
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize);
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnFullSync);
  GameBackendService::Instance().Ping();
  // An answer may lead to another request, so the number of rounds is limited. Otherwise an input
  // could keep the game busy forever.
  for (int answers = 0; answers < 10 && !server.Waiting.empty(); ++answers) {
    // The reply that fits the request keeps its frame, and only the data of its messages is
    // replaced. The bytes so reach the code that reads each message instead of failing at the
    // envelope.
    pb::Response response = FakeServer::ReplyTo(server.Waiting.front().Request);
    for (auto& message : *response.mutable_messages()) message.set_data(bytes);
    server.Answer(response);
    world.Frame();
  }
  server.Waiting.clear();
}
// Sets the fields of a message by reflection, so that a seed shows the fuzzer where they lie.
// Repeated fields get one element, if they hold messages or 32-bit integers. Kinds that aren't
// listed here, such as enums and fractions, keep their defaults.
void Fill(protobuf::Message& message, int depth) {
  const auto& fields = *message.GetDescriptor();
  const auto* access = message.GetReflection();
  for (int i = 0; i < fields.field_count(); ++i) {
    const auto* field = fields.field(i);
    using Type = protobuf::FieldDescriptor;
    if (field->cpp_type() == Type::CPPTYPE_MESSAGE) {
      // Messages can contain their own kind, so without the depth this would never end.
      if (depth > 0)
        Fill(field->is_repeated() ? *access->AddMessage(&message, field) : *access->MutableMessage(&message, field),
             depth - 1);
    } else if (field->is_repeated()) {
      if (field->cpp_type() == Type::CPPTYPE_INT32) access->AddInt32(&message, field, 1);
    } else if (field->cpp_type() == Type::CPPTYPE_INT32) {
      access->SetInt32(&message, field, field->name() == "eventId" ? 41 : 1);
    } else if (field->cpp_type() == Type::CPPTYPE_INT64) {
      // Many long numbers are times, and the present is a value with which an event or a reward
      // can be under way.
      access->SetInt64(&message, field, field->name() == "eventId" ? 41 : Now);
    } else if (field->cpp_type() == Type::CPPTYPE_BOOL) {
      access->SetBool(&message, field, true);
    } else if (field->cpp_type() == Type::CPPTYPE_STRING) {
      // The text "1" can also be read as a number, where the game keeps one in a string.
      access->SetString(&message, field, "1");
    }
  }
}
// Builds a filled answer for the messages that the game sends by itself and for the commands of
// the event stories. The kind is looked up by name, so "Ping" leads to "PingResponseMessage".
Seeds Answers() {
  std::vector<std::string> names{"Ping", "SyncFull", "GetLastShownEvents", "GetAbAndSegmentRelatedData"};
  for (const EventStory& story : EventStory::All())
    for (const auto& command : story.Server) names.emplace_back(command.Name);
  Seeds seeds;
  for (const std::string& name : names) {
    const auto* kind = protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName("card.protobuf.messages." +
                                                                                         name + "ResponseMessage");
    // A command without a generated message of that name gives no seed.
    if (!kind) continue;
    // The factory owns the prototype, but New hands over a fresh message that the caller must
    // delete.
    const std::unique_ptr<protobuf::Message> message(
        protobuf::MessageFactory::generated_factory()->GetPrototype(kind)->New());
    Fill(*message, 3);
    seeds.push_back(message->SerializeAsString());
  }
  return seeds;
}

// Stores the bytes as the data of a test of the chosen type and starts it. Reset then takes back
// what the test has changed, so the next input finds the game as before. Either step can be
// missing for a type.
void ReadTest(const Bytes& bytes) {
  Game();
  const AbTestType& type = Chosen(AbTestTypes(), bytes);
  const AbTestEntity test{.Id = 1, .AbType = std::string(type.StoredName), .AbData = bytes.substr(1)};
  if (type.Subject.Initialize) Guarded("a test", [&] { type.Subject.Initialize(test, true); });
  if (type.Subject.Reset) type.Subject.Reset(test);
}
// One text serves all types. Only the first byte differs, and with it the type that reads the
// text.
Seeds TestSeeds() {
  return ForEach(AbTestTypes(), [](const auto&) {
    return R"({"data": [{"is_available": true, "costs": [100], "items": [1]}], "fail_scope": {"time_fail": 1}})";
  });
}

// Gives the same bytes to each reader of JSON, whatever they were meant for. An exception leaves
// the function, so a reader further down only sees input that those above it have let pass without
// throwing. A new reader that throws often therefore belongs at the end.
void ReadJson(const Bytes& bytes) {
  Game();
  const ServerJson json = ServerJson::Parse(bytes);
  static_cast<void>(json.ToJson());
  static_cast<void>(RewardUtils::AggregateRewardDataList(RewardUtils::DeserializeRewardsData(json)));
  static_cast<void>(JsonUtils::ParseJson(bytes));
  static_cast<void>(JsonUtils::ParseJsonNumbers(bytes));
  static_cast<void>(LocationData::ParseLocationData(bytes));
  static_cast<void>(SegmentVariantRelatedDataResolver::Resolve(bytes, {}, {}));
  static_cast<void>(AbTestConditionHolder::FromJson(bytes));
  static_cast<void>(SuperBallData::Parse(bytes));
  static_cast<void>(MergeBoard::ReadCells(bytes));
  static_cast<void>(CollectionAlbum::ReadCards(bytes));
  static_cast<void>(GameplayCacheService::Instance().Deserialize(bytes));
}
Seeds JsonSeeds() {
  Seeds seeds{R"([{"reward_type": 2, "amount": 5}])", R"({"segments": [[1]], "variants": [], "variant_data": []})"};
  for (const EventStory& story : EventStory::All()) seeds.push_back(story.Data);
  return seeds;
}

// An odd first byte marks the rest as zipped, an even one as plain. The two ids asked for are
// those in the bundles that Levels makes; with others, the seeds wouldn't match the request.
void ReadLevels(const Bytes& bytes) {
  const bool isZip = bytes.at(0) % 2;
  LevelBundleContent::Read({.Url = "", .RequestId = "", .Levels = {{.Id = 46}, {.Id = 47}}}, bytes.substr(1), isZip);
}
Seeds Levels() {
  const std::string bundle = MakeBundle({MakeDynamicLevel(46), MakeDynamicLevel(47)});
  // A single character is added and not a literal, because a literal "\0" would end before its
  // first character and the mark would be lost.
  return {'\0' + bundle, '\1' + Zipped(bundle, std::filesystem::temp_directory_path())};
}

void ReadTexts(const Bytes& bytes) {
  auto& root = SceneObject::Create("Text", &Game().Root());
  auto& text = root.Add<TextRenderer>();
  // The text is laid out by the two calls below, which is where broken UTF-8 and odd tags would do
  // harm.
  text.SetText(bytes);
  static_cast<void>(text.PreferredSize());
  GlyphTextUtils::FitTextToWidth(text, bytes);
  static_cast<void>(GlyphTextHyperlinkUtils::ParseCustomLinks(bytes));
  static_cast<void>(EmojiUtils::ParseEmojis(bytes));
  // Removes the object within the call, since this reader lets no frame pass, and objects would
  // gather up.
  root.DestroyNow();
}
Seeds TextSeeds() {
  constexpr size_t most = 500;
  Seeds seeds = FilesBelow(std::filesystem::path(CONTENT_SOURCES) / "Texts", ".csv", 100'000);
  // The tables may be large, but only their first 500 bytes are kept. The cut can fall inside a
  // character, which makes one more kind of broken text.
  for (Bytes& seed : seeds) seed.resize(std::min(seed.size(), most));
  return seeds;
}

// Each line is a packet of the chat's server. One that begins with "!" is binary.
void ReadChat(const Bytes& bytes) {
  Game();
  SocketIo packets({"/", "/team"}, "{}");
  // The subscription is kept in a variable while the loop runs. The packet doesn't tell which kind
  // of notification it is, so its data is tried as each type from 0 to 29.
  const auto heard = packets.OnMessage.Subscribe([](const std::string&, const std::string& data) {
    for (int type = 0; type < 30; ++type) GameSocketService::Instance().ResolveServerNotification(type, data);
  });
  for (std::string_view rest = bytes; !rest.empty();) {
    // The last line has no line break; find then gives npos, and substr takes all that is left.
    const std::string_view line = rest.substr(0, rest.find('\n'));
    const bool isBinary = line.starts_with('!');
    // True counts as 1, so the "!" is skipped for binary packets and nothing for others.
    packets.Hear(line.substr(isBinary), isBinary);
    // The 1 is for the line break. After "ab\ncd" the first step removes 3 bytes; the second would
    // remove 3 of 2, which is not allowed, so the smaller number counts.
    rest.remove_prefix(std::min(rest.size(), line.size() + 1));
  }
}

// Writes a content file, and returns its path as the game asks for it.
std::string Stored(const Bytes& bytes, const std::string& name) {
  // The same name is overwritten by each input, so the folder doesn't grow. The ending is cut off:
  // "Animations/A.json" becomes "Animations/A".
  WriteFile(Game().Folder() / "content" / name, bytes);
  return std::filesystem::path(name).replace_extension();
}

constexpr std::array RescueLayouts{"RescueS/Layout.json", "RescueArcWall/Layout.json", "RescueWallBridge/Layout.json",
                                   "RescueAtlas/Layout.json"};
// Replaces some numbers of a sound layout of rescue levels, and fills it with a pile. Random bytes alone would hardly
// ever be a layout, so of each three bytes two choose the number, and one its new value.
void ReadRescue(const Bytes& bytes) {
  // Values at which calculations tend to break: zero, negative, tiny and huge ones, and both ends
  // of the 32-bit integers.
  constexpr std::string_view values[] = {"0", "-1", "1e-9", "99", "1e5", "2147483647", "-2147483648", "1e38"};
  Bytes layout = ReadFile(std::filesystem::path(CONTENT_SOURCES) / Chosen(RescueLayouts, bytes)).value();
  // The first byte has chosen the layout, so the numbers begin at 1. The limit of 10 allows the
  // steps 1, 4 and 7, so at most three numbers change and the layout stays mostly sound.
  for (size_t i = 1; i + 2 < std::min<size_t>(bytes.size(), 10); i += 3) {
    // The two bytes form a number up to 65535, high byte first: 1 and 2 give 258. The remainder
    // keeps it within the text.
    const size_t place = size_t(uint8_t(bytes[i]) << 8 | uint8_t(bytes[i + 1])) % layout.size();
    // Goes on to the next space or bracket before it looks for a number, so it doesn't start in
    // the middle of one. If nothing follows, both searches give npos and the step is skipped.
    const size_t from = layout.find_first_of("-0123456789", layout.find_first_of(" [", place));
    if (from == layout.npos) continue;
    const size_t length = layout.find_first_not_of("-.0123456789", from) - from;
    layout.replace(from, length, values[uint8_t(bytes[i + 2]) % std::size(values)]);
  }
  // Whichever layout was chosen is stored at the path of the first, because the line below asks
  // for the type S.
  Stored(layout, RescueLayouts[0]);
  const auto read = RescueLevelLayoutData::Read(RescueLevelLayoutType::S);
  if (!read) return;
  FillRequest request = RescueLevelLayoutBuilder::RequestFor(*read);
  // The pile is the same for each input, 30 unit squares and 30 round rocks, so only the layout
  // can make a difference.
  request.ItemPolygons.assign(30, {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}});
  request.RockRadii.assign(30, 0.4f);
  FillSolver::Solve(request);
}

void ReadAnimation(const Bytes& bytes) {
  const auto controller = AnimatorController::Read(Stored(bytes, "Animations/A.json"));
  if (!controller) return;
  auto& root = SceneObject::Create("Animated", &Game().Root());
  SceneObject::Create("Model", &root).Add<SpriteRenderer>();
  auto& animator = root.Add<Animator>();
  animator.SetController(controller);
  // Plays every state, for a fault may lie in one that the controller would not enter by itself.
  // Each is advanced by no time, by a short step and by a long one.
  for (const auto& [name, state] : controller->States) {
    animator.Play(name);
    for (const float seconds : {0.f, 0.1f, 3.f}) animator.Advance(seconds);
  }
  root.DestroyNow();
}

// The bytes are tried as an ordinary picture file and as a packed one. Neither kind is marked, so
// the seeds hold both and each reader must cope with what belongs to the other.
void ReadPicture(const Bytes& bytes) {
  Game();
  static_cast<void>(DecodePicture(bytes));
  PackedPicture({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}
Seeds PictureSeeds() {
  constexpr auto point =
      "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";
  Seeds seeds = FilesBelow(CONTENT_MADE, ".page", 20'000);
  seeds.push_back(FromBase64(point).value());
  return seeds;
}

void ReadSound(const Bytes& bytes) {
  // Read gives nothing for a file it refuses, so only a clip that was accepted is prepared.
  if (const auto clip = AudioClip::Read(Stored(bytes, "A.ogg"))) clip->Prepare();
  Game().Frame();
}

// Ties a name for the command line to a reader and to the function that makes its first inputs.
// Begin is called only when seeds are wanted, so a plain run doesn't pay for them.
struct Target {
  const char* Name;
  void (*Read)(const Bytes&);
  Seeds (*Begin)();
};
// An entry here is enough for a new target to be listed and chosen. Templates are asked for
// without their folder, so substr(11) cuts "Protoforms/" from the stored path and leaves "A".
const Target Targets[] = {
    {"events", &ReadEvent, [] { return ForEach(EventStory::All(), [](const auto& story) { return story.Data; }); }},
    {"answers", &ReadAnswer, &Answers},
    {"tests", &ReadTest, &TestSeeds},
    {"json", &ReadJson, &JsonSeeds},
    {"levels", &ReadLevels, &Levels},
    {"rescue", &ReadRescue, [] { return ForEach(RescueLayouts, [](const auto&) { return "\1\2\3\4\5\6"; }); }},
    {"texts", &ReadTexts, &TextSeeds},
    {"chat", &ReadChat,
     [] { return Seeds{"0{\"pingInterval\": 5}\n40/team,{\"sid\": \"a\"}\n451-[\"b\"]\n!\x08\x01"}; }},
    {"catalogues", [](const Bytes& bytes) { static_cast<void>(ContentCatalogue::Parse(bytes, "https://example.org")); },
     [] { return FilesBelow(std::filesystem::path(CONTENT_MADE), ".json", 20'000); }},
    {"templates",
     [](const Bytes& bytes) { static_cast<void>(Template::Read(Stored(bytes, "Protoforms/A.json").substr(11))); },
     [] { return FilesBelow(std::filesystem::path(CONTENT_SOURCES) / "Protoforms", ".json"); }},
    {"animations", &ReadAnimation,
     [] { return FilesBelow(std::filesystem::path(CONTENT_SOURCES) / "Animations", ".json"); }},
    {"pictures", &ReadPicture, &PictureSeeds},
    {"meshes", [](const Bytes& bytes) { static_cast<void>(Mesh::Load(bytes)); },
     [] { return FilesBelow(CONTENT_MADE, ".mesh", 20'000); }},
    {"sounds", &ReadSound, [] { return FilesBelow(CONTENT_MADE, ".ogg", 20'000); }}};

// Set once before the first input, and the same for the whole run.
const Target* Mine = nullptr;
}  // namespace
}  // namespace game

// The fuzzer calls this once before the first input. It chooses the target named by TARGET, or
// prints the names if there is none. If SEEDS names a folder, the first inputs of the target are
// written there, and the run goes on.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
  using namespace game;
  const char *const name = getenv("TARGET"), *const folder = getenv("SEEDS");
  for (const Target& target : Targets)
    if (!name)
      std::cout << target.Name << '\n';
    else if (name == std::string(target.Name))
      Mine = &target;
  // Ends the program without a target, so that reading an input can rely on Mine. Listing the
  // names is a success with code 0, while an unknown name gives 1.
  if (!Mine) exit(name != nullptr);
  if (!folder) return 0;
  int number = 0;
  // The files are called 0, 1, 2 and so on, so another run with the same folder overwrites them.
  for (const Bytes& seed : Mine->Begin()) WriteFile(std::filesystem::path(folder) / fmt::to_string(number++), seed);
  return 0;
}
// Hands one input to the chosen reader. Empty input is left out, as several readers need a first
// byte to choose by. An exception counts as a refusal, so what the fuzzer reports are crashes,
// hangs and the findings of its checkers. The result 0 lets it keep the input for further changes.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  try {
    game::Mine->Read({reinterpret_cast<const char*>(data), size});
  } catch (...) {  // a reader may throw to refuse its input, and the game would catch the rest
  }
  return 0;
}
