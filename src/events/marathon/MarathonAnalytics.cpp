/*
 * Tells analytics of the key challenge: a record for a reached step, and the fields it adds to the
 * start and the end of a level. The callbacks ask MarathonEventService when they run, so no state
 * is kept here.
 */
#include "events/marathon/MarathonAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "analytics/RecordSources.h"
#include "events/marathon/MarathonEventService.h"

namespace game {
void GameAnalytics::SendKeyChallengeClaimData(int eventId, const FeatureVariantData& variant, int step,
                                              const RewardData& reward) {
  Send({.Name = "KeyChallengeClaim",
        .Text1 = eventId,
        .Text2 = step,
        .Data = variant.AddFeatureDataToJson(RewardClaimData({&reward, 1}))});
}

static int PlayedEvent() {
  auto& event = MarathonEventService::Instance();
  // 0 stands for no running event.
  return event.IsPlaying() ? event.CurrentEventId() : 0;
}
static void AddLevelStartInfo(Payload& info) {
  info.Add("starting_key_amount", MarathonEventService::Instance().GetRandomItemCount());
}
static void AddLevelEndInfo(Payload& info) {
  auto& event = MarathonEventService::Instance();
  info.Add("starting_key_amount", event.GetRandomItemCount()).Add("key_collected", event.CurrentGainedProgress());
}
static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::KeyChallenge,
                                               .Key = "key_challenge",
                                               .EventId = &PlayedEvent,
                                               .AddToLevelStart = &AddLevelStartInfo,
                                               .AddToLevelEnd = &AddLevelEndInfo}};
// A lambda, so that the time left is worked out anew at each call. It is negative once the double
// keys have ended.
static const Listed<DoubleKeysSource> DoubleKeys{
    {0, [] { return MarathonEventService::Instance().ScoreMultiplierRemainingTime(); }}};
}  // namespace game
