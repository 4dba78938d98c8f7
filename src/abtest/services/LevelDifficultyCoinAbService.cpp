/*
 * Tells how many coins a won level gives, from a test text that is stored for each pair of
 * difficulty and level when it is first asked for. Later calls parse the stored text, not the one
 * given to Initialize, which only sets the reward for pack levels.
 */
#include "abtest/services/LevelDifficultyCoinAbService.h"

#include "abtest/services/AbData.h"
#include "database/dao/AbTestDaos.h"

namespace game {
namespace {
constexpr auto Type = "level-difficulty-reward";
constexpr int MaxStoreCount = 2;

// The test's text as it was when the level was first asked for.
std::string GetFrozenData(const std::string& key) {
  auto& frozen = PersistedAbTestDao::Instance();
  if (const auto known = frozen.GetAbTest(Type, key)) return known->AbData;
  // An empty text is stored like any other, so a level first asked for without a test gives no
  // coins for as long as its entry is kept.
  const std::string data = AbTestDao::Instance().GetAbTestDataByAbType(Type, AbTestOrder::Oldest);
  frozen.InsertEntity(std::make_shared<PersistedAbTestEntity>(
      PersistedAbTestEntity{.AbId = Type, .PreCheckValue = key, .AbData = data}));
  frozen.TryDeleteOldEntries(Type, key, MaxStoreCount);
  return data;
}
}  // namespace

void LevelDifficultyCoinAbService::Initialize(const std::string& data) {
  Reset();
  if (!IsOneOf(data, {"", "control"}))
    _packLevelReward = ParseAbData(data)["packLevelCoinReward"].Integer(DefaultPackLevelReward);
}

LevelDifficultyCoinAbService::Coins LevelDifficultyCoinAbService::GetDifficultyCoinAmount(int difficulty, int level,
                                                                                          int tryCount) const {
  const std::string data = GetFrozenData(fmt::format("{0} - {1}", difficulty, level));
  if (IsOneOf(data, {"", "control"})) return {};
  static constexpr const char* keys[] = {"normalLevelCoinReward", "hardLevelCoinReward", "superHardLevelCoinReward",
                                         "ultraHardLevelCoinReward"};
  const ServerJson json = ServerJson::Parse(data);
  const bool onlyFirstTry = json["firstTry"].Text() == "on";
  // Difficulty 2 reads "superHardLevelCoinReward"; -1 or 4 would be outside the four keys and
  // reads the normal one.
  const int amount = json[keys[difficulty >= 1 && difficulty <= 3 ? difficulty : 0]].Integer();
  // With "firstTry" on and an amount of 15, tryCount 0 gives 15 coins and tryCount 2 gives none.
  return {onlyFirstTry && tryCount > 0 ? 0 : amount, onlyFirstTry};
}
}  // namespace game
