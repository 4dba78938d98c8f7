/*
 * Brings back a level from the text stored in the user properties. The text is first decoded into
 * a save, which stays in memory while its validity is checked and its level is loaded. Once the
 * board is built, the coroutine hands the rest of the save to the services for the tray, the
 * timer, the offers and the goals. A level that cannot go on is left instead.
 */
#include "levels/saves/GameplayLoadService.h"

#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/offers/EgoCountService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/saves/GameplaySaveData.h"
#include "levels/saves/GameplaySaveService.h"
#include "levels/saves/SecureJsonUtils.h"
#include "player/GameplayCacheService.h"
#include "player/UserService.h"

namespace game {
// Only tells that some text is stored, not that it can be read.
bool GameplayLoadService::DoesPreviousSessionSaveStateExist() const {
  return !UserPropertiesDao::Instance().LastSessionGameplayStateSave().empty();
}

void GameplayLoadService::LoadLastGameplaySaveData() {
  _saveData.reset();
  const auto json = SecureJsonUtils::Unprotect(UserPropertiesDao::Instance().LastSessionGameplayStateSave());
  const auto data = std::make_shared<game::GameplaySaveData>();
  // The order matters: the cache service is only touched once the text has been decoded and its
  // fields read.
  if (json && JsonFields::Read(*json, data->Fields()) &&
      GameplayCacheService::Instance().Deserialize(data->GameplayCache))
    _saveData = data;
  else
    LogManager::ReportError(LogTag::Gameplay, "Failed to unprotect gameplay save data!");
}

bool GameplayLoadService::IsSaveDataValid() const {
  return _saveData && _saveData->CheckSaveDataValidity();
}

// Needs a loaded save, as IsSaveDataValid checks; the pointer is used here without a test.
bool GameplayLoadService::TryLoadLastLevelData() const {
  LogManager::LogInfo(LogTag::Gameplay, "Loading a level data from save data: {0} / game state: {1}",
                      _saveData->LevelDataNo, _saveData->GameState);
  return _saveData->TryLoadLevelData();
}

void GameplayLoadService::LeaveLevel() {
  UserPropertiesDao::Instance().WinStreak.Set(GameplayCacheService::Instance().WinStreak);
  UserService::Instance().OnLevelResume();
}

void GameplayLoadService::ClearSaveData() {
  _saveData.reset();
  GameplaySaveService::Instance().ClearSaveData();
}

Routine GameplayLoadService::LoadGameState() {
  const auto data = _saveData;  // the member is reset when the level begins
  co_await MatchService::Instance().InstantiateCollectedItems(data->CollectedItemTypes);
  GameTimerService::Instance().OverrideTimerData(data->InitialTime, data->RemainingTime);
  EgoService::Instance().OverrideOfferPurchaseCounts(data->TimeOfferPurchaseCount, data->SpaceOfferPurchaseCount);
  std::map<int, int> collected;
  // Joins the two lists by position: types 4 and 7 with counts 3 and 6 become 4: 3 and 7: 6.
  // FindFault has refused lists of different lengths before the level was loaded.
  for (size_t i = 0; i < data->CollectedGoalTypes.size(); ++i)
    collected[data->CollectedGoalTypes[i]] = data->CollectedGoalCounts[i];
  GoalService::Instance().OverrideCollectedItems(std::move(collected));
  // The offer that was open opens again, and is then counted again.
  auto& offers = EgoCountService::Instance();
  if (data->GameState == int(GameState::SpaceOffer)) offers.TryDecreaseSpaceEgoCount();
  if (data->GameState == int(GameState::TimeOffer)) offers.TryDecreaseTimeEgoCount();
}
}  // namespace game
