/*
 * Gets the variants of the early tests on the first launch, starts those tests and reports that
 * the player has joined them. Initialize either sends a request or, without a connection, draws
 * from the bundled data at once. TryConsumeEarlyAbTestData waits for the request to end or the
 * deadline to pass, then hands the collected tests to AbTestService. Both sources fill _tests, and
 * _request tells whether an answer is still awaited. Joins of a player without an id stay in
 * _waitingJoins until he logs in.
 */
#include "abtest/EarlyAbTestService.h"

#include <AbAndSegment/abTestResult.pb.h>
#include <loginResponseMessage.pb.h>

#include <algorithm>

#include "abtest/AbAndSegmentRelatedDataMediator.h"
#include "abtest/AbTestAnalytics.h"
#include "abtest/AbTestService.h"
#include "backend/BackendService.h"
#include "backend/ServerNews.h"
#include "backend/WebRequestService.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/files/Resources.h"
#include "engine/web/WebClient.h"
#include "foundation/app/Constants.h"
#include "foundation/app/Settings.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
// In seconds. The first limits the web request, the second the wait for it, so the game goes on
// even if the request has not reported its end by then.
constexpr double ApiCallTimeout = 2, HardTimeout = 3;
// Written in lower case because the type of a test is lowered before it is looked up here. A type
// must be in this list to be started.
constexpr std::string_view AvailableTestTypes[] = {"early-ab-ftue", "early-ab-coin-free-ego", "early-ab-rescue-level"};

// Where the game reports who takes part in an early test. Without an address it reports nothing.
struct JoinSettings : Record {
  std::string Address, ApiKey;
  FIELDS(Record, Address, ApiKey)
};

// The key comes separately because the server's answer holds it beside the other fields, while the
// fallback data holds it one level above the variants.
pb::AbTestResult ReadTest(const std::string& key, const ServerJson& assignment) {
  pb::AbTestResult test;
  test.set_testtype(key);
  test.set_abtestid(assignment["ab_id"].Integer());
  test.set_abtestname(assignment["ab_name"].Text());
  test.mutable_variant()->set_variantid(std::to_string(assignment["variant_id"].Integer()));
  test.mutable_variant()->set_variantname(assignment["variant_name"].Text());
  test.mutable_variant()->set_filecontent(assignment["variant_data"].Text());
  return test;
}

// Draws a variant by weight. No value if all weights are 0.
std::optional<ServerJson> DrawVariant(const std::vector<ServerJson>& variants) {
  // With weights 1 and 3 the sum is 4. A draw of 0 picks the first variant, as 0 - 1 is below 0. A
  // draw of 3 leaves 2 after the first and -1 after the second, which is picked. A variant of
  // weight 0 does not lower the rest and so is not picked.
  int sum = 0;
  for (const ServerJson& variant : variants) sum += variant["weight"].Integer();
  int left = Random::Instance().Int(0, sum);
  for (const ServerJson& variant : variants)
    if ((left -= variant["weight"].Integer()) < 0) return variant["variant"];
  return {};
}
}  // namespace

EarlyAbTestService::EarlyAbTestService() {
  const auto sendJoins = [this](const ServerNews::Login& login) {
    // The list is emptied before the answer is looked at, so the joins of a returning player are
    // dropped for good. It also keeps the loop apart from _waitingJoins, to which
    // TrySendEarlyAbTestJoin may add again.
    const auto joins = std::exchange(_waitingJoins, {});
    if (login.Answer.restore() != 0) return;  // the player has played before, and is in no early test
    for (auto join = joins.rbegin(); join != joins.rend(); ++join) TrySendEarlyAbTestJoin(*join);
  };
  _loggedIn = ServerNews::Instance().LoggedIn.Subscribe({this, sendJoins}, LoginOrder::AbTests);
}
// Defined here because the header only declares pb::AbTestResult, and the vectors need the full
// type to destroy their elements.
EarlyAbTestService::~EarlyAbTestService() = default;

void EarlyAbTestService::Initialize() {
  _isFirstLaunch = true;
  const std::string server = BackendService::BaseUri();
  if (server.empty() || !NetworkUtils::IsThereConnection()) {
    LogManager::LogWarning(LogTag::EarlyAbTest, "Early Ab Test skipped due to no network connection.");
    // _request stays 0 on this path, so TryConsumeEarlyAbTestData finds the drawn tests without
    // waiting.
    return TakeFallback();
  }
  WebRequest request;
  request.Url = server + "app/early-ab";
  request.Timeout = ApiCallTimeout;
  request.MostBytes = 1 << 20;
  // The time runs from the sending, not from the start of the wait. If TryConsumeEarlyAbTestData
  // begins 2 seconds later, it waits for about 1 second more at most.
  _deadline = Clock::Instance().GameTime() + HardTimeout;
  _request = WebClient::Instance().Send(std::move(request), {this, [this](const WebResult& result) { End(result); }});
}

