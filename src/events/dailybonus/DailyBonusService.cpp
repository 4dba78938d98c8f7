#include "events/dailybonus/DailyBonusService.h"

#include <pingResponseMessage.pb.h>
#include <syncFullResponseMessage.pb.h>

#include <algorithm>
#include <charconv>

#include "abtest/services/DailyBonusAbService.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/ServerNews.h"
#include "database/dao/DailyBonusMetaDao.h"
#include "database/dao/FeatureDataDaos.h"
#include "database/dao/GeneralDao.h"
#include "events/EventType.h"
#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusInfoCommand.h"
#include "events/dailybonus/DailyBonusRewardController.h"
#include "events/rewards/RewardConditions.h"
#include "foundation/logging/LogManager.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/ClaimService.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/UserService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static const Listed<HomeCommands> Report{{HomeCommands::Place::DailyBonus, [](CommandList& commands) {
  DailyBonusService::Instance().TryAddDailyClaimCommand(commands);
}}};

void DailyBonusService::Initialize() {
  ControllerInjectorBase::Initialize();
  constexpr int isOpen = 1;
  auto& news = ServerNews::Instance();
  _pinged = news.Pinged.Subscribe(
      {this, [this](const auto& answer) { InformDailyBonusAvailability(answer.dailybonusstate() == isOpen); }},
      PingOrder::DailyBonus);
  _synced = news.Synced.Subscribe(
      {this, [this](const auto& sync) { InformDailyBonusAvailability(sync.Answer.dailybonusstate() == isOpen); }},
      SyncOrder::DailyBonus);
  _conditionsChanged = RewardConditions::Instance().Changed.Subscribe({this, [this] { OnRewardsChanged(); }});
}

int DailyBonusService::GetDailyBonusId() {
  constexpr int64_t firstDay = 1'696'118'400, day = 86'400;  // 1 October 2023
  const int64_t days = (TimeUtils::CurrentUtcTimeInSeconds() - firstDay) / day;
  return days < 1 ? -1 : int(days);
}
bool DailyBonusService::IsEligible() const {
  return _isDailyBonusAvailable && !DailyBonusMetaDao::Instance().NeedSyncDailyBonus() &&
         DailyBonusAbService::Instance().IsDailyBonusEnabled();
}
bool DailyBonusService::IsLevelRequirementHasPassed() {
  return InventoryService::Instance().CurrentLevel() >= LevelDependencies::DailyBonus;
}
bool DailyBonusService::ShouldShowTutorial() const {
  return IsDailyBonusAvailable() && !GeneralDao::Instance().DidShowEventTutorialBefore(EventType::DailyBonus);
}

// Until the server has heard of a claim, what it says of the bonus is ignored.
void DailyBonusService::InformDailyBonusAvailability(bool isAvailable) {
  const bool isWaiting = DailyBonusMetaDao::Instance().NeedSyncDailyBonus();
  LogManager::LogInfo(LogTag::DailyBonus, "Daily Bonus availability: {0}, Waiting for old Daily Bonus to claim: {1}",
                      isAvailable ? "True" : "False", isWaiting ? "True" : "False");
  if (!isWaiting) _isDailyBonusAvailable = isAvailable;
  OnDailyBonusStateUpdated();
}
void DailyBonusService::UpdateDailyBonusStatus(bool isAvailable) {
  StoreClaim(true);
  InformDailyBonusAvailability(isAvailable);
}
const DailyBonusFeatureData& DailyBonusService::Settings() {
  return DailyBonusFeatureDao::Instance().LocalData().As<DailyBonusFeatureData>();
}
void DailyBonusService::OnDailyBonusDataReceived(const std::string& json, int version) {
  if (!json.empty()) DailyBonusFeatureDao::Instance().TrySetRemoteData(json, version);
}

