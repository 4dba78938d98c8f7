/*
 * Reads the two speeds of the home screen from the test's text and takes them only as a pair that
 * passes both checks.
 */
#include "abtest/services/MainSceneFlowSpeedAbService.h"

#include "abtest/services/AbData.h"

namespace game {
void MainSceneFlowSpeedAbService::Initialize(const std::string& data) {
  if (IsOneOf(data, {"", "control", "not-available"})) return;
  const ServerJson json = ParseAbData(data);
  const Speeds read{float(json["base-timescale"].Number()), float(json["fast-timescale"].Number())};
  // Goes back to the built-in speeds first, so a refused pair does not leave those of an earlier
  // test.
  _speeds = {};
  if (read.Base > read.Fast) throw std::runtime_error("Base speed is smaller than fast aborning AB");
  if (read.Base < 1) throw std::runtime_error("Received time scale smaller than 1 aborting AB");
  _speeds = read;
}
}  // namespace game
