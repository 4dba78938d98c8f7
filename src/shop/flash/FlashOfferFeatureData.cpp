/*
 * Turns the JSON rules for flash offers into fields and offers. The constructor reads the general
 * limits once and keeps the parsed document, because the offers are read from it only when
 * GetSegmentData is called. That method picks the branch for payers or non-payers, tries the
 * player's segment, and falls back on the default one; Read does the conversion for both.
 */
#include "shop/flash/FlashOfferFeatureData.h"

#include "foundation/logging/LogManager.h"
#include "player/RewardUtils.h"

namespace game {
FlashOfferFeatureData::FlashOfferFeatureData(const std::string& json) : _json(ServerJson::Parse(json)) {
  const auto number = [&](const char* key) { return _json[key].Integer(); };
  MinLevel = number("min_level");
  CooldownDuration = number("cooldown_duration");
  LifeRefillBannerPriority = number("life_refill_banner_priority");
  TimeEgoBannerPriority = number("time_ego_banner_priority");
  SpaceEgoBannerPriority = number("space_ego_banner_priority");
  EnableWithSingleOffer = _json["enable_with_single_offer"].Flag();
  LevelFailCount = number("level_fail_count");
  SessionFailCount = number("session_fail_count");
  CooldownFailCount = number("cooldown_fail_count");
  PostCalcKey = _json["post_calc_segment_key"].Text();
}

std::optional<FlashOfferData> FlashOfferFeatureData::GetSegmentData(const std::string& segment, FlashOfferType type,
                                                                    bool isPayer) const {
  const ServerJson segments = _json["segments"][isPayer ? "payer" : "non_payer"];
  // Only a segment that is missing leads to the default. One that exists but has its offer
  // switched off is returned with IsAvailable false, and the default is not tried.
  if (!segment.empty())
    if (auto offer = Read(segments[segment], type)) return offer;
  LogManager::LogInfo(LogTag::FlashOffer, "Cant find segment data for '{}' switching to default", segment);
  return Read(segments[isPayer ? "default_payer" : "default_non_payer"], type);
}
std::optional<FlashOfferData> FlashOfferFeatureData::Read(const ServerJson& segment, FlashOfferType type) const {
  if (segment.IsMissing()) return {};
  // In the order of FlashOfferType, whose value is the index: EgoTime is 1 and reads "time_EGO".
  // Changing the enum means changing this list too.
  constexpr const char* keys[] = {"space_EGO", "time_EGO", "life_refill"};
  const ServerJson offer = segment[keys[size_t(type)]];
  // The duration is read from the root of the document and not from the offer, so it is the same
  // for each segment and type.
  return FlashOfferData{.IsAvailable = offer["availability"].Flag(),
                        .FreeContent = offer["free_content"].Flag(),
                        .ProductId = offer["product_id"].Text(),
                        .LabelType = offer["label_type"].Integer(),
                        .LabelAmount = offer["label_amount"].Integer(),
                        .Content = RewardUtils::DeserializeRewardsData(offer["rewards"]),
                        .OfferDuration = _json["offer_duration"].Integer()};
}
}  // namespace game
