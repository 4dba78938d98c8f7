// The ranks of the item hunt, and what they pay.
#include <ItemHunt/claimItemHuntResponseMessage.pb.h>
#include <ItemHunt/itemHuntInfoMeta.pb.h>
#include <ItemHunt/itemHuntParticipantMeta.pb.h>

#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/itemhunt/ItemHuntCommands.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "player/UserService.h"
#include "ui/IndicatorView.h"

namespace game {
using enum ItemHuntState;

std::vector<RewardData> ItemHuntEventService::RankRewards(int rank) const {
  const auto* event = CurrentEventData();
  return event ? event->RankRewards(rank) : std::vector<RewardData>();
}

void ItemHuntEventService::ForgetParticipants() {
  _participants.reset();
  _areParticipantsFinal = false;
}
// The list no longer changes when the time is over.
bool ItemHuntEventService::IsListStale() const {
  constexpr int freshFor = 60;
  if (!_participants) return true;
  return State() == WaitingForClaim ? !_areParticipantsFinal
                                    : _participantsTime + freshFor < TimeService::Instance().CurrentTimeInSeconds();
}
// Sorts the list anew, because the player's own progress may be newer than the server's.
int ItemHuntEventService::FindRank() {
  const ItemHuntState state = State();
  if ((state != Playing && state != WaitingForClaim) || !_participants) return 0;
  const auto isPlayer = [id = UserService::Instance().UserId()](const auto& each) { return each.userid() == id; };
  const auto own = std::ranges::find_if(*_participants, isPlayer);
  if (own == _participants->end()) {
    LogManager::LogError(LogTag::ItemHunt, "Current user is not found in participant list when calculating rank.");
    return 0;
  }
  own->set_progress(TotalProgress());
  std::ranges::sort(*_participants, std::greater(),
                    [](const auto& each) { return std::tuple(each.progress(), each.updatetime(), each.userid()); });
  const int rank = int(std::ranges::find_if(*_participants, isPlayer) - _participants->begin()) + 1;
  if (const Meta meta = CurrentMeta(); meta->LastSeenRank != rank) {
    meta->LastSeenRank = rank;
    ItemHuntMetaDao::Instance().UpdateEntity(meta);
    Refresh();
  }
  return rank;
}
void ItemHuntEventService::GetParticipants(Callback<const Participants&> onReceived, Callback<> onFail) {
  const auto show = [this, onReceived, onFail] {
    if (!_participants) return onFail();
    FindRank();
    const Participants participants = *_participants;
    onReceived(participants);
  };
  if (!IsListStale()) return show();
  GameBackendService::Instance().Send(InfoCommand(true, {this, show}, onFail));
}

void ItemHuntEventService::ClaimRank(Callback<int, const std::vector<RewardData>&> onSuccess, Callback<> onFail) {
  if (State() != WaitingForClaim) return onFail();
  const int eventId = CurrentEventId();
  // A player who is not in the list has no rank and claims no prize; only a claim that was noted before is still paid.
  // The list may have been dropped while he looked at his prize: then the rank that he has seen counts.
  const std::vector<ServerClaim> prizes{RankClaim(eventId)};
  if (!_participants || FindRank() > 0) prizes[0].Ask();
  const auto take = [this, eventId, onSuccess, onFail](const pb::ClaimItemHuntResponseMessage& answer) {
    OnClaimed(answer, eventId, onSuccess, onFail);
  };
  GameBackendService::Instance().Send(
      std::make_shared<ClaimItemHuntCommand>(eventId, ClaimItemHuntCommand::Reply(this, take), onFail, prizes));
}
// Returns what has been granted, which is nothing the second time.
std::vector<RewardData> ItemHuntEventService::PayRank(const Meta& meta) {
  const Row event = ItemHuntEventDao::Instance().FindByPrimaryKey(meta->Id);
  const int rank = meta->LastSeenRank;
  const auto rewards = event ? event->Data.As<ItemHuntEventData>().RankRewards(rank) : std::vector<RewardData>();
  const auto mark = [&] {
    meta->IsFinished = true;
    ItemHuntMetaDao::Instance().InsertOrUpdateEntity(meta);
  };
  const bool isPaid = RankClaim(meta->Id).TryGrant(rewards, mark, {.Reason = ClaimReason{"ItemHuntClaim", rank}});
  if (!isPaid) mark();
  return isPaid ? rewards : std::vector<RewardData>();
}

bool ItemHuntEventService::TryFinishUnjoined(bool showMessage) {
  if (State() != WaitingForFinish) return false;
  if (showMessage) Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("event_join_time_finished"));
  const auto take = [this, eventId = CurrentEventId()](const pb::ClaimItemHuntResponseMessage& answer) {
    OnClaimed(answer, eventId, {}, {});
  };
  GameBackendService::Instance().Send(
      std::make_shared<ClaimItemHuntCommand>(CurrentEventId(), ClaimItemHuntCommand::Reply(this, take), Callback<>()));
  return true;
}

ItemHuntInfo ItemHuntEventService::Summary() const {
  const Meta meta = CurrentMeta();
  if (!meta) return {};
  const auto place = BoostPlace();
  ItemHuntInfo info{
      .EventId = meta->Id,
      .GroupId = meta->GroupId,
      .Rank = meta->LastSeenRank,
      .Variant = CurrentEventData()->Variant,
      .TotalProgress = TotalProgress(),
      .CurrentBoostMode = CurrentBoostMode(),
      .CurrentBoostModeIndex = place.Index,
      .IsBoostModeActive = IsBoostModeActive(),
      .BoostModeRemainingTime = BoostModeRemainingTime(),
      .BoostModeProgress = place.Progress,
      .BoostActivationCount = place.ActivationCount,
      .BoostActiveDuration = place.ActiveDuration,
      .ProgressGainedByBoostMode = meta->CollectedItemCount > 0 ? TotalProgress() - meta->CollectedItemCount : 0};
  if (const auto* modes = BoostModes()) {
    info.BoostModes = modes->All();
    info.BoostModeLoopType = modes->LoopType();
  }
  return info;
}
void ItemHuntEventService::OnInfoDialogShown(const std::string& reason) {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->LastSeenNonBoostedProgress = meta->TotalBoostBarProgress;
  ItemHuntMetaDao::Instance().UpdateEntity(meta);
  GameAnalytics::SendItemHuntDialogOpen(Summary(), reason);
}
void ItemHuntEventService::OnResultDialogShown() {
  GameAnalytics::SendItemHuntDialogOpen(Summary(), "event_result");
}

bool ItemHuntEventService::ShouldShowCallToClaim() const {
  return State() == WaitingForClaim && !RankRewards(CurrentRank()).empty();
}
IndicatorData ItemHuntEventService::GetIndicatorData() const {
  const ItemHuntState state = State();
  if ((state == WaitingForStart || state == WaitingForTutorial) && CurrentEvent()->SeenState == IndicatorState::Shown)
    return IndicatorData::RedExclamation();
  return ShouldShowCallToClaim() ? IndicatorData::GreenExclamation() : IndicatorData::Off();
}
}  // namespace game
