/*
 * Defines the columns of three tables about tests and the queries on them: the tests a player
 * takes part in, the data kept for one use of a test, and the server's last list. When the first
 * of these is opened, rows of an older table are converted and that table is dropped, so later
 * calls find them in the new one. The lookups by type share one query, and their callers turn a
 * missing row into a default. Changes of several rows are grouped in one Write.
 */
#include "database/dao/AbTestDaos.h"

#include <algorithm>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"

namespace game {
// The id is given by whoever supplies the test, while the two tables below count their own. The
// lookups by type rely on it, since they sort by id to tell older tests from newer ones.
const TableOf<AbTestEntity> AbTestEntity::Table{"ab_test_v2",
                                                {{"id", &AbTestEntity::Id, GivenKey},
                                                 {"abType", &AbTestEntity::AbType},
                                                 {"abName", &AbTestEntity::AbName},
                                                 {"abHash", &AbTestEntity::AbHash},
                                                 {"abData", &AbTestEntity::AbData},
                                                 {"conditions", &AbTestEntity::ConditionHolder},
                                                 {"variantId", &AbTestEntity::VariantId},
                                                 {"didSendStartEvt", &AbTestEntity::DidSendStartEvt, AddedLater}}};
const TableOf<PersistedAbTestEntity> PersistedAbTestEntity::Table{
    "persisted_ab_test",
    {{"id", &PersistedAbTestEntity::Id, CountedKey},
     {"abId", &PersistedAbTestEntity::AbId, "TEXT"},
     {"preCheckValue", &PersistedAbTestEntity::PreCheckValue, "TEXT"},
     {"abData", &PersistedAbTestEntity::AbData, "TEXT"},
     {"conditions", &PersistedAbTestEntity::ConditionHolder}}};
const TableOf<SavedAbTestEntity> SavedAbTestEntity::Table{"saved_ab_test",
                                                          {{"id", &SavedAbTestEntity::Id, CountedKey},
                                                           {"abId", &SavedAbTestEntity::AbId},
                                                           {"abName", &SavedAbTestEntity::AbName},
                                                           {"serializedData", &SavedAbTestEntity::SerializedData}}};

namespace {
// This is the old table's name. It must differ from the name of the current table, because the old
// one is dropped after its rows are taken over.
constexpr auto FirstVersion = "ab_test";
// The first version of the table named tests by these keys, and not by their types.
constexpr std::pair<std::string_view, std::string_view> TypesOfKeys[] = {
    {"ABTest_AndroidHapticAb", "android-haptic"},
    {"ABTest_BeginnerBundleOnOff", "beginner-bundle-on-off"},
    {"ABTest_ChiefsTool", "chiefs-tool"},
    {"ABTest_ClientLevel", "client-level"},
    {"ABTest_CoinFrenzy", "coin-frenzy"},
    {"ABTest_Collection", "collection"},
    {"ABTest_DLC", "dlc"},
    {"ABTest_DailyBonus", "daily-bonus-on-off"},
    {"ABTest_DailyBonusForceShow", "daily-bonus-force-show"},
    {"ABTest_DynamicSuperBall", "dynamic-super-ball"},
    {"ABTest_Ego", "ego-zo"},
    {"ABTest_EgoTime", "ego-time"},
    {"ABTest_EventLockView", "event-lock-view"},
    {"ABTest_RivetPass", "rivet-pass"},
    {"ABTest_FlashOffer", "flash-offer"},
    {"ABTest_GameplaySpeed", "gameplay-speed"},
    {"ABTest_HelmetRush", "helmet-rush"},
    {"ABTest_HintAbV2", "hint_v2"},
    {"ABTest_InstantPlay", "instant-play"},
    {"ABTest_JetpackRide", "jetpack-ride"},
    {"ABTest_KeyChallenge", "key-challenge"},
    {"ABTest_Level", "level"},
    {"ABTest_LevelChest", "level-chest"},
    {"ABTest_LevelDifficultyCoinRewardAb", "level-difficulty-reward"},
    {"ABTest_LevelTable", "level-table"},
    {"ABTest_LifeRequestPeriod", "life-request-period"},
    {"ABTest_LightningTargetLogic", "lightning-target-logic"},
    {"ABTest_LocalNotificationAb", "local-notification"},
    {"ABTest_MainSceneFlowTimescaleAb", "main-screen-flow-timescale"},
    {"ABTest_DiviVoriForcePopUp", "mine-dash-force-pop-up"},
    {"ABTest_DiviVoriLife", "mine-dash-life"},
    {"ABTest_DiviVoriStage", "mine-dash-stage"},
    {"ABTest_DiviVoriStageCoinReward", "mine-dash-stage-coin-reward"},
    {"ABTest_DiviVoriStageLevelCoin", "mine-dash-stage-level-coin"},
    {"ABTest_MissionCenter", "mission-center"},
    {"ABTest_PackLevelCoin", "pack-level-coin-ab"},
    {"ABTest_PlayButtonTimeBasedRewards", "play-button-time-based-rewards"},
    {"ABTest_PostPurchaseModification", "post-purchase-modification"},
    {"ABTest_Shop", "shop"},
    {"ABTest_SingularLockView", "singular-lock-view"},
    {"ABTest_SpaceTrip", "space-trip"},
    {"ABTest_SpecialOffer", "special-offer"},
    {"ABTest_SplashLoading", "splash-loading"},
    {"ABTest_StarChest", "star-chest"},
    {"ABTest_StarGain", "star-gain-threshold"},
    {"ABTest_RiriDudaDataAb", "star-race-data"},
    {"ABTest_StarterOffer", "starter-offer"},
    {"ABTest_SuperBall", "super-ball"},
    {"ABTest_TeamBattleDataAb", "team-battle-marathon"},
    {"ABTest_TimerFloatingText", "timer-floating-text"},
    {"ABTest_TreasureCave", "treasure-cave"},
    {"ABTest_WelcomeBack", "welcome-back"},
    {"ABTest_WelcomeBack_v2", "welcome-back-v2"},
    {"EarlyABTest_CoinFreeEgo", "early-ab-coin-free-ego"},
    {"EarlyABTest_FtueTutorial", "early-ab-ftue"},
};
}  // namespace

// Whatever DidSendStartEvt the caller passes is replaced by the stored one, so the old row has to
// be read before the write. A test that is not stored yet begins with false.
void AbTestDao::InsertOrUpdateAbTestEntry(AbTestEntity test) {
  const Row known = FindByPrimaryKey(test.Id);
  test.DidSendStartEvt = known && known->DidSendStartEvt;
  InsertOrUpdateEntity(std::make_shared<AbTestEntity>(std::move(test)));
}
// Age is judged by id alone: of tests 12 and 30 of one type, Oldest gives 12 and Newest gives 30,
// whichever was stored first. The result is null if the type has no test.
AbTestDao::Row AbTestDao::GetAbTestEntityByAbType(const std::string& type, AbTestOrder order) {
  return SelectFirst(order == AbTestOrder::Oldest ? "WHERE abType=? ORDER BY id" : "WHERE abType=? ORDER BY id DESC",
                     {type});
}
// A test without data and a missing test both give an empty text, so the result cannot tell them
// apart.
std::string AbTestDao::GetAbTestDataByAbType(const std::string& type, AbTestOrder order) {
  const Row test = GetAbTestEntityByAbType(type, order);
  return test ? test->AbData.value_or("") : "";
}
std::pair<int, std::string> AbTestDao::GetAbTestIdAndVariantIdByAbType(const std::string& type, AbTestOrder order) {
  const Row test = GetAbTestEntityByAbType(type, order);
  return test ? std::pair(test->Id, test->VariantId) : std::pair(-1, std::string());
}
// The filter works on a local list, so erasing from it leaves the table as it is. An empty `ids`
// returns every test.
AbTestDao::Rows AbTestDao::GetAllAbTestEntitiesExceptGivenIds(const std::vector<int>& ids) {
  Rows tests = GetAllEntries();
  std::erase_if(tests, [&](const Row& test) { return std::ranges::find(ids, test->Id) != ids.end(); });
  return tests;
}

// A column count of 0 means that there is no old table, so after the drop this does nothing at the
// next opening. The rows must be copied before the drop, which removes their only source.
void AbTestDao::Opened() {
  if (const int columns = Database().GetColumnCount(FirstVersion))
    Write([&] {
      TakeOverFirstVersion(columns);
      Database().DropTable(FirstVersion);
    });
}
// Of several rows for one test the newest counts.
void AbTestDao::TakeOverFirstVersion(int columns) {
  // Older forms of the table lack the last columns, so an empty literal takes their place and the
  // result has seven columns in each case. With 7 columns, for example, conditions is read and
  // variantId becomes ''. This keeps the indexes 0 to 6 below valid. The highest rowid comes
  // first, which is how the newest row wins.
  const std::string query =
      fmt::format("SELECT abId, abKey, abName, abHash, abData, {}, {} FROM {} ORDER BY rowid DESC",
                  columns >= 7 ? "conditions" : "''", columns >= 9 ? "variantId" : "''", FirstVersion);
  // The rows are collected before any is handled, so the lookups and inserts below do not run in
  // the middle of this query.
  std::vector<SqlValues> old;
  Database().ExecuteQuery(query, {}, [&](SqlValues& row) { old.push_back(std::move(row)); });
  for (const SqlValues& row : old) {
    // The old table's id is read as text and may fail to parse, in which case the row is not taken
    // over.
    const auto id = ParseInt(SqlText(row[0]));
    const std::string key = SqlText(row[1]);
    const auto type = std::ranges::find(TypesOfKeys, key, [](const auto& pair) { return pair.first; });
    // An unreadable id also ends up here, although the message speaks only of the type. The row is
    // skipped, and it is gone for good once the caller drops the old table.
    if (!id || type == std::end(TypesOfKeys))
      LogManager::ReportError(LogTag::AbTest,
                              "AbType not found at table migration for AbTestKey: {} deleting the entity", key);
    else if (!FindByPrimaryKey(*id))
      InsertEntity(std::make_shared<AbTestEntity>(
          AbTestEntity{.Id = *id,
                       .AbType = std::string(type->second),
                       .AbName = SqlText(row[2]),
                       .AbHash = SqlText(row[3]),
                       .AbData = SqlText(row[4]),
                       .ConditionHolder = ColumnForm<std::optional<AbTestConditionHolder>>::FromSql(row[5]),
                       .VariantId = SqlText(row[6])}));
  }
}

PersistedAbTestDao::Row PersistedAbTestDao::GetAbTest(const std::string& type, const std::string& preCheckValue) {
  return SelectFirst("WHERE abId=? AND preCheckValue=?", {type, preCheckValue});
}
// The entries are sorted from newest to oldest, so the tail of the list is what goes. With a
// `maxCount` of 3 and four others, the first two stay and two are deleted; with exactly three,
// nothing happens. `maxCount` must be at least 1, because the deleted range starts at index
// `maxCount - 1`.
void PersistedAbTestDao::TryDeleteOldEntries(const std::string& type, const std::string& preCheckValue, int maxCount) {
  const Rows others = Select("WHERE abId=? AND preCheckValue<>? ORDER BY id DESC", {type, preCheckValue});
  if (int(others.size()) > maxCount) DeleteAll({others.begin() + maxCount - 1, others.end()});
}

std::vector<std::string> SavedAbTestDao::GetAllSavedAbTestSerializedData() {
  std::vector<std::string> all;
  for (const Row& test : GetAllEntries()) all.push_back(test->SerializedData);
  return all;
}
// The old list is deleted and the new one inserted within one Write. An empty `tests` therefore
// just clears the table.
void SavedAbTestDao::ReplaceAll(const std::vector<SavedAbTestEntity>& tests) {
  Write([&] {
    Delete("TRUE", {});
    for (const auto& test : tests) InsertEntity(std::make_shared<SavedAbTestEntity>(test));
  });
}
}  // namespace game
