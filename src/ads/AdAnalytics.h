#pragma once
#include "ads/InterstitialAd.h"

namespace game::GameAnalytics {
// "AdOpening", "AdClicked" or "AdDidRecordImpression".
void SendGatheredAdActionEvent(const char* action, const InterstitialAd& ad);
void SendFailedToShowAdActionEvent(const InterstitialAd& ad, const AdMediation::Failure& failure);
void SendAdClosedActionEvent(const InterstitialAd& ad, int64_t seconds);
void SendAdLoadedActionEvent(const InterstitialAd& ad);
void SendAdFailedToLoadActionEvent(const AdUnit& unit, int64_t responseTime, const AdMediation::Failure& failure,
                                   const AdRequestStepData& stepData);
void SendAdSdkInitializationCompletedEvent(const AdUnit& unit);
// An ad was asked for. `status`: 1 it is shown, 0 none is loaded, -1 there is no connection.
void SendAdTriggerEvent(const InterstitialAd* ad, const std::string& trigger, int status);
}  // namespace game::GameAnalytics