// Settings that the server sends during a day are used from the next day on.
void DailyBonusService::OnMainSceneInitialize() {
  auto& meta = DailyBonusMetaDao::Instance();
  const int today = GetDailyBonusId();
  if (meta.DailyBonusId() == today) return OfferAgain();
  _tryCountSinceDailyBonusSeen = 0;  // or today's first opening, which is due after an exact number, might never come
  meta.Write([&] {
    meta.DailyForceShownCount.Set(0);
    meta.DailyBonusId.Set(today);
    DailyBonusFeatureDao::Instance().SyncData();
  });
  if (!_isDailyBonusAvailable) GameBackendService::Instance().Ping();  // only the server can open the new day's bonus
  OnDailyBonusStateUpdated();
}

// After some tries at levels the board opens by itself.
void DailyBonusService::OnLevelEnd() {
  const int shown = DailyBonusMetaDao::Instance().DailyForceShownCount();
  const DailyBonusFeatureData& settings = Settings();
  const std::vector<int>& intervals = settings.ForceShowLevelTryIntervals;
  if (!IsDailyBonusAvailable()) return;
  const int tries = ++_tryCountSinceDailyBonusSeen;
  if (shown >= settings.DailyForceShowCap || intervals.empty()) return;
  const bool isDue = shown < int(intervals.size()) ? tries == intervals[size_t(shown)]
                                                   : intervals.back() > 0 && tries % intervals.back() == 0;
  if (isDue) TryRegisterForceShow(false);
}
// On days with many events the bonus has no tile. Whoever has closed the board, or was called away from it, would then
// find no way back. The same holds if an earlier popup led him into the next level before the board had its turn.
void DailyBonusService::OfferAgain() {
  const auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  if (lane.Find(int(MainSceneFlowTaskOrder::DailyBonusForceShow), {.Upcoming = true})) return;  // its turn is now
  const int shown = DailyBonusMetaDao::Instance().DailyForceShownCount(), cap = Settings().DailyForceShowCap;
  const int patience = 3 * std::max(shown - cap + 1, 1);  // who closes it again and again is asked less and less
  const std::vector<int>& intervals = Settings().ForceShowLevelTryIntervals;
  const bool isMissed = shown < int(intervals.size()) && _tryCountSinceDailyBonusSeen > intervals[size_t(shown)];
  if (cap > 0 && (shown >= cap || isMissed) && _tryCountSinceDailyBonusSeen >= patience) TryRegisterForceShow(true);
}
void DailyBonusService::TryRegisterForceShow(bool onlyWithoutTile) {
  LogManager::LogInfo(LogTag::DailyBonus, "Registering force show task, try count since session start: {0}",
                      _tryCountSinceDailyBonusSeen);
  // While the lesson is due, it comes first, and leads to the board as well. Without a tile there is no lesson.
  const auto isAvailable = [this, onlyWithoutTile] {
    const auto* tile = MenuDisplayService::Instance().FindDisplay(DisplayType::DailyBonus);
    return IsDailyBonusAvailable() && !((onlyWithoutTile || ShouldShowTutorial()) && tile && tile->Active());
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::DailyBonusForceShow, [] { DailyBonusClaimDialog::Open(true); },
                           {.Turn = {.DelayBeforeRunSeconds = 1}, .IsAvailable = isAvailable});
}

std::optional<DailyBonusStateData> DailyBonusService::Board() {
  auto board = DailyBonusStateData::Deserialize(DailyBonusMetaDao::Instance().DailyBonusLastState());
  return board && board->Id == GetDailyBonusId() ? board : std::nullopt;
}
void DailyBonusService::StoreBoard(const DailyBonusStateData& board) {
  DailyBonusMetaDao::Instance().DailyBonusLastState.Set(board.Serialize());
}
TarvoXorShiftRandom DailyBonusService::GetDailyBonusRandom(int dailyBonusId) {
  const unsigned counter = unsigned(DailyBonusMetaDao::Instance().DailyBonusSeedCounter());
  return TarvoXorShiftRandom(int(unsigned(dailyBonusId) + counter + unsigned(UserService::Instance().UserId())));
}

