// What the duck race asks of the server, and what it makes of the answers.
#include <duckRaceInfoMeta.pb.h>

#include <algorithm>
#include <numeric>

#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/events/RaceRecords.h"
#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/OpponentDaos.h"
#include "events/duckrace/DuckRaceCommands.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/duckrace/DuckRaceLastSeen.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventoryService.h"
#include "player/ServerClaim.h"

namespace game {
using enum DuckRaceServiceState;

namespace {
// The claims that the server has to confirm: the rewards of the race that was the player's win number `win`, and the
// gift for joining the first race.
ServerClaim PrizeOf(int eventId, int win) {
  return {"mine_dash", eventId, win};
}
ServerClaim GiftOf(int eventId) {
  return {"mine_dash_gift", eventId, 0};
}
// When the race ends at the latest: with the event, or when the first opponent has won.
int64_t EndOf(const pb::DuckRaceInfoMeta& info, int64_t eventEnd) {
  const int64_t end = info.endtime() > 0 ? std::min<int64_t>(info.endtime(), eventEnd) : eventEnd;
  int64_t first = INT64_MAX;
  for (const pb::DuckRaceOpponentMeta& opponent : info.opponents().opponents())
    first = std::min(
        first, std::accumulate(opponent.interval().begin(), opponent.interval().end(), int64_t(info.starttime()) + 1));
  if (first > end && first < INT64_MAX)
    LogManager::LogWarning(
        LogTag::DuckRace,
        "First opponent finish time is greater than event end time! No opponents can finish this stage.");
  return std::min(first, end);
}
}  // namespace

void DuckRaceEventService::OnFullSync() {
  if (GetState() == Playing) AskForInfo();
}
void DuckRaceEventService::OnInfoMetaReceived(const pb::DuckRaceInfoMeta& info) {
  // The server may leave out the event's number.
  if (!CurrentEvent() || (info.eventid() != 0 && info.eventid() != CurrentEventId()))
    return LogManager::LogWarning(LogTag::DuckRace, "Received info of another event: {}", info.eventid());
  DuckRaceLastSeen::ResetProgress();
  constexpr int mostRaces = 1'000'000;
  const int tryCount = std::clamp(info.trycount(), 0, mostRaces), winCount = std::clamp(info.wincount(), 0, mostRaces);
  const auto known = CurrentMeta();
  const bool isSameTry = known && known->TryCount == tryCount && known->WinCount == winCount;
  const auto meta = std::make_shared<DuckRaceMetaEntity>(isSameTry ? *known : DuckRaceMetaEntity());
  meta->Id = CurrentEventId();
  meta->Stage = std::clamp(info.stage(), 0, 2);
  meta->State = DuckRaceState(info.state());
  const int maxStep = CurrentEventData()->LevelCount(meta->Stage);
  const int progress = std::clamp(info.progress(), 0, maxStep);
  // Levels that the server has not heard of yet still count.
  const bool isUnheard = isSameTry && IsUnderWay(meta) && known->Sync == SyncState::NeedSync;
  meta->Progress = isUnheard ? std::max(progress, known->Progress) : progress;
  const int64_t end = IsUnderWay(meta) ? EndOf(info, CurrentEvent()->FinishTime) : 0;
  if (!isSameTry) {
    meta->TryCount = tryCount;
    meta->WinCount = winCount;
    meta->StartLevel = std::clamp(info.startlevel(), 0, mostRaces);
    meta->TryStartTime = info.starttime();
    meta->MaxStep = info.maxstep();
    meta->LastPassTime = progress < 1 ? 1 : UserPropertiesDao::Instance().LastLevelWonTime();
  }
  if (meta->TryEndTime == 0 || meta->TryEndTime > end) meta->TryEndTime = end;
  Store(meta, [&] {
    auto& opponents = DuckRaceOpponentDao::Instance();
    if (info.opponents().opponents_size() > 0)
      opponents.InsertOrUpdateOpponents(meta->Id, info.opponents());
    else if (!isSameTry)
      opponents.ClearOpponents(meta->Id);
  });
  if (isUnheard) GameBackendService::Instance().Send(MakeSetStateCommand());
}

// Stores `meta`. If it shows that a prize was claimed, the same write pays the prize, because the answer to the claim
// may have got lost.
void DuckRaceEventService::Store(const std::shared_ptr<DuckRaceMetaEntity>& meta,
                                 const std::function<void()>& alongWith) {
  const auto store = [&] {
    DuckRaceMetaDao::Instance().UpdateEntity(meta);
    if (alongWith) alongWith();
  };
  const int stage = meta->WinCount - 1;
  const std::vector<RewardData> rewards = CurrentEventData()->Rewards(stage);
  if (PrizeOf(meta->Id, meta->WinCount)
          .TryGrant(rewards, store, {.Reason = ClaimReason{"DiviVoriRewardClaim", std::min(stage, 2)}})) {
    _prize = rewards;
    // A dialog that waits for the answer shows the prize at once. Otherwise this task does, even if the result of the
    // race has been shown before.
    DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::DuckRaceResult, &DuckRaceDialogs::ShowPrize,
                                 [] { return DuckRaceEventService::Instance().HasPrize(); });
  } else {
    DuckRaceMetaDao::Instance().Write(store);
  }

