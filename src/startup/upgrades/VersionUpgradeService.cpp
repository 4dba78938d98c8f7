/*
 * Compares the version stored at the last start with the current one and runs the due steps of a
 * table, each of which moves, rebuilds or deletes stored data. The steps are plain functions that
 * share no state except the stored data, so a later entry works on what the earlier ones left. The
 * new version is stored after the whole table has been passed.
 */
#include "startup/upgrades/VersionUpgradeService.h"

#include "assets/content/AssetCatalogService.h"
#include "database/dao/AbTestDaos.h"
#include "database/dao/DailyBonusMetaDao.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/HelmetRushMetaDao.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Notifications.h"
#include "engine/files/Preferences.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "gameplay/analytics/LevelSessionData.h"
#include "levels/data/FileService.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "levels/saves/SecureJsonUtils.h"
#include "player/InventoryService.h"
#include "social/profile/ProfileRandomUtil.h"
#include "system/HapticFeedbackService.h"

namespace game {
namespace {
// Copies the install date, as text in Unix milliseconds, and the analytics device ID into fields
// kept for the login event.
void KeepLoginEventData() {
  auto& general = GeneralDao::Instance();
  general.CachedInstallDateForLogin.Set(std::to_string(TimeUtils::ToUnixTimeInMilliseconds(general.InstallDate())));
  general.CachedDeviceIDForLogin.Set(UserPropertiesDao::Instance().AnalyticsDeviceId());
}

// A negative rank says that the player has seen the end of the race.
void MoveDuckRaceRank() {
  // The sign comes from the new field and the number from the old preference: a stored -1 and an
  // old rank of 3 give -3, while a stored 0 gives 3.
  const auto& lastSeen = UserPropertiesDao::Instance().DiviVoriLastSeenRank;
  const int rank = int(Preferences::Instance().Int("DuckRaceLastSeenRank"));
  lastSeen.Set(lastSeen() < 0 ? -rank : rank);
}

void DropSupportGifts() {
  auto* scope = ScopeManager::Instance().GetServiceScope(ServiceScopeType::UserDataScope);
  scope->GetService<DatabaseService>()->DropTable("support_gift");
}

// A table is brought up to date when it is first asked for.
void OpenEventTables() {
  DuckRaceEventDao::Instance();
  JetpackRideEventDao::Instance();
  MarathonEventDao::Instance();
  SpaceTripEventDao::Instance();
  RiriDudaEventDao::Instance();
  HelmetRushEventDao::Instance();
  TeamBattleEventDao::Instance();
  TeamChestEventDao::Instance();
}

// Only events that the player had joined stay. Some had lost what the server said of them, and get the default data.
void RebuildHelmetRushEvents() {
  // The rows are gathered in memory first, because the table is dropped further down and only what
  // is in `joined` is put back.
  auto& events = HelmetRushEventDao::Instance();
  const auto reached = HelmetRushMetaDao::Instance().GetAllEntries();
  HelmetRushEventDao::Rows joined;
  std::vector<int> ids;
  std::vector<std::string> beginnings;  // of the data of each event
  for (const auto& meta : reached) {
    ids.push_back(meta->Id);
    const auto event = events.FindByPrimaryKey(meta->Id);
    // The ID has been noted already, so the report can count more meta entries than migrated
    // events.
    if (!event) continue;
    const std::string data = event->Data.Text().value_or("");
    // A missing text has become an empty one above, so null, empty and "{}" all lead to the
    // default data.
    if (data.empty() || data == "{}") event->Data = Resources::Instance().ReadText("Datasets/HelmetRushDefaultData");
    event->SeenState = IndicatorState::NotShown;
    joined.push_back(event);
    // Ten characters are enough to tell in a crash report which data an event got, without filling
    // it with whole texts.
    beginnings.push_back(event->Data.Text().value_or("").substr(0, 10) + "...");
  }
  events.Write([&] {
    events.DropAndCreateTable();
    for (const auto& event : joined) events.InsertEntity(event);
  });
  // The number of meta entries and that of migrated events stand side by side: three entries of
  // which one has no row give 3 and 2.
  const std::string state =
      reached.empty()
          ? "No meta entries found."
          : fmt::format("Meta count: {}, Meta ids: {}, Migrated event entry count: {}, Migrated event data: {}",
                        reached.size(), fmt::join(ids, ", "), joined.size(), fmt::join(beginnings, ", "));
  CrashReporter::Instance().SetKey("HelmetRushMigrationState", state);
}

// Moves four values from the user properties to the daily bonus under the same keys.
void MoveDailyBonus() {
  auto& player = UserPropertiesDao::Instance();
  auto& bonus = DailyBonusMetaDao::Instance();
  bonus.Write([&] {
    for (const auto* key :
         {"daily_bonus_claim_time", "daily_last_state", "daily_last_seed_counter", "daily_bonus_sync_flag"}) {
      // A key that is absent is not written. So if the step runs again, after the old keys are
      // deleted, it does not overwrite the moved values with empty ones.
      if (player.HasKey(key)) bonus.SetValue(key, player.GetValue<std::string>(key));
      player.DeleteValue(key);
    }
  });
}

// Gives an existing player a profile: a random avatar, and the last frame unlocked at the current
// level. The two tutorial flags are always opposites: at level 120 the tutorial is still to be
// shown and the frame tab counts as not seen, at level 40 it is the other way round. The sync flag
// marks the new profile for sending.
void MakeProfile() {
  constexpr int knowsProfiles = 100;  // from this level on, players had seen the profiles of others
  const int level = InventoryService::Instance().CurrentLevel();
  auto& profile = ProfileDao::Instance();
  profile.ProfileAvatarId.Set(ProfileRandomUtil::GetRandomAvatarIdForUser());
  profile.ProfileFrameId.Set(ProfileRandomUtil::GetLastUnlockedProfileFrame(level));
  profile.NeedToShowProfileTutorial.Set(level >= knowsProfiles);
  profile.HasSeenFirstTimeFrameTabAfterSeenTutorial.Set(level < knowsProfiles);
  profile.ProfileDataSyncNeeded.Set(true);
}
void MoveProfileTab() {
  auto& profile = ProfileDao::Instance();
  // Zero means that there is no tab to carry over. Another number becomes a set with one element,
  // as the new field holds several types.
  if (const int tab = profile.LastProfileTabToOpen()) profile.NotEquippedNotSeenProfileTypes.Set(TextOf(std::set{tab}));
}

void DeleteRescueLevels() {
  const auto folder = FileService::GetUpdatedRescueLevelsFolder();
  // With an error code, a failure of the file system is reported here and does not throw. A folder
  // that does not exist is no error, so a device without downloads logs success too.
  std::error_code error;
  std::filesystem::remove_all(folder, error);
  if (error)
    LogManager::LogError(LogTag::RescueLevel, "Could not clear downloaded rescue levels at {0}! Error: {1}",
                         folder.string(), error.message());
  else
    LogManager::LogInfo(LogTag::RescueLevel, "App updated, cleared downloaded rescue levels at {}.", folder.string());
}

// Earlier versions noted less of a level, so the analytics of a level that goes on are incomplete.
void MarkSavedLevelAsCorrupted() {
  auto& saved = GameplayLoadService::Instance();
  if (!saved.GameplaySaveData()) return;  // what is stored is a level that the player has left himself
  const auto& stored = UserPropertiesDao::Instance().LastSessionGameplayStateSave;
  // The save is opened in layers: the protected text, the fields in it, and the session data in
  // one of these. If one layer cannot be read, the stored save stays as it is.
  const auto json = SecureJsonUtils::Unprotect(stored());
  GameplaySaveData save;
  LevelSessionData session;
  if (!json || !JsonFields::Read(*json, save.Fields()) || !session.Deserialize(save.GameplayAnalyticsSessionData))
    return;
  session.IsCorrupted = true;
  save.GameplayAnalyticsSessionData = session.Serialize();
  stored.Set(SecureJsonUtils::Protect(JsonFields::Write(save.Fields())).value_or(""));
  // The service loaded the save before it was marked, so it has to read it again.
  saved.LoadLastGameplaySaveData();
}

// For steps that belong to no single version. They run whenever the version differs from the
// stored one, even after a return to an earlier version.
constexpr Version AnyChange{};
// An entry of the table below. `Resolve` is a plain function pointer, which lets the table be
// constexpr; a lambda fits only if it captures nothing.
struct VersionUpgrade {
  const char* Name;
  Version Since;  // done when an earlier version becomes this one or a later one
  void (*Resolve)() = nullptr;

