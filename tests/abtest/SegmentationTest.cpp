#include <gmock/gmock.h>

#include "abtest/SegmentVariantRelatedDataResolver.h"

namespace game {
TEST(SegmentVariantRelatedDataResolverTest, TheFirstRowThatFitsThePlayerSetsUpTheFeature) {
  constexpr auto document = R"({"variants": [["12"], [], []], "segments": [[], ["payers", "testers"], []],
      "variant_data": [{"price": 1}, {"price": 2}, {"price": 3}]})";
  const auto resolve = [](const char* text, std::vector<std::string> segments, std::vector<std::string> variants) {
    return SegmentVariantRelatedDataResolver::Resolve(text, segments, variants).value_or("none");
  };
  EXPECT_EQ(resolve(document, {"testers"}, {"11"}), R"({"price":2,"segment_name":"testers","ab_variant_id":""})");
  EXPECT_EQ(resolve(document, {"testers"}, {"12"}), R"({"price":1,"segment_name":"","ab_variant_id":"12"})");
  EXPECT_EQ(resolve(document, {}, {}), R"({"price":3,"segment_name":"","ab_variant_id":""})");
  EXPECT_EQ(resolve(R"({"variants": [[""]], "segments": [["payers"]], "variant_data": [{}]})", {}, {}), "none");
  EXPECT_EQ(resolve(R"({"variants": [[], []], "segments": [], "variant_data": [5, {}]})", {}, {}), "none");
  EXPECT_EQ(resolve("[]", {}, {}), "none");
}
}  // namespace game
