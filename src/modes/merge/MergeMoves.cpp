// What the player does on the board, and what it brings him.
#include <algorithm>

#include "analytics/attribution/AppsFlyerService.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "foundation/logging/LogManager.h"
#include "modes/merge/DelimitedIntPairStore.h"
#include "modes/merge/MergeAnalytics.h"
#include "modes/merge/MergeCommands.h"
#include "modes/merge/MergeEventService.h"
#include "player/PaidClaims.h"
#include "player/RewardUtils.h"

namespace game {
using Move = MergeEventService::Move;

// Builds the board afresh from the stored text. A record and event data must exist: Play asks
// CanPlay first, which rules out a missing record.
MergeBoard MergeEventService::Board() const {
  const Record record = CurrentMeta();
  return MergeBoard(record->BoardData, *CurrentEventData(), record->IsWaitingForRewardTutorial);
}
bool MergeEventService::IsInDoubt() const {
  const Record record = CurrentMeta();
  return record && SetMergeStateCommand::IsInDoubt(record->Id);
}
// A completed board refuses every move: all that lay on it has been paid.
bool MergeEventService::CanPlay() const {
  const Record record = CurrentMeta();
  return record && record->HasSeenJoinDialog && !record->IsCompleted && !IsInDoubt();
}

// Finds open items above the highest level noted for their tree, and raises that level at once.
// With level 2 noted and two open items of level 3, only the first is reported, because 3 is
// already noted when the second comes up. It changes only the given record; the caller has to
// store it.
std::vector<int> MergeEventService::NoteSeen(MergeEventMetaEntity& record, const MergeBoard& board) {
  std::vector<int> found;
  for (const glm::ivec2 cell : MergeBoard::AllCells()) {
    if (!board.CanLift(cell)) continue;
    const int item = board.At(cell)->Id, tree = MergeEventUtils::GetTreeId(item);
    const int level = MergeEventUtils::GetItemLevel(item);
    if (level <= DelimitedIntPairStore::GetValue(record.LastSeenTreeIndices, tree)) continue;
    record.LastSeenTreeIndices = DelimitedIntPairStore::SetValue(record.LastSeenTreeIndices, tree, level);
    found.push_back(item);
  }
  return found;
}

// Makes a move and stores it in one write. `pay` takes what it costs and gives what it pays, except for steps of the
// main tree.
Move MergeEventService::Play(const std::function<MergeBoard::Story(MergeBoard&)>& play,
                             const std::function<void(Move&)>& pay) {
  if (!CanPlay()) return {};
  MergeBoard board = Board();
  Move move{play(board)};
  // An empty story means that the board has refused the move. Returning here keeps it free of
  // charge, because `pay` has not run yet.
  if (move.Story.empty()) return move;
  MergeEventMetaDao::Instance().Write([&] {
    const Record record = CurrentMeta();
    record->BoardData = board.Text();
    // The flag must go from the record, because the next board is built from it and would throw a
    // chest twice again. From now on RewardsOf gives the rewards of the lesson.
    if (std::ranges::count(move.Story, MergeBoard::Happening::TwinThrown, &MergeBoard::Happening::What)) {
      record->IsWaitingForRewardTutorial = false;
      _isRewardTutorialActive = true;
    }
    move.NewItems = NoteSeen(*record, board);
    // Stored before anything is paid, because takeEnergy and End fetch the record again through
    // CurrentMeta, and End reads the board from it.
    Store(record);
    // The cost is taken before the steps are paid: the last step ends the event, and End converts
    // whatever energy is left then.
    if (pay) pay(move);
    PaySteps(move, board.Stage());
  });
  const auto& first = move.Story.front();
  if (first.What == MergeBoard::Happening::Merged)
    LogManager::LogInfo(LogTag::Merge, "Current Board Data {}", CurrentMeta()->BoardData);
  // After a merge, older items may throw into the freed cell too. Only throws that start at the
  // merged item's cell are its own.
  const auto isThrownByFirst = [&first](const MergeBoard::Happening& each) {
    return each.What == MergeBoard::Happening::Thrown && each.From == first.To;
  };
  if (first.What == MergeBoard::Happening::Merged && std::ranges::any_of(move.Story, isThrownByFirst))
    GameAnalytics::SendMergeItemScatterEvt(first.Now.Id);
  return move;
}
void MergeEventService::PaySteps(Move& move, int stage) {
  const auto& event = *CurrentEventData();
  const PaidClaims paid("merge", CurrentEventId());
  // Starts after the last step kept as paid. With 2 kept and stage 4, steps 3 and 4 are paid; with
  // stage 2, none is. Each claim keeps its own step, so that a later move does not pay it again.
  for (int step = int(paid.Kept()) + 1; step <= stage; ++step) {
    ClaimService::Instance().ClaimRewards(event.StepRewards(step), [&] { paid.Keep(step); },
                                          {.Reason = ClaimReason{StageClaim(step), step}});
    move.Steps.push_back(step);
    GameAnalytics::SendMergeStageClaimEvt();
  }
  // End sends the state itself, so it is sent here only if the event goes on.
  move.IsEventOver = stage >= event.StepCount();
  if (move.IsEventOver)
    End();
  else if (!move.Steps.empty())
    SendState();
}

Move MergeEventService::Drop(glm::ivec2 from, glm::ivec2 onto, const MergeBoard::IsFree& isFree) {
  return Play([&](MergeBoard& board) { return board.Drop(from, onto, isFree); });
}
Move MergeEventService::ThrowWaiting(const MergeBoard::IsFree& isFree) {
  return Play([&](MergeBoard& board) { return board.ThrowWaiting(isFree); });
}
Move MergeEventService::Generate(const MergeBoard::IsFree& isFree, bool isForLesson) {
  if (EnergyCount() < 1) return {};
  const auto& event = *CurrentEventData();
  const auto random = [](int below) { return Random::Instance().Int(0, below); };
  // The lesson needs a predictable item, so nothing is drawn at random for it.
  const auto item = isForLesson ? MergeEventData::Newcomer{MergeEventData::FallbackItem}
                                : event.Generate(MergeEventData::MainGeneratorId, CurrentStage(), random);
  // Runs as `pay` inside the write of Play, so a full board costs no energy. Both counts go down
  // together: from 5, each becomes 4.
  const auto takeEnergy = [&](Move&) {
    const Record record = CurrentMeta();
    record->LastSeenEnergyCount = --record->EnergyCount;
    Store(record);
    // Used energy alone is not worth a message each time.
    constexpr int many = 10;
    constexpr double longAgo = 10;
    // The use is counted in the first test, so that it counts whichever test decides. The tenth
    // use, a long silence or the lesson sends the state.
    if (++_energyUsedSince >= many || Clock::Instance().RealTime() - _stateSentAt >= longAgo || isForLesson)
      SendState();
  };
  const Move move = Play([&](MergeBoard& board) { return board.Generate(item, isFree); }, takeEnergy);
  if (!move.Story.empty()) OnEnergyChanged();
  return move;
}

// The rewards of the lesson apply to chests that are claimed through Claim. End asks the event's
// data directly, so chests left on the board pay their usual rewards.
std::vector<RewardData> MergeEventService::RewardsOf(int itemId) const {
  const auto& event = *CurrentEventData();
  if (_isRewardTutorialActive && event.ItemTypeOf(itemId) == MergeItemType::Chest)
    return {{InventoryType::UnlimitedLife, 900}, {InventoryType::UnlimitedLightningBooster, 900}};
  return event.RewardsOf(itemId);
}
Move MergeEventService::Claim(glm::ivec2 cell) {
  const auto open = [&](Move& move) {
    // The board no longer holds the item, but the story still tells what it was.
    const int itemId = move.Story.front().Now.Id;
    // Must come before the lesson's flag is cleared below, or the chest would pay its usual
    // rewards.
    move.Rewards = RewardsOf(itemId);
    if (move.Rewards.empty())
      LogManager::LogError(LogTag::Merge, "Trying to claim chest reward but no rewards found. ItemId: {}", itemId);
    ClaimService::Instance().ClaimRewards(move.Rewards, [&] { SendState(); },
                                          {.Reason = ClaimReason{ItemClaim, MergeEventUtils::GetItemLevel(itemId)}});
    // Taking energy does not end the lesson; it goes on until a chest is opened.
    if (CurrentEventData()->ItemTypeOf(itemId) != MergeItemType::Chest) return;
    _isRewardTutorialActive = false;
    GameAnalytics::SendMergeRewardedItemClaimEvt(itemId, "ActivatedByUser");
  };
  return Play([&](MergeBoard& board) { return board.Take(cell); }, open);
}

// A completed event fails CanPlay, so a second call pays nothing. PaySteps calls End inside the
// write of Play, whereas this call has to open its own.
void MergeEventService::FinishEvent() {
  if (CanPlay() && IsSurelyOver()) MergeEventMetaDao::Instance().Write([this] { End(); });
}
// Pays all that is left, and turns the last energy into something useful.
void MergeEventService::End() {
  const Record record = CurrentMeta();
  const auto& event = *CurrentEventData();
  auto& claims = ClaimService::Instance();
  Finale finale;
  // Both are worked out before the claims below change the record.
  const bool isWon = CurrentStage() >= event.StepCount(), isGivenUp = IsLastChance();
  if (isWon) {
    LogManager::LogInfo(LogTag::Merge, "Last main item is claimed, will force claim all available rewards on board.");
    finale.GrandPrize = event.GrandPrize();
    claims.ClaimRewards(finale.GrandPrize, [] {}, {.Reason = ClaimReason{GrandPrizeClaim}});
  }

  MergeBoard board = Board();
  finale.Taken = board.TakeAll();
  std::vector<int> items;
  std::vector<RewardData> rewards;
  for (const auto& taken : finale.Taken) {
    items.push_back(taken.Now.Id);
    // Paid runs parallel to Taken: the entry at an index holds the rewards of the item at the same
    // index.
    finale.Paid.push_back(event.RewardsOf(taken.Now.Id));
    std::ranges::copy(finale.Paid.back(), std::back_inserter(rewards));
  }
  finale.Rewards = RewardUtils::AggregateRewardDataList(rewards);
  // The callback puts the emptied board into the record, which `close` stores later. EnergyCount
  // is read only after this claim, so energy gained by it is converted too.
  claims.ClaimRewards(finale.Rewards, [&] { record->BoardData = board.Text(); }, {.Reason = ClaimReason{ForceClaim}});
  // Removed only after the claim: the energy has been paid, but the finale shows it in converted
  // form.
  std::erase_if(finale.Rewards,
                [](const RewardData& reward) { return reward.RewardType == InventoryType::MergeEnergy; });
  // Sent before the energy is converted, because these events tell how much is left.
  if (isWon || isGivenUp || !items.empty()) GameAnalytics::SendMergeForceClaimEvt(items);
  GameAnalytics::SendMergeResultEvt(isWon, RemainingTime() < 1);

  finale.Energy = EnergyCount();
  finale.ConvertedEnergy = event.ConvertedEnergy(finale.Energy);
  // Handed to the claim of the conversion, so that the energy is cleared together with its
  // payment. IsCompleted then makes CanPlay refuse further moves.
  const auto close = [&] {
    record->EnergyCount = 0;
    record->IsCompleted = true;
    Store(record);
    SendState();
  };
  claims.ClaimReward(finale.ConvertedEnergy, close, {.Reason = ClaimReason{ConversionClaim}});
  if (isWon) AppsFlyerService::Instance().SendEvent({.Name = "merge_event_completed"});
  _finale = std::move(finale);
}
}  // namespace game