  // A step is due when the update crosses `Since`: for 1.35.0 an update from 1.34.0 to 1.40.0 is
  // due, one from 1.35.0 to 1.40.0 is not. With {0, 8}, going from minor 7 to minor 9 is due.
  bool IsDue(const Version& old, const Version& current) const {
    if (Since == AnyChange) return true;
    // Without a major number only the minor ones are compared.
    return Since.Major ? old < Since && current >= Since : old.Minor < Since.Minor && current.Minor >= Since.Minor;
  }
};
// The steps run in this order, which is not strictly that of the versions. A player who skips
// several versions gets all the steps between, one after the other in a single start.
constexpr VersionUpgrade Upgrades[] = {
    {"AppsFlyerLoginEventVersionUpgrade", {0, 8}, KeepLoginEventData},
    {"DiviVoriLastSeenRankMoveUpgrade", {1, 23, 0}, MoveDuckRaceRank},
    {"LocalNotificationGroupRenameUpgrade", {1, 27, 0}, [] { Notifications::Instance().CancelAll(); }},
    {"AndroidHapticEnableUpgrade", {1, 24, 0}, [] { HapticFeedbackService::Instance().SetEnabled(true); }},
    {"SupportGiftDaoUpgrade", {1, 34, 0}, DropSupportGifts},
    {"BaseEventDaoVersionUpgrade", {1, 35, 0}, OpenEventTables},
    {"HelmetRushEventDataUpgrade", {1, 43, 128}, RebuildHelmetRushEvents},
    {"DailyBonusDaoUpgrade", {1, 47, 0}, MoveDailyBonus},
    {"MainCatalogVersionUpgrade", AnyChange, AssetCatalogService::DeleteDownloadedCatalogues},
    {"ProfileDataSetterVersionUpgrade", {1, 51, 145}, MakeProfile},
    {"LastProfileTabVersionUpgrade", {1, 58, 0}, MoveProfileTab},
    {"GameplayAnalyticsVersionUpgrade", {1, 60, 0}, MarkSavedLevelAsCorrupted},
    {"DailyBonusRandomizationVersionUpgrade",
     {1, 60, 0},
     [] { DailyBonusMetaDao::Instance().DailyBonusLastState.Set(""); }},
    {"AbDataVersionUpgrade", {1, 64, 242}, [] { AbTestDao::Instance(); }},
    {"RescueLevelDataVersionUpgrade", AnyChange, DeleteRescueLevels},
};
}  // namespace

void VersionUpgradeService::TryResolveVersionUpgrades(const Version& current) {
  auto& general = GeneralDao::Instance();
  const auto old = general.LastKnownVersion();
  if (!old) LogManager::LogInfo(LogTag::Device, "Clean install, version upgrades are not required.");
  // An empty `old` never equals a version, so a clean install goes on, passes over the steps and
  // still has its version stored.
  if (old == current)
    return LogManager::LogInfo(LogTag::Device, "Version did not change, version upgrades are not required.");
  if (old) {
    LogManager::LogInfo(LogTag::Device, "Version upgrade detected: {0} -> {1}", old->ToString(), current.ToString());
    for (const VersionUpgrade& upgrade : Upgrades) {
      // A failure ends only this step. The version is stored all the same, so the step is not
      // tried again at the next start.
      if (upgrade.Resolve && upgrade.IsDue(*old, current)) Guarded(upgrade.Name, upgrade.Resolve);
      const std::string state = fmt::format("Global.VersionUpgrade.{}", upgrade.Name);
      // Set after the step and also for steps that were not due: the key names the last entry that
      // was passed.
      CrashReporter::Instance().SetKey("VersionUpgradeState", state);
      LogManager::LogInfo(LogTag::Scene, "Version upgrade state is {}", state);
    }
  }
  // Stored last: if the game is closed in the middle of the table, the next start begins again
  // from its first entry. A return to an earlier version is stored too, so a later update can run
  // steps a second time.
  general.SetLastKnownVersion(current);
}
}  // namespace game
