#pragma once
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class AbTestResult;
}

namespace game {
struct AbTestEntity;

// Analytics events of the tests in which the player takes part.
namespace GameAnalytics {
void SendAbTestEnterData(const pb::AbTestResult& test);
void SendAbTestUpdateData(const pb::AbTestResult& test);
void SendAbTestStartData(const AbTestEntity& test);
void SendAbTestTerminateData(const AbTestEntity& test);
}  // namespace GameAnalytics
}  // namespace game
