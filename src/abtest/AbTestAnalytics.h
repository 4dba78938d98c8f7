#pragma once
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class AbTestResult;
}

namespace game {
struct AbTestEntity;

// What becomes of a test in which the player takes part.
namespace GameAnalytics {
void SendAbTestEnterData(const pb::AbTestResult& test);
void SendAbTestUpdateData(const pb::AbTestResult& test);
void SendAbTestStartData(const AbTestEntity& test);
void SendAbTestTerminateData(const AbTestEntity& test);
}  // namespace GameAnalytics
}  // namespace game