void EarlyAbTestService::End(const WebResult& result) {
  // Setting _request to 0 also ends the wait in TryConsumeEarlyAbTestData. After a timeout it is 0
  // already, so a late answer cannot add to the tests that were drawn instead.
  if (std::exchange(_request, 0) == 0) return;  // the answer came too late
  // A good answer is final even if it names no tests: the fallback is only for requests that fail
  // or take too long.
  if (result.IsGood()) return TakeAnswer(result.Body);
  LogManager::LogWarning(LogTag::EarlyAbTest, "Web request error: {} {}", NameOf(result.State), result.Status);
  TakeFallback();
}

// If a type is named twice, the first one counts. An answer that cannot be read means that there are no such tests.
void EarlyAbTestService::TakeAnswer(const std::string& text) {
  LogManager::LogInfo(LogTag::EarlyAbTest, "Early Ab Test Success: {}", text);
  for (const ServerJson& assignment : ServerJson::Parse(text).Elements()) {
    const std::string key = assignment["ab_key"].Text();
    if (std::ranges::find(_tests, key, &pb::AbTestResult::testtype) != _tests.end())
      LogManager::LogError(LogTag::EarlyAbTest, "Duplicate Early Ab Test key found: {}", key);
    else
      _tests.push_back(ReadTest(key, assignment));
  }
}

void EarlyAbTestService::TakeFallback() {
  constexpr auto path = "Datasets/FallbackEarlyAbData_Prod";
  LogManager::LogInfo(LogTag::EarlyAbTest, "Getting fallback early ab variants from {}", path);
  // Each test is drawn on its own, and one whose draw gives no variant is left out.
  for (const ServerJson& test : ServerJson::Parse(Resources::Instance().ReadText(path).value_or("")).Elements())
    if (const auto variant = DrawVariant(test["variants"].Elements()))
      _tests.push_back(ReadTest(test["ab_key"].Text(), *variant));
}

Routine EarlyAbTestService::TryConsumeEarlyAbTestData() {
  if (_request) co_await Until([this] { return !_request || Clock::Instance().GameTime() > _deadline; });
  // Still set after the wait means that the deadline has passed. The number is cleared before
  // Abort runs, so End ignores any callback that follows, and the fallback is the only source.
  if (_request) {
    LogManager::LogWarning(LogTag::EarlyAbTest, "Request timed out after {0} seconds", HardTimeout);
    WebClient::Instance().Abort(std::exchange(_request, 0));
    TakeFallback();
  }
  if (_tests.empty()) LogManager::LogInfo(LogTag::EarlyAbTest, "Early Ab Test data is null, skipping processing.");
  // Taking the tests out of the member means that a second call does not start them again.
  for (auto& test : std::exchange(_tests, {})) {
    const std::string type = ToLowerCase(test.testtype());
    if (std::ranges::find(AvailableTestTypes, type) == std::end(AvailableTestTypes)) {
      LogManager::LogWarning(LogTag::EarlyAbTest,
                             "Early Ab Test data for key '{}' is not recognized, skipping processing.", type);
      continue;
    }
    AbTestService::Instance().ProcessAbTest(test);
    TrySendEarlyAbTestJoin(test);
  }
}

void EarlyAbTestService::TrySendEarlyAbTestJoin(const pb::AbTestResult& test) {
  // An id of 0 means that the server does not know the player yet. Both the analytics event and
  // the join report then wait for the login, which calls this method again.
  if (UserService::Instance().UserId() != 0) {
    GameAnalytics::SendAbTestEnterData(test);
    return SendAbJoinInfo(test);
  }
  LogManager::LogInfo(LogTag::EarlyAbTest, "User ID is not set yet, will not send early AB test join infos.");
  _waitingJoins.push_back(test);
}

void EarlyAbTestService::SendAbJoinInfo(const pb::AbTestResult& test) {
  const auto settings = Settings::Section<JoinSettings>("AbTests");
  // Only the join report depends on the address; the analytics event has been sent by now.
  if (settings.Address.empty()) return;
  // The doubled braces are how fmt writes single ones. The test's id is a number but is sent in
  // quotes, so test 3 becomes "abtest_id":"3", while the player's id is sent as a bare number.
  const std::string join =
      fmt::format(R"({{"api_key":{},"uid":{},"abtest_id":"{}","variant_id":{}}})", ToJsonString(settings.ApiKey),
                  UserService::Instance().UserId(), test.abtestid(), ToJsonString(test.variant().variantid()));
  WebRequest request;
  request.Url = WebRequestService::WithParameters(Settings::WithSlash(settings.Address) + "api/v1",
                                                  {{"method", "ab.setvariantofuser"}, {"params", join}});
  request.Headers = {{"Accept", "application/json"},
                     {"X-Request-Source", fmt::format("gearloom-{}", Constants::CurrentPlatform)}};
  request.Timeout = 5;
  WebClient::Instance().Send(std::move(request), {this, [](const WebResult& result) {
    LogManager::LogInfo(LogTag::EarlyAbTest, "AbTest join info sent, Success: {0}, Status Code: {1}", result.IsGood(),
                        result.Status);
    // Called whether or not the report got through, so the mediator must not take it as a sign of
    // success.
    AbAndSegmentRelatedDataMediator::Instance().OnEarlyAbJoin();
  }});
}
}  // namespace game
