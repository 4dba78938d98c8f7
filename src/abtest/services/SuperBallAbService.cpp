/*
 * Keeps the super ball's settings in step with its test and tells SuperBallService about each
 * start and end.
 */
#include "abtest/services/SuperBallAbService.h"

#include "abtest/services/AbData.h"
#include "superball/SuperBallService.h"

namespace game {
void SuperBallAbService::Initialize(const std::string& data) {
  _data = IsOneOf(data, {"", "control", "off"}) ? game::SuperBallData() : game::SuperBallData::Parse(data);
  SuperBallService::Instance().OnAbTestReceived();
}
// Resets first, so the service finds the default data when it is told.
void SuperBallAbService::Terminate() {
  Reset();
  SuperBallService::Instance().OnAbTestTerminated();
}
}  // namespace game
