#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
class Payload;
class ServerJson;

// The players for whom the server has set up an event or a feature: those of this segment, or of this variant of a
// test. Analytics events and some commands repeat it. Both members are -1 if the set-up holds for everybody.
struct FeatureVariantData {
  std::string SegmentName = "-1";
  int AbVariantId = -1;

  // Reads both members from the document that sets up the feature.
  static FeatureVariantData CreateFeatureVariantDataFromJson(const ServerJson& document);
  std::string Serialize() const;
  // Adds both members at the end of the record.
  Payload AddFeatureDataToJson(Payload record) const;
};

// The data of those feature events that have nothing of their own to add.
Payload FeatureDataWithLevelInfo(const FeatureVariantData& variant);
}  // namespace game
