#include "analytics/FeatureVariantData.h"

#include <gtest/gtest.h>

#include "foundation/data/ServerJson.h"

namespace game {
TEST(FeatureVariantDataTest, SaysForWhomTheServerHasSetUpAFeature) {
  const auto read = [](const char* document) {
    return FeatureVariantData::CreateFeatureVariantDataFromJson(ServerJson::Parse(document)).Serialize();
  };
  constexpr auto everybody = R"({"segment_name":"-1","ab_variant_id":-1})";
  EXPECT_EQ(read("{}"), everybody);
  EXPECT_EQ(read(R"({"segment_name": "", "ab_variant_id": ""})"), everybody);
  EXPECT_EQ(read(R"({"segment_name": "payers", "ab_variant_id": "12"})"),
            R"({"segment_name":"payers","ab_variant_id":12})");
  EXPECT_EQ(read(R"({"ab_variant_id": 12})"), R"({"segment_name":"-1","ab_variant_id":12})");
}
}  // namespace game
