/*
 * Decides which rescue level belongs to the player's current level and carries it from the offer
 * to the reward. Configuration, inventory and the given-up mark say whether one is pending; the
 * level file and its bundles say whether it can be played. TryLoadRescueLevel then fixes name and
 * reward in _shown and passes the file to RescueLevelDataService. After a win the reward is taken
 * out of _shown and registered as a claim, and the home screen gets its tasks. Most questions are
 * answered anew from the current level, so the answers change as soon as that level does.
 */
#include "modes/rescue/feature/RescueFeatureService.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include "abtest/services/RescueLevelAbService.h"
#include "backend/HomeCommands.h"
#include "database/UserProperty.h"
#include "database/dao/FeatureDataDaos.h"
#include "engine/drawing/Sprite.h"
#include "events/rewards/RewardConditions.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/LoadingPicture.h"
#include "foundation/scopes/Scenes.h"
#include "levels/NextLevel.h"
#include "levels/data/LevelDataService.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "modes/rescue/feature/RescueAssetManagementService.h"
#include "modes/rescue/feature/RescueCommands.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "player/LevelWonClaimSortService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
// The claim and the dialog that presents it both carry this name.
constexpr auto ClaimName = "RescueLevelClaim";
// The last level at which no rescue level could be shown, perhaps only because its files are not on this device. The
// server is not told, because another device may still show it.
constexpr UserProperty<int> GivenUpAt{"rescue_given_up_at"};

int CurrentLevel() {
  return InventoryService::Instance().CurrentLevel();
}
bool HasSeenTutorial() {
  return InventoryService::Instance().GetItemAmount(InventoryType::HasSeenRescueTutorialLevel) == 1;
}
const Listed<HomeCommands> AtHome{{HomeCommands::Place::Rescue, [](CommandList& commands) {
  const int known = RescueLevelFeatureDao::Instance().RemoteDataVersion();
  commands.push_back(std::make_shared<GetRescueLevelConfigCommand>(known));
}}};
// The picture is also used on the way out of a rescue level, when the next level is usually of
// another kind.
const Listed<LoadingPicture> Picture{{LoadingPicture::Place::Rescue, []() -> std::shared_ptr<Sprite> {
  const bool isLeaving = ScopeManager::Instance().IsScopeActive(ServiceScopeType::RescueGameplayScope);
  if (!isLeaving && NextLevel::Ready() != LevelKind::Rescue) return nullptr;
  return Resources::Instance().Load<Sprite>("Backgrounds/RescueLoadingBackground");
}}};

// This check reads the level file and looks at the bundles, whereas IsReady below only compares
// the index of the loaded level. Both answer no while the service does not exist.
bool IsPending() {
  const auto* rescue = RescueFeatureService::Find();
  return rescue && rescue->WillShowRescueLevelForCurrentLevel();
}
bool IsReady() {
  const auto* rescue = RescueFeatureService::Find();
  return rescue && rescue->IsRescueLevelReadyForCurrentLevel();
}
const Listed<NextLevel> Rescue{{.At = LevelKind::Rescue, .IsPending = IsPending, .IsReady = IsReady}};
}  // namespace

void RescueFeatureService::Initialize() {
  ControllerInjectorBase::Initialize();
  // Only the configuration in use at that moment is updated. A reward that is already held in
  // _shown stays as it was offered.
  _conditionsChanged = RewardConditions::Instance().Changed.Subscribe({this, [this] { Data().UpdateRewardData(); }});
}

RescueFeatureData& RescueFeatureService::Data() const {
  // The configuration of a running test takes precedence over the stored one. It is looked up at
  // each call, so a change of the test takes effect at once.
  const auto& tried = RescueLevelAbService::Instance().Data();
  return (tried ? *tried : RescueLevelFeatureDao::Instance().LocalData()).As<RescueFeatureData>();
}
void RescueFeatureService::OnRescueFeatureDataReceived(const std::string& json, int version) {
  if (!json.empty()) RescueLevelFeatureDao::Instance().TryTakeOver(json, version);
}
int RescueFeatureService::DownloadThreshold() const {
  return Data().DownloadThreshold();
}

