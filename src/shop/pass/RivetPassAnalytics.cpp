/*
 * Sends the analytics records of the season pass and adds the pass to the data of ended levels. A
 * caller takes a snapshot with GetRivetPassInfo and passes it to one of the Send functions, which
 * spread it over the text fields and a payload. Progress and premium flag come from that snapshot,
 * while step targets, rewards and claim states are read from RivetPassEventService at the moment
 * of sending.
 */
#include "shop/pass/RivetPassAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/RecordSources.h"
#include "player/RewardUtils.h"
#include "shop/pass/RivetPassEventService.h"

namespace game {
namespace {
// {"coin": 100, "life": 1}
Payload ByName(std::span<const RewardData> rewards) {
  Payload amounts;
  // The reward name is the key in the payload, so the list is aggregated before its entries are
  // added.
  for (const RewardData& reward : RewardUtils::AggregateRewardDataList(rewards))
    amounts.Add(reward.GetRewardName(), reward.Amount);
  return amounts;
}

// Gives 0 in each state other than Playing, even if the service still has a pass. GetRivetPassInfo
// marks a missing pass with -1 instead.
int PlayedPassId() {
  auto& pass = RivetPassEventService::Instance();
  return pass.GetState() == RivetPassEventState::Playing ? pass.CurrentEventId() : 0;
}
void AddToLevelEnd(Payload& info) {
  const auto& pass = RivetPassEventService::Instance();
  // With targets 5 and 10 and 7 stars, PlaceOf gives step 1 with 2 stars, so the record holds
  // index 0, progress 2 and target 10. Before the first step is reached the index is -1; behind
  // the last step the target is 0.
  const auto place = pass.Data().PlaceOf(pass.TotalProgress());
  info.Add("pass_index", place.Step - 1)
      .Add("pass_progress", place.Stars)
      .Add("pass_target_progress", pass.Data().Target(place.Step));
}
// The entry holds the functions themselves and not their results, so the pass is asked anew at
// each call.
const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::SeasonPass,
                                        .Key = "pass_id",
                                        .EventId = PlayedPassId,
                                        .AddToLevelEnd = AddToLevelEnd}};

// Both kinds of claim share this payload: level info, then the rewards by name, then the fields of
// the variant.
Payload ClaimRecord(const RivetPassInfo& pass, std::span<const RewardData> rewards) {
  return pass.Variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add("rewards", ByName(rewards)));
}
}  // namespace

RivetPassInfo GetRivetPassInfo() {
  const auto& pass = RivetPassEventService::Instance();
  const auto event = pass.CurrentPass();
  // Without a pass the defaults stay, so PassId and LastStep are both -1.
  if (!event) return {};
  const int progress = pass.TotalProgress();
  return {.PassId = event->Id,
          .Variant = pass.Data().Variant(),
          .LastStep = pass.Data().PlaceOf(progress).Step - 1,
          .Progress = progress,
          .IsPremium = pass.IsPremium()};
}

void GameAnalytics::SendRivetPassActivateData(const RivetPassInfo& pass, const std::string& from) {
  Send({.Name = "RivetPassActivate",
        .Text1 = pass.PassId,
        .Text2 = from,
        .Text3 = pass.LastStep,
        .Data = FeatureDataWithLevelInfo(pass.Variant)});
}
void GameAnalytics::SendRivetPassDialogOpenData(const RivetPassInfo& pass) {
  const auto& service = RivetPassEventService::Instance();
  const auto& data = service.Data();
  // The place follows from the progress in the snapshot, so it agrees with the LastStep and
  // Progress that are sent beside it.
  const auto place = data.PlaceOf(pass.Progress);
  std::vector<RewardData> claimable;
  // Without a stored record nothing is known about claims, and the list of claimable rewards stays
  // empty.
  if (const auto record = service.CurrentMeta())
    for (const auto& [path, index] : data.Unclaimed(*record, pass.Progress, pass.IsPremium)) {
      const auto& rewards = data.Reward(path, index).Rewards;
      claimable.insert(claimable.end(), rewards.begin(), rewards.end());
    }
  // A repeated extra reward counts once in step_count: 30 normal steps and one repeated reward
  // give 31, although the road has 40 steps. The last step in Text2 can therefore be higher than
  // this count.
  const auto info = Payload()
                        .Add("step_count", data.ListedStepCount())
                        .Add("progress_at_step", place.Stars)
                        .Add("goal_at_step", data.Target(place.Step))
                        .Add("claimable_rewards", ByName(claimable));
  Send({.Name = "RivetPassDialogOpen",
        .Value = pass.IsPremium,
        .Text1 = pass.PassId,
        .Text2 = pass.LastStep,
        .Text3 = pass.Progress,
        .Data = pass.Variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData().Add("rivet_pass_info", info))});
}
void GameAnalytics::SendRivetPassStepClaimData(const RivetPassInfo& pass, int step, PassPathType path,
                                               std::span<const RewardData> rewards) {
  // Text3 is true for the premium path and for the extra path, since the rewards of both need the
  // premium pass.
  Send({.Name = "RivetPassStepClaim",
        .Value = pass.IsPremium,
        .Text1 = pass.PassId,
        .Text2 = step,
        .Text3 = path != PassPathType::Free,
        .Data = ClaimRecord(pass, rewards)});
}
void GameAnalytics::SendRivetPassGiftClaimData(const RivetPassInfo& pass, int64_t teamId, int64_t giftOwnerId,
                                               std::span<const RewardData> rewards) {
  // Value comes from the same snapshot as the pass id and says nothing about the owner of the
  // gift, who appears only by id in Text3.
  Send({.Name = "RivetPassGiftClaim",
        .Value = pass.IsPremium,
        .Text1 = pass.PassId,
        .Text2 = teamId,
        .Text3 = giftOwnerId,
        .Data = ClaimRecord(pass, rewards)});
}
}  // namespace game
