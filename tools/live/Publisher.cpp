// The publisher's services: accounts, players, settings, tracked events.
#include "tools/live/Publisher.h"

#include <fmt/chrono.h>

#include <cstdio>
#include <ctime>
#include <nlohmann/json.hpp>

#include "foundation/helpers/Gzip.h"
#include "tools/live/LiveClock.h"
#include "tools/live/LivePage.h"
#include "tools/live/LiveWorld.h"

namespace {
using Json = nlohmann::ordered_json;

// The JSON object that the request holds, or an empty one if it cannot be read.
Json BodyOf(const LiveRequest& request) {
  constexpr size_t most = 8 << 20;
  const bool isPacked = request.Headers.contains("content-encoding");
  const std::string text = isPacked ? game::Gzip::Decompress(request.Body, most).value_or("") : request.Body;
  // Text that could not be unpacked is empty by now and fails to parse. With `false` the parser
  // reports this by a discarded value and not by an exception, and as that is no object, the
  // caller gets an empty one.
  const Json body = Json::parse(text, nullptr, false);
  return body.is_object() ? body : Json::object();
}
AnswerFiles::Page Say(const Json& json) {
  return {.Body = json.dump(), .Headers = {{"Content-Type", "application/json"}}};
}

// Serves both the creation of an account and the refresh of a token, so a refresh brings the same
// ids again, with an expiry nine hours (32400 seconds) from now.
AnswerFiles::Page GiveAccount(const LiveRequest&, LiveWorld&) {
  constexpr int hours = 9 * 3600;
  return Say({{"status_code", 200},
              {"data",
               {{"install_credentials", {{"id", 1}, {"secret", "a secret of the desk"}, {"app_id", 5003412}}},
                {"game_account", {{"app_id", 5003412}, {"player_id", "700000"}}},
                {"hxis_token", {{"token", "JWT.desk"}, {"expires_at", std::to_string(LiveClock::Now() + hours)}}}}}});
}
// The publisher has ids of his own for players: 9001001 for player 1001.
AnswerFiles::Page MapPlayer(const LiveRequest& request, LiveWorld&) {
  // `body` is not const, because `body["uids"]` then adds a null when the key is missing, and a
  // loop over null does nothing. The answer is an empty object in that case.
  Json body = BodyOf(request), answer = Json::object();
  for (const Json& uid : body["uids"]) {
    const std::string text = uid;
    // Reads the number after the colon. Without a colon `find` gives `npos`, which wraps to 0 when
    // 1 is added, so the whole text is read.
    const long number = std::strtol(text.substr(text.find(':') + 1).c_str(), nullptr, 10);
    answer[text] = {{"18", std::to_string(9'000'000 + number)}};
  }
  return Say(answer);
}
AnswerFiles::Page GiveSettings(const LiveRequest&, LiveWorld&) {
  return Say({{"data", Json::array({{{"experiment", "all_games_publishing_sdk_config"},
                                     {"variant", "desk"},
                                     {"variables", {{"trackMaxFlushingIntervalSecs", 2}}}}})}});
}
AnswerFiles::Page Track(const LiveRequest& request, LiveWorld& world) {
  Json body = BodyOf(request);
  auto& heard = world.Records.Of<TrackedEvents>();
  for (const Json& batch : body["batches"]) {
    // The id is entered before the records are read. A batch whose id is there already is skipped
    // whole, even if both came in the same request.
    if (!heard.Batches.insert(batch["batchUuid"]).second) {
      ++heard.Repeats;
      continue;
    }
    // A copy, because fields are erased from it below.
    for (Json record : batch["records"]) {
      // A record's own player goes before the one named for the whole request.
      const int64_t player = record.contains("playerId") ? record["playerId"] : body["playerId"];
      TrackedEvents::Event event{record["hxtrackEvent"], {}, record["clientDeviceTs"], player};
      // Has to come after `event` is made, which takes its values from these fields. What is left
      // becomes `Data`, in the order in which it was sent, since `ordered_json` keeps that.
      for (const char* known : {"clientDeviceTs", "hxtrackEvent", "appLoadId", "playerId"}) record.erase(known);
      event.Data = record.dump();
      heard.All.push_back(event);
    }
  }
  return {};
}

using game::Listed;
const Listed<LivePage> NewAccount{{"/publisher/hxis/v2/app/*/account/create/v2", GiveAccount}};
const Listed<LivePage> NewToken{{"/publisher/hxis/v2/app/*/token/refresh/v2", GiveAccount}};
const Listed<LivePage> Players{{"/publisher/hxids/map", MapPlayer}};
const Listed<LivePage> KitSettings{{"/publisher/optimize/v3/assignments", GiveSettings}};
const Listed<LivePage> TrackService{{"/publisher/track/events", Track}};
const Listed<LivePage> LogService{
    {"/publisher/log/v1/app/*/levels", [](const LiveRequest&, LiveWorld&) { return Say(Json::object()); }}};
}  // namespace

void TrackedEvents::Print() const {
  std::puts("Publisher:");
  // Times are in milliseconds and `gmtime` takes seconds: 3661500 becomes 3661 and is printed as
  // 01:01:01, in UTC.
  for (const Event& event : All)
    std::printf("%s  player %lld  %s  %s\n", fmt::format("{:%T}", fmt::gmtime(std::time_t(event.Time / 1000))).c_str(),
                (long long)event.Player, event.Name.c_str(), event.Data.c_str());
  if (Repeats) std::printf("%d batches came once more, and were known already.\n", Repeats);
}
