#include "events/treasurecave/TreasureCaveEventService.h"

#include <algorithm>
#include <cmath>

#include "backend/GameBackendService.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "events/DefaultEventDisplayService.h"
#include "events/SetupEvents.h"
#include "events/treasurecave/TreasureCaveAnalytics.h"
#include "events/treasurecave/TreasureCaveBots.h"
#include "events/treasurecave/TreasureCaveCommands.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "events/treasurecave/TreasureCaveLevels.h"
#include "events/treasurecave/TreasureCaveRecord.h"
#include "events/treasurecave/TreasureCaveTokenView.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "foundation/scopes/LoadingPicture.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/ClaimService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum TreasureCaveEventState;

namespace {
const Listed<LiveEvent> Event{{LiveEvent::Place::TreasureCave, InitializeService<TreasureCaveEventService>}};
const Listed<HomeDisplay> Tile{EventTile{.Type = DisplayType::TreasureCave,
                                         .EventType = EventType::TreasureCave,
                                         .Template = "TreasureCaveEventDisplay",
                                         .LockedTemplate = "TreasureCaveLockedDisplay",
                                         .Name = "treasure_cave"}
                                   .Listing()};
const Listed<DisplayLesson> Lesson{
    {DisplayLesson::Place::TreasureCave, EventType::TreasureCave, DisplayType::TreasureCave}};

const Listed<LoadingPicture> Picture{{LoadingPicture::Place::TreasureCave, []() -> std::shared_ptr<Sprite> {
  const auto* cave = TreasureCaveEventService::Find();
  if (!cave || !cave->ShouldShowTreasureCaveLoading()) return nullptr;
  return Resources::Instance().Load<Sprite>("Backgrounds/TreasureCaveLoadingBackground");
}}};

constexpr int Lost = -1;  // instead of a win streak

int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
// The level that was begun last belongs to this try.
bool IsInCache(const TreasureCaveMetaEntity& meta) {
  return GameplayCacheService::Instance().TreasureCave == GameplayCacheData::EventMark{meta.Id, meta.TryCount};
}
}  // namespace

int TreasureCaveEventService::UnlockLevel() const {
  return LevelDependencies::TreasureCave;
}

// The event's state.

TreasureCaveEventState TreasureCaveEventService::GetState() const {
  const Row event = CurrentEvent();
  if (!event) return NotAvailable;
  if (event->SeenState == IndicatorState::NotShown) return NotShown;
  const Meta meta = CurrentMeta();
  if (!meta) return WaitingForJoin;
  if (meta->IsEventBlocked) return NotAvailable;
  if (InventoryService::Instance().CurrentLevel() < UnlockLevel()) return WaitingForLevelRequirement;
  if (meta->IsOnChallenge) {
    const int streak = WinStreak();
    if (streak == TotalStepCount()) return ChallengeWon;
    return streak == Lost || ChallengeRemainingTime() <= 0 ? ChallengeLost : Playing;
  }
  if (meta->IsEventWon || !IsRemainingTimeEligibleToJoinChallenge()) return Finished;
  if (meta->IsWaitingForTutorial) return WaitingForTutorial;
  return GetRemainingCooldownDuration() > 0 ? WaitingForCooldown : WaitingForStart;
}
void TreasureCaveEventService::UpdateState() {
  const auto state = GetState();
  if (state == _state) return;
  LogManager::LogInfo(LogTag::TreasureCave, "Treasure cave state changed from {0} to {1}!", EnumText(_state),
                      EnumText(state));
  _state = state;
  if (state == ChallengeLost) TreasureCaveLevels::TryCleanLevelModification(*CurrentEventData());
  OnCurrentEventChanged();
}
int TreasureCaveEventService::WinStreak() const {
  const Meta meta = CurrentMeta();
  return _isLevelRunning && IsInCache(*meta) ? GameplayCacheService::Instance().TreasureCaveWinStreak
                                             : meta->LevelWinStreak;
}
// The last try and its cooldown must be over before the event is.
bool TreasureCaveEventService::IsRemainingTimeEligibleToJoinChallenge() const {
  return RemainingTime() >= 1 && GetRemainingCooldownDuration() < RemainingTime();
}