DailyBonusStateData DailyBonusService::OpenBoard(bool isForceShown) {
  auto& meta = DailyBonusMetaDao::Instance();
  if (isForceShown) meta.DailyForceShownCount.Set(meta.DailyForceShownCount() + 1);
  GeneralDao::Instance().SetEventTutorialAsShown(EventType::DailyBonus);
  _tryCountSinceDailyBonusSeen = 0;

  const int today = GetDailyBonusId();
  const auto known = Board();
  if (known && known->IsWhole() && std::ranges::all_of(known->BoardRewards, DailyBonusRewardController::CanBeWon)) {
    LogManager::LogInfo(LogTag::DailyBonus, "Using existing DailyBonusStateData for id {0}", today);
    return *known;
  }
  LogManager::LogInfo(LogTag::DailyBonus, "Creating new DailyBonusStateData for id {0}", today);
  auto random = GetDailyBonusRandom(today);
  DailyBonusStateData board{.Id = today, .BoardRewards = DailyBonusRewardController::GetDailyBonusRewards(random)};
  StoreBoard(board);
  OnDailyBonusStateUpdated();
  return board;
}

void DailyBonusService::StoreClaim(bool isSynced) {
  auto& meta = DailyBonusMetaDao::Instance();
  meta.Write([&] {
    meta.DailyBonusClaimTime.Set(std::to_string(TimeUtils::CurrentUtcTimeInSeconds()));
    meta.NeedSyncDailyBonus.Set(!isSynced);
  });
}
// Lives for which there is no room go to the inbox. The same write deletes the board and changes the seed of the next
// one, so that nobody wins twice, or loses what he has won, by closing the game.
bool DailyBonusService::ClaimDailyBonus(const RewardData& reward) {
  auto& meta = DailyBonusMetaDao::Instance();
  if (meta.NeedSyncDailyBonus() || !_isDailyBonusAvailable) return false;  // another phone may have claimed it
  RewardData direct = reward;
  if (reward.RewardType == InventoryType::Life)
    direct.Amount = std::clamp(LifeService::Instance().GetLivesNeededToFull(), 0, reward.Amount);
  const int toInbox = reward.Amount - direct.Amount;
  const auto mark = [&] {
    StoreClaim(false);
    meta.DailyBonusLastState.Set("");
    meta.DailyBonusSeedCounter.Set(meta.DailyBonusSeedCounter() + 1);
    if (toInbox == 0) return;
    // The inbox does not count them before the player has seen them arrive there.
    InboxService::Instance().UpdateDelayedInboxLifeCount(toInbox);
    InboxService::Instance().AddInboxLife(toInbox, InboxSourceType::DailyBonus, "", -1);
  };
  ClaimService::Instance().ClaimReward(
      direct, mark, {.Reason = ClaimReason{"DailyBonusClaim"}, .IsSeenArriving = true, .IsGivenOnce = true});
  LifeService::Instance().UpdateCurrentLifeStates();
  OnDailyBonusStateUpdated();
  GameBackendService::Instance().Send(std::make_shared<DailyBonusInfoCommand>());
  return true;
}

int64_t DailyBonusService::GetClaimDuration() const {
  const std::string stored = DailyBonusMetaDao::Instance().DailyBonusClaimTime();
  int64_t claimTime = 0;
  std::from_chars(stored.data(), stored.data() + stored.size(), claimTime);
  const int64_t duration = TimeUtils::CurrentUtcTimeInSeconds() - claimTime;
  LogManager::LogInfo(LogTag::DailyBonus, "Claim request send, Claim Time: {0}, Duration: {1}", claimTime, duration);
  return duration;
}
void DailyBonusService::TryAddDailyClaimCommand(CommandList& commands) const {
  if (DailyBonusMetaDao::Instance().NeedSyncDailyBonus()) commands.push_back(std::make_shared<DailyBonusInfoCommand>());
}
}  // namespace game
