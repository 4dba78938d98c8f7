#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
class Payload;
class ServerJson;

// For whom the server has set up an event or a feature: for players of this segment, or of this variant of a test.
// Analytics and some answers tell it back. Both are -1 where it holds for everybody.
struct FeatureVariantData {
  std::string SegmentName = "-1";
  int AbVariantId = -1;

  // From the document that sets up the feature.
  static FeatureVariantData CreateFeatureVariantDataFromJson(const ServerJson& document);
  std::string Serialize() const;
  // The record with both members at its end.
  Payload AddFeatureDataToJson(Payload record) const;
};

// What events of features tell that have nothing of their own to say.
Payload FeatureDataWithLevelInfo(const FeatureVariantData& variant);
}  // namespace game