bool TreasureCaveEventService::IsOpenAndAvailable() {
  static constexpr TreasureCaveEventState closed[] = {NotAvailable, NotShown, WaitingForJoin, Finished, ChallengeLost};
  return std::ranges::find(closed, GetState()) == std::end(closed);
}
bool TreasureCaveEventService::ShouldShowTutorial() {
  return IsWaitingForTutorial() && CurrentMeta()->IsWaitingForFingerTutorial;
}
void TreasureCaveEventService::SetTutorialAsShown() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->IsWaitingForFingerTutorial = false;
  Store(meta);
}
bool TreasureCaveEventService::IsJoinDialogSeenForEvent() const {
  const Row event = CurrentEvent();
  return event && event->SeenState == IndicatorState::Seen;
}

int TreasureCaveEventService::CurrentStep() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->CurrentStep : 0;
}
int TreasureCaveEventService::TotalStepCount() const {
  const auto* event = CurrentEventData();
  return event ? event->TotalStepCount() : 0;
}
int TreasureCaveEventService::TryCount() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->TryCount : 0;
}
int TreasureCaveEventService::CurrentSegmentIndex() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->SegmentIndex : 0;
}
bool TreasureCaveEventService::ShouldShowInfoDialogAfterProgress() const {
  const auto state = GetState();
  return ((state == Playing || IsChallengeWon()) && _lastSeenStep < CurrentStep()) || state == ChallengeLost;
}
int TreasureCaveEventService::GetPlayerCount(int step) const {
  const Meta meta = CurrentMeta();
  return (meta ? meta->GetOpponentCount(step - 1) : TreasureCaveBots::InitialBotCount) + 1;
}
std::vector<ProfileViewModel> TreasureCaveEventService::GetBots() const {
  const Meta meta = CurrentMeta();
  if (!meta) return {};
  const int startLevel = InventoryService::Instance().CurrentLevel() - meta->CurrentStep;
  const int seed = TreasureCaveBots::CreateSeed(meta->Id, meta->TryCount, UserService::Instance().UserId());
  return TreasureCaveBots::GenerateBots(seed, startLevel, meta->AvatarIdWhenEventStarted);
}

int64_t TreasureCaveEventService::ChallengeRemainingTime() const {
  const Meta meta = CurrentMeta();
  return meta ? meta->ChallengeEndTime - Now() : 0;
}
int64_t TreasureCaveEventService::CooldownDurationToJoin() const {
  const auto* event = CurrentEventData();
  return event ? int64_t(event->CooldownDurationInMinutes()) * 60 : 0;
}
int TreasureCaveEventService::RewardAmount() const {
  const auto* event = CurrentEventData();
  return event ? event->RewardAmount() : 0;
}
// Rounded up to a multiple of five coins.
int TreasureCaveEventService::GetWinnerPrizeAmount(int winnerCount) const {
  return int(std::ceil(float(RewardAmount()) / float(std::max(winnerCount, 1)) / 5)) * 5;
}

// Choosing the event.

