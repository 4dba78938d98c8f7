/*
 * Keeps the stored tests in step with the server's list and hands their data to the subjects of
 * the type table. At the start the stored tests are restored. When a list arrives, tests it does
 * not name are ended first; then the conditions decide whether a named one is processed now, saved
 * or dropped. Processing skips a variant whose hash is stored, and otherwise enters the test at
 * once or after a download. The database rows are the shared state between these steps.
 */
#include "abtest/AbTestService.h"

#include <AbAndSegment/abTestResult.pb.h>

#include <algorithm>

#include "abtest/AbTestAnalytics.h"
#include "abtest/AbTestTypes.h"
#include "abtest/AbTestUtils.h"
#include "abtest/EarlyAbTestService.h"
#include "backend/WebRequestService.h"
#include "database/StoredMessage.h"
#include "database/dao/AbTestDaos.h"
#include "engine/core/Base64.h"
#include "engine/device/CrashReporter.h"
#include "engine/web/WebClient.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/InventoryService.h"

namespace game {
using Tests = google::protobuf::RepeatedPtrField<pb::AbTestResult>;

namespace {
// Identifies one variant of a test. The text is stored, so another format would begin all tests anew.
std::string HashOf(const pb::AbTestResult& test, const std::string& type) {
  // The variant's whole JSON is part of the hash, so any change of its content makes the test
  // count as not consumed. The id 7 and the type "shop" give "ab_" and the Base64 text of
  // "7shop{...}".
  return "ab_" + ToBase64(std::to_string(test.abtestid()) + type + ToText(test.variant()));
}

// An error in one test does not affect the others.
void Initialize(const AbTestType& type, const AbTestEntity& test, bool isNew) {
  try {
    // Types such as "level" and "zo-generic" have no Initialize, so the pointer may be null.
    if (type.Subject.Initialize) type.Subject.Initialize(test, isNew);
  } catch (...) {
    LogManager::LogError(LogTag::AbTest, "Error occured while processing {} variant: {}", test.AbName, CaughtText());
  }
}
// Rows are looked up by the stored name, which may differ from the name the server uses. Unless
// each test of a type counts, just one of its rows reaches the subject: the oldest, or the newest
// with NewestCounts. The others stay stored and wait.
void Restore(const AbTestType& type) {
  const std::string name(type.StoredName);
  if (type.Has(AbTestType::EachCounts)) {
    for (const auto& test : AbTestDao::Instance().GetAllAbTestEntitiesByType(name)) Initialize(type, *test, false);
  } else if (const auto test = AbTestDao::Instance().GetAbTestEntityByAbType(
                 name, type.Has(AbTestType::NewestCounts) ? AbTestOrder::Newest : AbTestOrder::Oldest)) {
    Initialize(type, *test, false);
  }
}

bool IsAboutMerge(const std::string& text) {
  return ServerJson::Parse(text)["ab_start_evt_name"].Text() == "merge";
}

// The row is written before the subject hears of the test. If writing fails, the subject stays as
// it was and the hash is not stored, so the next list can try again.
void Enter(const AbTestType& type, const pb::AbTestResult& test, const std::string& hash, const std::string& text) {
  AbTestEntity entity{.Id = test.abtestid(),
                      .AbType = std::string(type.StoredName),
                      .AbName = test.abtestname(),
                      .AbHash = hash,
                      .AbData = type.Has(AbTestType::EachCounts) ? text.substr(0, 1) : text,
                      .VariantId = test.variant().variantid()};
  if (type.Has(AbTestType::KeepsConditions)) {
    entity.ConditionHolder.emplace();
    for (const auto& condition : test.conditions())
      entity.ConditionHolder->AbTestConditions.push_back(
          {condition.conditionid(), condition.conditionname(), condition.conditionvalue()});
  }
  // Must be read before the insert, after which the row would exist in any case. A known id
  // arrives here with a new hash, which means a changed variant, and is reported as an update
  // instead of an entry.
  const bool isKnown = bool(AbTestDao::Instance().FindByPrimaryKey(entity.Id));
  try {
    AbTestDao::Instance().InsertOrUpdateAbTestEntry(entity);
  } catch (...) {
    CrashReporter::Instance().LogEvent("DatabaseInsertFailed");
    return LogManager::LogError(LogTag::AbTest, "Error occured while inserting {} to database due to: {}",
                                entity.AbName, CaughtText());
  }
  entity.AbData = text;
  Initialize(type, entity, true);
  // An early test is reported when the server knows the player.
  if (type.Has(AbTestType::Early)) return;
  isKnown ? GameAnalytics::SendAbTestUpdateData(test) : GameAnalytics::SendAbTestEnterData(test);
}
}  // namespace

void AbTestService::Initialize() {
  ControllerInjectorBase::Initialize();
  for (const AbTestType& type : AbTestTypes()) Restore(type);
}

// Old tests end first, to make room for new ones on the same subject.
void AbTestService::OnAbTestListReceived(const Tests& tests) {
  TerminateDoneTests(tests);
  ConsumeTests(tests);
  _hasConsumedAbTests = true;
  // Comes after consuming, so that a test entered from this very list can be reported at once.
  CheckStartEvents();
}

void AbTestService::TerminateDoneTests(const Tests& tests) {
  LogManager::LogInfo(LogTag::AbTest, "Terminating AB tests.");
  std::vector<int> ids;
  // Tests are matched by id alone. A changed variant of a named test is therefore not ended here
  // but replaced later in Enter.
  for (const auto& test : tests) ids.push_back(test.abtestid());
  const auto done = AbTestDao::Instance().GetAllAbTestEntitiesExceptGivenIds(ids);
  if (done.empty()) LogManager::LogInfo(LogTag::AbTest, "There are no AB tests to terminate.");
  for (const auto& test : done) TerminateAbTest(*test);
}

void AbTestService::TerminateAbTest(const AbTestEntity& test) {
  const auto type = std::ranges::find(AbTestTypes(), test.AbType, &AbTestType::StoredName);
  // A finished type has no subject to reset, and its row is simply deleted. A type found in
  // neither list keeps its row and leaves a warning.
  const bool isKnown = type != AbTestTypes().end();
  if (!isKnown && !IsFinishedAbTestType(test.AbType))
    return LogManager::LogWarning(LogTag::AbTest, "Can not terminate {} due to unimplemented {} test type terminator!",
                                  test.AbName, test.AbType);
  // During the first launch an early test stays, even though the list does not name it.
  if (isKnown && type->Has(AbTestType::Early) && EarlyAbTestService::Instance().IsFirstLaunch()) return;
  // Null for finished types and for those that change nothing. Below, the pointer also tells which
  // types share a subject: "rescue-level" and "early-ab-rescue-level" have the same Reset, so the
  // end of one restores what is stored of the other.
  const auto reset = isKnown ? type->Subject.Reset : nullptr;
  try {
    // Resetting comes before deleting. If it throws, the row remains, and the next list that does
    // not name the test tries again.
    if (reset) reset(test);
    AbTestDao::Instance().DeleteByPrimaryKey(test.Id);
  } catch (...) {
    CrashReporter::Instance().LogEvent("DatabaseDeleteFailed");
    return LogManager::LogError(LogTag::AbTest,
                                "Error occured while terminating AB test entry with id: {0}, due to: {1}", test.Id,
                                CaughtText());
  }
  LogManager::LogInfo(LogTag::AbTest, "Ab test termination is done for Ab Name: {0}, id: {1}", test.AbName, test.Id);
  GameAnalytics::SendAbTestTerminateData(test);
  // Another test on the same subject has been waiting behind this one.
  for (const AbTestType& other : AbTestTypes())
    if (reset && other.Subject.Reset == reset) Restore(other);
}

void AbTestService::ConsumeTests(const Tests& tests) {
  if (tests.empty()) return LogManager::LogInfo(LogTag::AbTest, "There are no available AB tests to consume.");
  LogManager::LogInfo(LogTag::AbTest, "Consuming AB tests.");
  std::vector<SavedAbTestEntity> saved;
  for (const auto& test : tests) {
    // The hash, the variant id and the data all come from the variant, so nothing can be entered
    // without one.
    if (!test.has_variant()) {
      LogManager::LogError(LogTag::AbTest, "AB test: {} Status: NoVariantError", test.abtestname());
      continue;
    }
    // Stays Discard when checking the conditions throws, so that this test is dropped while the
    // loop goes on with the next.
    ConditionResult status = ConditionResult::Discard;
    try {
      status = AbTestUtils::GetResultStatus(test.conditions());
    } catch (const std::exception& error) {
      LogManager::LogError(LogTag::AbTest, "Can not consume AB test {} due to {}", test.abtestname(), error.what());
    }
    LogManager::LogInfo(LogTag::AbTest, "AB test: {} Status: {}", test.abtestname(), EnumText(status));
    if (status == ConditionResult::Process) ProcessAbTest(test);
    if (status == ConditionResult::Save)
      saved.push_back({.AbId = test.abtestid(), .AbName = test.abtestname(), .SerializedData = ToStoredText(test)});
  }
  // Replaces the whole table: a test saved from an earlier list goes away once it is processed,
  // discarded or no longer named.
  SavedAbTestDao::Instance().ReplaceAll(saved);
}

// The name is normalized before it is hashed and looked up, so " Shop " and "shop" are the same
// type and give the same hash.
void AbTestService::ProcessAbTest(const pb::AbTestResult& test) {
  const std::string name = ToLowerCase(WithoutBlanks(test.testtype())), hash = HashOf(test, name);
  if (AbTestDao::Instance().DoesAbTestEntryExist(hash))
    return LogManager::LogInfo(LogTag::AbTest, "{} is already consumed.", test.abtestname());
  LogManager::LogInfo(LogTag::AbTest, "{}|{} is not consumed yet.", test.abtestname(), name);
  // Searches by the server's name, unlike TerminateAbTest, which has only the stored one.
  // "welcome-back" is found here, but its rows are stored as "welcome-back-v2".
  const auto type = std::ranges::find(AbTestTypes(), name, &AbTestType::Name);
  if (type == AbTestTypes().end())
    LogManager::LogWarning(LogTag::AbTest, "Can not process {} due to unimplemented {} test type!", test.abtestname(),
                           name);
  else if (type->Has(AbTestType::Downloaded))
    Download(*type, test, hash);
  else
    Enter(*type, test, hash, test.variant().filecontent());
}

// Without an answer nothing is stored, and the next list of tests brings another try.
void AbTestService::Download(const AbTestType& type, const pb::AbTestResult& test, const std::string& hash) {
  WebRequest request;
  request.Url = WithoutBlanks(test.variant().fileurl());
  request.Timeout = 5;
  request.FollowsRedirects = true;
  // 4 << 20 is 4,194,304 bytes, or 4 MiB.
  request.MostBytes = 4 << 20;
  LogManager::LogInfo(LogTag::AbTest, "Variant data of {} will be downloaded from {}.", test.abtestname(),
                      WebRequestService::WithoutParameters(request.Url));
  // The answer may come after the list of tests is gone, so test and hash are captured as copies.
  // The type may be a reference, because it points into a constant table that lives as long as the
  // program.
  WebClient::Instance().Send(std::move(request), {this, [&type, test, hash](const WebResult& result) {
    // Status 0 means that no HTTP response came at all; the error text, or else the state, says
    // why.
    if (result.Status == 0)
      LogManager::LogWarning(LogTag::AbTest, "Can not fetch variant data due to {0}",
                             result.Error.empty() ? NameOf(result.State) : result.Error);
    else if (!result.IsGood() || result.Body.empty())
      LogManager::LogWarning(LogTag::AbTest, "Can not fetch variant data! Response code: {0}", result.Status);
    else
      Enter(type, test, hash, result.Body);
  }});
}

std::vector<std::string> AbTestService::GetAllVariantIds() const {
  std::vector<std::string> ids;
  for (const auto& test : AbTestDao::Instance().GetAllEntries()) ids.push_back(test->VariantId);
  return ids;
}

// A test that changes nothing by itself begins when the player reaches what it is about.
void AbTestService::CheckStartEvents() {
  constexpr int firstMergeLevel = 91;
  // Level 90 returns here and level 91 goes on.
  if (InventoryService::Instance().CurrentLevel() < firstMergeLevel) return;
  for (const auto& test : AbTestDao::Instance().GetAllAbTestEntitiesByType("zo-generic")) {
    if (test->DidSendStartEvt || !IsAboutMerge(test->AbData.value_or(""))) continue;
    GameAnalytics::SendAbTestStartData(*test);
    // Stored with the row, so that later calls, also after a restart, do not send the event again.
    test->DidSendStartEvt = true;
    AbTestDao::Instance().UpdateEntity(test);
  }
}
}  // namespace game