std::optional<std::string> RescueFeatureService::LevelNameAt(int level) const {
  // The offered name wins over the configuration. Otherwise a new configuration could change or
  // remove a level that the player has already been shown.
  if (_shown && _shown->Level == level) return _shown->LevelName;
  const RescueLevelDatum* datum = Data().TryGetRescueLevelAt(level);
  return datum ? std::optional(datum->LevelName) : std::nullopt;
}

bool RescueFeatureService::HasPendingRescueLevelForCurrentLevel() const {
  // The mark in the inventory and the one on this device both hold a level number, so they lose
  // their effect by themselves when the player moves on to the next level.
  return InventoryService::Instance().GetItemAmount(InventoryType::LastCompletedRescueLevel) != CurrentLevel() &&
         GivenUpAt() != CurrentLevel() && LevelNameAt(CurrentLevel());
}

// A player's first rescue level is always the one that explains the others.
std::unique_ptr<RescueLevelData> RescueFeatureService::TryGetLoadableRescueLevelData(const std::string& name) const {
  const std::string wanted = HasSeenTutorial() ? name : RescueLevelDataUtils::RescueTutorialLevelName;
  auto level = RescueLevelDataService::GetRescueLevelData(wanted);
  if (!level) {
    LogManager::LogWarning(LogTag::RescueLevel, "Rescue level data {} of level {} is not on device yet.", wanted,
                           CurrentLevel());
    return nullptr;
  }
  // The layout comes from the file and not from the configuration, so without the file it is not
  // even known which bundles to look for.
  const auto layout = RescueLevelDataUtils::GetLayoutType(level->layouttype());
  if (RescueAssetManagementService::AreAssetsDownloaded(layout, level->name())) return level;
  LogManager::LogWarning(LogTag::RescueLevel, "Rescue level dlc is not on the device for layout type {} of level {}.",
                         RescueLevelDataUtils::NameOf(layout), CurrentLevel());
  return nullptr;
}
bool RescueFeatureService::WillShowRescueLevelForCurrentLevel() const {
  // The name can be dereferenced because the first condition has already made sure that there is
  // one.
  return HasPendingRescueLevelForCurrentLevel() && TryGetLoadableRescueLevelData(*LevelNameAt(CurrentLevel()));
}
bool RescueFeatureService::IsRescueLevelReadyForCurrentLevel() const {
  // No file is read here. The loaded index is enough, because a level is loaded for one player
  // level only.
  return HasPendingRescueLevelForCurrentLevel() &&
         RescueLevelDataService::Instance().LoadedLevelIndex() == CurrentLevel();
}

bool RescueFeatureService::TryLoadRescueLevel() {
  const int level = CurrentLevel();
  if (HasPendingRescueLevelForCurrentLevel())
    if (auto data = TryGetLoadableRescueLevelData(*LevelNameAt(level))) {
      const auto layout = RescueLevelDataUtils::GetLayoutType(data->layouttype());
      // The name is copied because the data is moved away below. It is the name in the file, which
      // for a first rescue level is the tutorial's and not the configured one.
      const std::string name = data->name();
      // A paid level comes again only after another phone's inventory has replaced this one's. Then it pays again.
      if (!_shown || _shown->Level != level || !_shown->Reward)
        _shown = {level, name, Data().TryGetReward(layout, level)};
      // _shown is filled before this call, and a repeated load for the same level keeps a reward
      // that is still unpaid.
      RescueLevelDataService::Instance().LoadRescueLevel(name, std::move(data));
      return true;
    }
  const int seen = InventoryService::Instance().GetItemAmount(InventoryType::LastCompletedRescueLevel);
  // Nothing is written or logged for a level that has been dealt with already.
  if (seen == level || GivenUpAt() == level) return false;
  if (LevelNameAt(level))
    LogManager::LogInfo(LogTag::RescueLevel, "Rescue level of level {0} cannot be shown, marking it as seen.", level);
  else
    LogManager::LogInfo(LogTag::RescueLevel, "Level {0} is not a rescue level.", level);
  // From here on HasPendingRescueLevelForCurrentLevel says no on this device until the current
  // level changes, even if the files arrive in the meantime.
  GivenUpAt.Set(level);
  return false;
}
void RescueFeatureService::MarkRescueLevelAsSeen() {
  auto& inventory = InventoryService::Instance();
  if (inventory.GetItemAmount(InventoryType::LastCompletedRescueLevel) != CurrentLevel())
    inventory.SetItemAmount(InventoryType::LastCompletedRescueLevel, CurrentLevel());
}

