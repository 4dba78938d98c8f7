// Answers, names and files that once crashed the game, made it hang, or were read as something else. Add to this table
// whatever else does so.
#include <SDL_image.h>
#include <gmock/gmock.h>

#include <fstream>

#include "abtest/SegmentVariantRelatedDataResolver.h"
#include "assets/content/ContentCatalogue.h"
#include "engine/core/Base64.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "foundation/data/ServerJson.h"
#include "foundation/helpers/JsonUtils.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "player/RewardUtils.h"
#include "tests/support/World.h"

namespace game {
namespace {
constexpr int Depth = 200'000;
std::string Repeated(std::string_view text, int times = Depth) {
  std::string all;
  for (int i = 0; i < times; ++i) all += text;
  return all;
}
const std::string Deep = Repeated("[") + Repeated("]");

std::string IsCatalogue(const std::string& size) {
  const std::string text =
      R"({"Assets": {}, "Bundles": [{"PrimaryKey": "x", "InternalId": "x", "Dependencies": [], "BundleName": "x",
          "Hash": "x", "BundleSize": )" +
      size + "}]}";
  return ContentCatalogue::Parse(text, "https://example.org") ? "taken" : "refused";
}

// A good picture, followed by a part that claims to have a gigabyte.
std::string ReadEndlessPicture(const std::filesystem::path& file) {
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(
      SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
  IMG_SavePNG(picture.get(), file.c_str());
  const auto isGood = [&file] { return DecodePicture(*ReadFile(file)) != nullptr; };
  const bool wasGood = isGood();
  std::ofstream(file, std::ios::binary | std::ios::app) << std::string_view("\x40\0\0\0IDATxxxx", 12);
  return fmt::format("{} {}", wasGood, isGood());
}

std::string ResolveDeepSegments() {
  const auto found = SegmentVariantRelatedDataResolver::Resolve(
      R"({"segments": [[)" + Deep + R"(]], "variants": [], "variant_data": [{}]})", {}, {});
  return found ? "found" : "none";
}

std::string AddTwoHugeRewards() {
  const std::string reward = R"({"reward_type": 2, "amount": 2147483647})";
  const auto rewards = RewardUtils::DeserializeRewardsData(ServerJson::Parse("[" + reward + "," + reward + "]"));
  return fmt::to_string(RewardUtils::AggregateRewardDataList(rewards)[0].Amount);
}

std::string FitEndlessName() {
  auto& name = Instantiate<TextRenderer>("Name");
  GlyphTextUtils::FitTextToWidth(name, Repeated("i", 4000));
  return name.Text().size() <= 65 ? "short" : "long";
}
}  // namespace

TEST(HostileInput, HurtsNobody) {
  World world({{"Protoforms/Deep.json", Repeated(R"({"children": [)") + "{}" + Repeated("]}")},
               {"Protoforms/Name.json", R"({"name": "Name", "size": [6, 1], "components": {"TextRenderer": {}}})"}},
              {.Content = {CONTENT_MADE, CONTENT_SOURCES}});
  world.IgnoreErrors();
  const struct {
    const char* What;
    std::function<std::string()> Read;
    std::string Expected;
  } table[] = {
      {"lists in lists", [] { return fmt::to_string(JsonUtils::ParseJson(Deep)->size()); }, "1"},
      {"an event of lists in lists",
       [] { return ServerJson::Parse(R"({"a": )" + Deep + "}").ToJson().size() < 1000 ? "short" : "long"; }, "short"},
      {"segments of lists in lists", ResolveDeepSegments, "none"},
      {"a template of children", [] { return Instantiate("Deep").Name(); }, ""},
      {"a fraction as a player", [] { return JsonUtils::ParseJsonNumbers("[1e51]") ? "read" : "refused"; }, "refused"},
      {"two rewards of all coins", AddTwoHugeRewards, "100000000"},
      {"a bundle", [] { return IsCatalogue("5"); }, "taken"},
      {"a bundle without an end", [] { return IsCatalogue("-1"); }, "refused"},
      {"a bundle as large as the world", [] { return IsCatalogue("1e79"); }, "refused"},
      {"a picture of a kind that nobody sends",
       [] { return DecodePicture(*FromBase64Url("Z2ltcCB4Y2YgiQofiQAAAAAANwAANwA3N4I3Ng")) ? "drawn" : "refused"; },
       "refused"},
      {"a picture that goes on behind its end", [&] { return ReadEndlessPicture(world.Folder() / "picture.png"); },
       "true false"},
      {"a name like a book", FitEndlessName, "short"}};
  for (const auto& [what, read, expected] : table) EXPECT_EQ(read(), expected) << what;
}
}  // namespace game
