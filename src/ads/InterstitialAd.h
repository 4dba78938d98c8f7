#pragma once
#include <string>

#include "engine/device/AdMediation.h"
#include "foundation/Namespace.h"

namespace game {
// By what price an ad was asked for.
struct AdRequestStepData {
  static constexpr int NoConfigStepIndex = -1, NoFloorStepIndex = -2;
  double PreviousEcpm = 0;  // what a thousand ads like the last one bring, in dollars
  float StepIncreaseCoefficient = 0;
  int StepIncreaseIndex = NoConfigStepIndex;
};

struct AdUnit {
  std::string Name, Id;
};

// An ad over the whole screen, from the moment when it is loaded until it has closed.
struct InterstitialAd {
  InterstitialAd(const AdMediation::Ad& ad, AdUnit unit, int64_t responseTime, AdRequestStepData stepData);

  std::string Id;  // by which all that is told of it belongs together
  game::AdUnit AdUnit;
  std::string Adapter, Placement, RevenuePrecision, DspName, AdFormat;
  std::string AdInfoCreativeId;
  std::string CreativeId;  // known while it is shown
  double Revenue;          // in dollars; below 0 where nobody knows
  int64_t Latency;         // in milliseconds, as the library says
  int64_t ResponseTime;    // the same as we have measured it
  int64_t ShowTime = 0;    // in the server's seconds
  AdRequestStepData StepData;

  double Ecpm() const { return Revenue * 1000; }
  // Whether the library speaks of this ad. Tells the log what is different.
  bool IsSameAs(const AdMediation::Ad& ad) const;
  std::string ToString() const;
};
}  // namespace game