std::set<std::string> RescueFeatureService::GetUpcomingRescueLevelNames(int amount) const {
  const bool isSeen =
      InventoryService::Instance().GetItemAmount(InventoryType::LastCompletedRescueLevel) == CurrentLevel();
  // The flag counts as 0 or 1. With level 40 and an amount of 15 this covers 40 to 55, or 41 to 56
  // if the rescue level of 40 has been seen. A level name that the loop repeats appears once in
  // the set.
  const int first = CurrentLevel() + isSeen;
  std::set<std::string> names;
  for (int level = first; level <= first + amount; ++level)
    if (const auto name = LevelNameAt(level)) names.insert(*name);
  return names;
}

RescueFeatureService::UpcomingLayouts RescueFeatureService::GetUpcomingLayouts() const {
  UpcomingLayouts upcoming;
  const auto add = [&](const std::string& name) {
    const auto data = RescueLevelDataService::GetRescueLevelData(name);
    const auto layout = data ? RescueLevelDataUtils::GetLayoutType(data->layouttype()) : RescueLevelLayoutType::None;
    if (layout != RescueLevelLayoutType::None) upcoming.Types.insert(layout);
    // One missing file makes the whole answer incomplete, which keeps RescueAssetManagementService
    // from deleting bundles.
    upcoming.AreAllKnown &= bool(data);
  };
  // The current level is included even if its rescue level has been seen, so its bundles are still
  // wanted until the player moves on.
  for (int level = CurrentLevel(); level <= CurrentLevel() + DownloadThreshold(); ++level)
    if (const auto name = LevelNameAt(level)) add(*name);
  // The tutorial replaces the first rescue level of a new player, so its layout is needed as well,
  // but only if a known layout is coming up at all.
  if (!upcoming.Types.empty() && !HasSeenTutorial()) add(RescueLevelDataUtils::RescueTutorialLevelName);
  return upcoming;
}

std::optional<RewardData> RescueFeatureService::TryGetCurrentReward() const {
  // The reward belongs to one player level; once the current level has moved on, there is none.
  return _shown && _shown->Level == CurrentLevel() ? _shown->Reward : std::nullopt;
}

void RescueFeatureService::OnRescueStart() {
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnRescueLevelStart);
}
void RescueFeatureService::OnRescueWon() {
  // The reward is a copy, and the claim below captures it by value, so clearing _shown does not
  // touch it.
  if (const auto reward = TryGetCurrentReward()) {
    _shown->Reward = {};  // it is paid only once
    LevelWonClaimSortService::Instance().RegisterClaimOperation(LevelWonClaimSortOrder::HomeCrate, [reward] {
      ClaimService::Instance().ClaimReward(*reward, [] {}, {.Reason = ClaimReason{ClaimName}});
      // The dialog is registered from inside the claim operation, after the reward has been
      // claimed, so it does not depend on _shown any more.
      DialogFlowTask::Register(MainSceneFlowTaskOrder::RescueLevelWonAnimation, [reward] {
        GenericRewardFlowController::Start("Dialogs/Rescue/RescueRewardClaimDialog",
                                           {.Rewards = {*reward}, .Claim = ClaimName, .ShouldAddDelayedRewards = true});
      });
    });
  }
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnRescueLevelWon);
  TryRegisterMainSceneFlowTasks();
}
void RescueFeatureService::OnRescueLevelFail() {
  ++_failCount;
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnRescueLevelLost);
}

void RescueFeatureService::TryRegisterMainSceneFlowTasks() {
  PackJourneyService::Instance().TryRegisterPackJourneyShowItemFlowTask();
  MainSceneTutorialService::TryRegisterLevelWonTutorials(CurrentLevel());
  MainSceneTutorialService::Instance().TryRegisterEventTutorial();
}

void RescueFeatureService::OpenNextSceneAfterRescueLevel() {
  if (CurrentLevel() <= LevelDependencies::FtueSkipMainSceneMaxLevel) {
    // The home screen is skipped here, so the tasks that were registered for it are dropped. If
    // the match level cannot be loaded, the player goes home after all.
    FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Clear();
    if (LevelDataService::Instance().LoadCurrentLevel()) return Scenes::Instance().OpenGameplayScene();
  }
  Scenes::Instance().OpenMainScene();
}
}  // namespace game
