/*
 * Builds the analytics events about interstitial ads, from the start of the ad SDK to the closing
 * of an ad. The payloads are built in layers: the ad unit's fields, then those of a loaded ad,
 * then what the single event adds. Most events share the name "AdAction" and differ by their
 * action text, but the request to show an ad has an event name of its own.
 */
#include "ads/AdAnalytics.h"

#include <cmath>

#include "analytics/GameAnalytics.h"

namespace game {
namespace {
using Text = std::optional<std::string>;

// Without a unit both fields are still added, but with no value, so the payload keeps the same
// keys.
Payload BaseAdActionData(const AdUnit* unit) {
  return JsonBaseData()
      .Add("ad_unit_id", unit ? Text(unit->Id) : Text())
      .Add("ad_unit_name", unit ? Text(unit->Name) : Text());
}
// `ad` may be null, as in SendAdTriggerEvent when there is no ad; each field then has no value.
Payload GatheredAdActionData(const InterstitialAd* ad) {
  const auto text = [ad](std::string InterstitialAd::* member) { return ad ? Text(ad->*member) : Text(); };
  // Halves go to the even neighbour.
  constexpr double billion = 1e9;
  // Rounds to nine decimals, so 0.0123456789 is sent as 0.012345679.
  const auto revenue = ad ? std::optional(std::nearbyint(ad->Revenue * billion) / billion) : std::nullopt;
  // An empty CreativeId is sent as no value, unlike the other texts, which go out as they are.
  return BaseAdActionData(ad ? &ad->AdUnit : nullptr)
      .Add("ad_info_creative_id", text(&InterstitialAd::AdInfoCreativeId))
      .Add("creative_id", ad && !ad->CreativeId.empty() ? Text(ad->CreativeId) : Text())
      .Add("ad_value", revenue)
      .Add("dsp_name", text(&InterstitialAd::DspName))
      .Add("network_name", text(&InterstitialAd::Adapter))
      .Add("funnel_ad_id", text(&InterstitialAd::Id))
      .Add("revenue_precision", text(&InterstitialAd::RevenuePrecision));
}
// Shared by the loaded and the failed event, so both describe the request step with the same keys.
Payload AddStepData(Payload data, const AdRequestStepData& step) {
  return std::move(data)
      .Add("previous_ecpm", step.PreviousEcpm)
      .Add("step_increase_coefficient", step.StepIncreaseCoefficient)
      .Add("step_increase_index", step.StepIncreaseIndex);
}
// The error texts of some networks fill whole pages.
std::string TextOf(int code, const std::string& text) {
  // A text of up to 500 bytes stays whole. A longer one keeps its first and last 250 with dots
  // between, 503 bytes in all, so both its start and its end can be read.
  constexpr size_t most = 500, part = 250;
  return fmt::format("{}-{}", code,
                     text.size() > most ? text.substr(0, part) + "..." + text.substr(text.size() - part) : text);
}
void SendAction(const char* action, Payload data) {
  GameAnalytics::Send({.Name = "AdAction", .Text2 = action, .Data = std::move(data)});
}
}  // namespace

void GameAnalytics::SendGatheredAdActionEvent(const char* action, const InterstitialAd& ad) {
  SendAction(action, GatheredAdActionData(&ad));
}
// Sends the network's own error text, while a failed load sends the general one.
void GameAnalytics::SendFailedToShowAdActionEvent(const InterstitialAd& ad, const AdMediation::Failure& failure) {
  SendAction("AdFailedToShow",
             GatheredAdActionData(&ad).Add("errorMessage", TextOf(failure.Code, failure.NetworkText)));
}
void GameAnalytics::SendAdClosedActionEvent(const InterstitialAd& ad, int64_t seconds) {
  SendAction("AdClosed", GatheredAdActionData(&ad).Add("ad_duration", seconds));
}
void GameAnalytics::SendAdLoadedActionEvent(const InterstitialAd& ad) {
  SendAction("AdLoaded",
             AddStepData(GatheredAdActionData(&ad).Add("latency", ad.Latency).Add("response_time", ad.ResponseTime),
                         ad.StepData));
}
// A failed load has no ad to describe, so only the unit's fields and the request step go with the
// error.
void GameAnalytics::SendAdFailedToLoadActionEvent(const AdUnit& unit, int64_t responseTime,
                                                  const AdMediation::Failure& failure,
                                                  const AdRequestStepData& stepData) {
  SendAction("AdFailedToLoad", AddStepData(BaseAdActionData(&unit)
                                               .Add("response_time", responseTime)
                                               .Add("errorMessage", TextOf(failure.Code, failure.Text)),
                                           stepData));
}
void GameAnalytics::SendAdSdkInitializationCompletedEvent(const AdUnit& unit) {
  SendAction("SdkInitializationCompleted", BaseAdActionData(&unit));
}
void GameAnalytics::SendAdTriggerEvent(const InterstitialAd* ad, const std::string& trigger, int status) {
  Send({.Name = "InterstitialAdTriggered",
        .Data = GatheredAdActionData(ad).Add("trigger", trigger).Add("show_status", status)});
}
}  // namespace game