void TreasureCaveEventService::Initialize() {
  EventServiceBase::Initialize();
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateState(); }});
}
bool TreasureCaveEventService::IsOverForPlayer() {
  const auto state = GetState();
  return state == NotAvailable || (state == Finished && !SetTreasureCaveCommand::IsOvertaken(CurrentEventId()));
}
void TreasureCaveEventService::ChooseEvent() {
  const int before = CurrentEventId();
  if (!TryChooseEvent(LogTag::TreasureCave, "Treasure cave event entry for latest joined meta entry is null!"))
    return UpdateState();
  _lastSeenStep = CurrentStep();
  UpdateState();
  const int now = CurrentEventId();
  if (now == before) return;
  OnCurrentEventChanged();
  if (now != 0 && !CurrentMeta())
    GameBackendService::Instance().Send(std::make_shared<GetTreasureCaveInfoCommand>(now));
}
void TreasureCaveEventService::OnCatalogueStored(bool) {
  ChooseEvent();
  if (const Meta meta = CurrentMeta()) {
    TreasureCaveRecord::BlockWhenChanged(*meta, *CurrentEventData());
    Store(meta);
  }
}
void TreasureCaveEventService::OnCurrentEventShown() {
  UpdateState();
  TryJoin();
}
void TreasureCaveEventService::TryJoin() {
  if (GetState() == WaitingForJoin)
    GameBackendService::Instance().Send(std::make_shared<JoinTreasureCaveCommand>(CurrentEventId()));
}

void TreasureCaveEventService::OnMainSceneInitialize() {
  if (std::exchange(_isLevelRunning, false)) TakeStreakBack();
  ChooseEvent();
  TryJoin();
  if (SetTreasureCaveCommand::IsOvertaken(CurrentEventId())) OnFullSync();
  TryFinishChallengeIfLost();
  if (IsOnChallenge()) TreasureCaveTokenView::FillPools(MainScenePoolingService::Instance());
}
// The server has ended a level by reopening the home screen: the player has not lost.
void TreasureCaveEventService::TakeStreakBack() {
  const Meta meta = CurrentMeta();
  if (!meta || !meta->IsOnChallenge || meta->LevelWinStreak != Lost || !IsInCache(*meta)) return;
  meta->LevelWinStreak = GameplayCacheService::Instance().TreasureCaveWinStreak;
  StoreAndSend(meta);
}
void TreasureCaveEventService::OnFullSync() {
  if (const int eventId = CurrentEventId())
    GameBackendService::Instance().Send(std::make_shared<GetTreasureCaveInfoCommand>(eventId));
}
// A level goes on after the game was killed. It belongs to the challenge only if that is still the same one.
void TreasureCaveEventService::OnGameStateLoaded() {
  ChooseEvent();
  const Meta meta = CurrentMeta();
  if (!meta || !meta->IsOnChallenge || meta->LevelWinStreak != Lost) return;
  _isLevelRunning = GameplayCacheService::Instance().ShouldLoadTreasureCaveData(meta->Id, meta->TryCount);
  if (!IsPlaying()) {
    _isLevelRunning = false;
    SetCurrentEvent(nullptr);
  }
  UpdateState();
}

// Levels.

// The row says that the level is lost until it is won: nobody saves his place by closing the game.
void TreasureCaveEventService::OnLevelStart() {
  TryFinishChallengeIfLost();
  CountForJoinPopup(TreasureCaveJoinPopup::Behaviour::Try);
  if (!IsPlaying()) return;
  const Meta meta = CurrentMeta();
  auto& cache = GameplayCacheService::Instance();
  cache.TreasureCaveWinStreak = meta->LevelWinStreak;
  cache.SetTreasureCaveEventInfo(meta->Id, meta->TryCount);
  _isLevelRunning = true;
  meta->LevelWinStreak = Lost;
  StoreAndSend(meta);
}
void TreasureCaveEventService::OnLevelWon(int) {
  CountForJoinPopup(TreasureCaveJoinPopup::Behaviour::Win);
  const bool isStepWon = _isLevelRunning && IsPlaying();
  const int streak = isStepWon ? WinStreak() + 1 : Lost;
  _isLevelRunning = false;
  if (!isStepWon) return UpdateState();
  const Meta meta = CurrentMeta();
  meta->LevelWinStreak = meta->CurrentStep = streak;
  if (streak < TotalStepCount())
    TreasureCaveLevels::TryModifyCurrentLevel(*CurrentEventData(), meta->SegmentIndex, streak);
  StoreAndSend(meta);
}
void TreasureCaveEventService::OnLevelLost() {
  _isLevelRunning = false;
  UpdateState();
}
void TreasureCaveEventService::OnLevelEnd() {
  const auto showResult = [] { TreasureCaveDialogs::ShowResultDialog(false); };
  const auto isWon = [] { return Instance().IsChallengeWon(); };
  const auto showInvitation = [] { TreasureCaveDialogs::ShowJoinDialog(false); };
  const auto isInvited = [] { return Instance().ShouldRegisterAndCanRunJoinFlowTask(); };
  if (isWon()) DialogFlowTask::Register(MainSceneFlowTaskOrder::TreasureCaveResult, showResult, {.IsAvailable = isWon});
  if (isInvited())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::TreasureCaveJoin, showInvitation, {.IsAvailable = isInvited});
}

