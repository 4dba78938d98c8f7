#pragma once
#include <string>

#include "engine/device/AdMediation.h"
#include "foundation/Namespace.h"

namespace game {
// How the least price of an ad request was found.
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

  std::string Id;  // connects all that is reported about this ad
  game::AdUnit AdUnit;
  std::string Adapter, Placement, RevenuePrecision, DspName, AdFormat;
  std::string AdInfoCreativeId;
  std::string CreativeId;  // known only when it is shown
  double Revenue;          // in dollars; below 0 if it is not known
  int64_t Latency;         // in milliseconds, as the library says
  int64_t ResponseTime;    // the same as we have measured it
  int64_t ShowTime = 0;    // in the server's seconds
  AdRequestStepData StepData;

  double Ecpm() const { return Revenue * 1000; }
  // Whether the library means this ad. The log says what is different.
  bool IsSameAs(const AdMediation::Ad& ad) const;
  std::string ToString() const;
};
}  // namespace game