  TryGrantStartGift();
  UpdateOpponents();
  OnCurrentEventChanged();
}
void DuckRaceEventService::TryGrantStartGift() {
  const std::vector<RewardData> gift{{InventoryType::UnlimitedLife, 900}};
  const auto meta = CurrentMeta();
  if (!IsUnderWay(meta)) return;
  if (GiftOf(meta->Id).TryGrant(gift, [] {}, {})) _startGift = gift;
}

void DuckRaceEventService::TryJoinEvent(const Callback<bool>& onResult) {
  if (GetState() != WaitingForJoin) return onResult(false);
  const Callback<> onFail{this, [onResult] {
    LogManager::LogError(LogTag::DuckRace, "Couldn't join to Duck Race!");
    onResult(false);
  }};
  const Callback<const pb::DuckRaceInfoMeta&> onSuccess{this, [this, onResult, onFail](const auto& info) {
    if (info.opponents().opponents_size() == 0) return onFail();
    OnInfoMetaReceived(info);
    if (!IsUnderWay(CurrentMeta())) return onFail();
    onResult(true);
    GameAnalytics::SendDiviVoriEnterData(Info());
  }};
  _startGift.clear();  // that of an earlier race, if the home screen closed before it was shown
  const auto meta = CurrentMeta();
  if (meta->TryCount == 0 && GameBackendService::IsThereServer()) GiftOf(meta->Id).Note();
  GameBackendService::Instance().Send(
      std::make_shared<JoinDuckRaceCommand>(meta->Id, meta->TryCount, InventoryService::Instance().CurrentLevel(),
                                            CurrentEventData()->MaxPossibleStep(), onSuccess, onFail));
}

std::shared_ptr<Command> DuckRaceEventService::MakeSetStateCommand() {
  const auto meta = CurrentMeta();
  const Callback<bool> onResult{this, [sent = *meta](bool isHeard) {
    const auto now = DuckRaceMetaDao::Instance().GetMetaEntity(sent.Id);
    if (!isHeard || !now || *now != sent) return;  // more has happened since, and is still to be sent
    now->Sync = SyncState::Synced;
    DuckRaceMetaDao::Instance().UpdateEntity(now);
  }};
  return std::make_shared<SetDuckRaceStateCommand>(*meta, meta->State, 0, onResult);
}
void DuckRaceEventService::TryAddSetStateCommand(CommandList& commands) {
  const auto state = GetState();
  if ((state == Playing || state == WaitingForClaim) && CurrentMeta()->Sync == SyncState::NeedSync)
    commands.push_back(MakeSetStateCommand());
}

void DuckRaceEventService::SendClaim(const Callback<bool>& onResult) {
  const auto meta = CurrentMeta();
  if (!IsUnderWay(meta)) return onResult(false);
  const bool isWon = DidPlayerWin();
  // Offline the claim does not leave this phone, and another one may make it.
  if (isWon && GameBackendService::IsThereServer()) PrizeOf(meta->Id, meta->WinCount + 1).Note();
  const RaceOpponent* const winner = isWon ? nullptr : _opponents.Winner(*meta);
  const Callback<bool> onAnswer{this, [this, claimed = *meta, isWon, onResult](bool isHeard) {
    if (isHeard) OnClaimed(claimed, isWon);
    onResult(isHeard);
  }};
  GameBackendService::Instance().Send(std::make_shared<SetDuckRaceStateCommand>(
      *meta, isWon ? DuckRaceState::ClaimingWin : DuckRaceState::ClaimingLose, winner ? winner->Id : -1, onAnswer));
}
void DuckRaceEventService::OnClaimed(const DuckRaceMetaEntity& claimed, bool isWon) {
  const auto known = CurrentMeta();
  if (!known) return LogManager::LogWarning(LogTag::DuckRace, "Claim command is successful but current meta is null!");
  // This race has already ended in another way.
  if (known->Id != claimed.Id || known->TryCount != claimed.TryCount || known->WinCount != claimed.WinCount ||
      !IsUnderWay(known))
    return;
  const RaceInfo race = Info();
  const bool isSeen = GetState() == WaitingForClaim;
  const auto meta = std::make_shared<DuckRaceMetaEntity>(*known);
  meta->State = IsTimeToJoin() ? DuckRaceState::WaitingForJoin : DuckRaceState::Completed;
  if (isWon) {
    ++meta->WinCount;
    meta->Stage = std::clamp(meta->Stage + 1, 0, 2);
  }
  meta->TryStartTime = meta->TryEndTime = meta->Progress = 0;
  meta->Sync = SyncState::Synced;
  Store(meta);
  DuckRaceLastSeen::Reset();
  if (isSeen) GameAnalytics::SendDiviVoriClaimData(race, isWon ? _prize : std::vector<RewardData>());
  if (isWon && race.Stage >= 2) AppsFlyerService::Instance().SendEvent({.Name = "mine_dash_complete"});
  ChooseEvent();
  if (GetState() == WaitingForJoin) RegisterJoinDialog(true, isWon ? 1 : 0);
}
}  // namespace game