// The end of a challenge.

bool TreasureCaveEventService::IsChallengeWon() const {
  return GetState() == ChallengeWon && !SetTreasureCaveCommand::IsInDoubt(CurrentMeta()->Id);
}
void TreasureCaveEventService::TryFinishChallenge() {
  if (IsChallengeWon()) return FinishChallenge(true);
  TryFinishChallengeIfLost();
}
bool TreasureCaveEventService::TryFinishChallengeIfLost() {
  if (!IsChallengeLost()) return false;
  FinishChallenge(false);
  return true;
}
void TreasureCaveEventService::FinishChallenge(bool isWon) {
  GameAnalytics::SendTreasureCaveResultData(GetTreasureCaveInfo());
  const Meta meta = CurrentMeta();
  const int prize = GetWinnerPrizeAmount(GetPlayerCount(meta->CurrentStep));
  // A server that heard of the prize alone would let another device win it again.
  TreasureCaveMetaDao::Instance().Write([&] {
    // The challenge ends after the claim, whose report tells of it, but in the same write, or the prize comes twice.
    if (isWon)
      ClaimService::Instance().ClaimReward({InventoryType::Coin, prize}, [] {},
                                           {.Reason = ClaimReason{"TreasureCaveClaim"}});
    meta->LevelWinStreak = meta->CurrentStep = 0;
    meta->IsEventWon = isWon;
    meta->IsOnChallenge = meta->IsJoinDialogSeen = false;
    meta->ChallengeEndTime = Now();  // the cooldown begins
    TreasureCaveMetaDao::Instance().UpdateEntity(meta);
    GameBackendService::Instance().Send(std::make_shared<SetTreasureCaveCommand>(*meta));
  });
  UpdateState();
}

void TreasureCaveEventService::JoinChallenge(Callback<> onSuccess, Callback<> onFail) {
  GameBackendService::Instance().Send(
      std::make_shared<JoinTreasureCaveChallengeCommand>(CurrentEventId(), std::move(onSuccess), std::move(onFail)));
}

// What the player has seen.

void TreasureCaveEventService::OnAnyEventDialogShown() {
  SetEventIndicatorState(IndicatorState::Seen);
  if (const Meta meta = CurrentMeta(); meta && meta->IsWaitingForTutorial) {
    meta->IsWaitingForTutorial = false;
    StoreAndSend(meta);
  }
  OnCurrentEventChanged();
}
void TreasureCaveEventService::OnJoinDialogShown(bool isByItself) {
  const Meta meta = CurrentMeta();
  _joinPopup.OnDialogShown(*meta);
  if (isByItself) _joinPopup.OnShownByItself(*CurrentEventData(), *meta);
  Store(meta);
}
bool TreasureCaveEventService::ShouldRegisterAndCanRunJoinFlowTask() const {
  return GetState() == WaitingForStart && NetworkUtils::IsThereConnection() &&
         _joinPopup.IsDue(*CurrentEventData(), *CurrentMeta());
}
void TreasureCaveEventService::CountForJoinPopup(TreasureCaveJoinPopup::Behaviour what) {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  _joinPopup.CountLevel(what, *CurrentEventData(), *meta, GetState() == WaitingForStart);
  TreasureCaveMetaDao::Instance().UpdateEntity(meta);
}
}  // namespace game
