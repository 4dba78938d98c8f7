/*
 * Gathers what statistics are told of the treasure cave. GetTreasureCaveInfo copies the state of
 * TreasureCaveEventService and the settings of the current event into one record. PlayedCave and
 * AddCaveInfo are handed over in the static Active entry, so that general records can name the
 * cave too. Nothing is kept here between calls, so each answer shows the service as it is at that
 * moment.
 */
#include "events/treasurecave/TreasureCaveAnalytics.h"

#include "analytics/RecordSources.h"
#include "events/treasurecave/TreasureCaveEventService.h"

namespace game {
TreasureCaveInfo GetTreasureCaveInfo() {
  auto& event = TreasureCaveEventService::Instance();
  const auto* data = event.CurrentEventData();
  // Everything below reads from the event data, so without any the record stays at its defaults.
  if (!data) return {};
  const TreasureCaveSegmentData& segment = data->GetSegmentData(event.CurrentSegmentIndex());
  TreasureCaveInfo info{.EventId = event.CurrentEventId(),
                        .TryCount = event.TryCount(),
                        .SegmentIndex = event.CurrentSegmentIndex(),
                        .CurrentStep = event.CurrentStep(),
                        .Variant = data->Variant(),
                        .CooldownDurationToJoin = int(event.CooldownDurationToJoin()),
                        .TotalStepCount = data->TotalStepCount(),
                        .RewardAmount = data->RewardAmount(),
                        .LevelMultipliers = data->LevelMultipliers(),
                        .StepEliminationMultipliers = data->StepEliminationMultipliers(),
                        .ItemChangeRatios = segment.ItemChangeRatios,
                        .IsPostPurchase = data->ItemChangeType() == TreasureCaveItemChangeType::PostPurchase};
  // The pairs become two lists that run side by side: {10, 3} and {20, 1} give the counts 10, 20
  // and the weights 3, 1. Both must be filled in the same pass to stay aligned.
  for (const auto& [count, weight] : segment.WinnersCountWeight) {
    info.WinnerCounts.push_back(count);
    info.WinnerWeights.push_back(weight);
  }
  return info;
}

static int PlayedCave() {
  auto& event = TreasureCaveEventService::Instance();
  // A cave that the player could enter counts as well as one he is in; otherwise the id is 0.
  return event.IsOnChallenge() || event.CanJoinChallenge() ? event.CurrentEventId() : 0;
}
static void AddCaveInfo(Payload& info) {
  auto& event = TreasureCaveEventService::Instance();
  // Outside a challenge the key is left out altogether.
  if (event.IsOnChallenge())
    info.Add("treasure_cave", Payload()
                                  .Add("try_count", event.TryCount())
                                  .Add("event_id", event.CurrentEventId())
                                  .Add("step", event.CurrentStep())
                                  .Add("segment_of_user", event.CurrentSegmentIndex())
                                  .Add("step_count", event.TotalStepCount()));
}
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::TreasureCave,
                                               .Key = "treasure_cave",
                                               .EventId = PlayedCave,
                                               .AddToInventoryChange = AddCaveInfo}};
}  // namespace game
