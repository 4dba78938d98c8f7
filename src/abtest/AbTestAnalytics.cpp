/*
 * Sends the analytics events for tests that are entered, updated, started and ended. The first two
 * are built from the server's message through Tell, the others from the entity stored on the
 * device.
 */
#include "abtest/AbTestAnalytics.h"

#include <AbAndSegment/abTestResult.pb.h>

#include "analytics/GameAnalytics.h"
#include "database/dao/AbTestDaos.h"
#include "foundation/texts/TextForm.h"

namespace game {
// The message holds the variant id as text: "12" is sent as the number 12, and text that ParseInt
// can not read as -1.
static void Tell(const char* event, const pb::AbTestResult& test) {
  GameAnalytics::Send({.Name = event,
                       .Text1 = test.abtestid(),
                       .Text2 = ParseInt(test.variant().variantid()).value_or(-1),
                       .Text3 = test.abtestname(),
                       .Data = JsonBaseWithLevelInfoData()});
}
void GameAnalytics::SendAbTestEnterData(const pb::AbTestResult& test) {
  Tell("ABTestEnter", test);
}
void GameAnalytics::SendAbTestUpdateData(const pb::AbTestResult& test) {
  Tell("ABTestUpdated", test);
}
void GameAnalytics::SendAbTestStartData(const AbTestEntity& test) {
  Send({.Name = "ABTestStart",
        .Text1 = test.Id,
        .Text2 = test.VariantId,
        .Text3 = test.AbName,
        .Data = JsonBaseWithLevelInfoData()});
}
// Text2 is left out, so this event names the test but not its variant.
void GameAnalytics::SendAbTestTerminateData(const AbTestEntity& test) {
  Send({.Name = "ABTestTerminate", .Text1 = test.Id, .Text3 = test.AbName, .Data = JsonBaseWithLevelInfoData()});
}
}  // namespace game
