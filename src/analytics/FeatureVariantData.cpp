/*
 * Reads the segment and test variant of a feature from the server's document and writes them into
 * JSON text or analytics records.
 */
#include "analytics/FeatureVariantData.h"

#include "analytics/GameAnalytics.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/TextForm.h"

namespace game {
FeatureVariantData FeatureVariantData::CreateFeatureVariantDataFromJson(const ServerJson& document) {
  FeatureVariantData data;
  // An empty name leaves the default "-1" in place, as the fallback below does for the variant.
  if (const std::string name = document["segment_name"].Text(); !name.empty()) data.SegmentName = name;
  data.AbVariantId = document["ab_variant_id"].Integer(data.AbVariantId);
  return data;
}
std::string FeatureVariantData::Serialize() const {
  // Doubled braces print as single ones. The defaults give
  // {"segment_name":"-1","ab_variant_id":-1}.
  return fmt::format(R"({{"segment_name":{},"ab_variant_id":{}}})", ToJsonString(SegmentName), AbVariantId);
}
Payload FeatureVariantData::AddFeatureDataToJson(Payload record) const {
  return std::move(record).Add("segment_name", SegmentName).Add("ab_variant_id", AbVariantId);
}
Payload FeatureDataWithLevelInfo(const FeatureVariantData& variant) {
  return variant.AddFeatureDataToJson(JsonBaseWithLevelInfoData());
}
}  // namespace game
