// Includes of the sources look down the layers of the house or sideways, never up.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace {
// From below. Whatever is not named is a feature.
const std::vector<std::set<std::string>> Below{
    {"engine"}, {"foundation"}, {"analytics", "assets", "backend", "database", "player", "system"}, {"ui"}};
const std::vector<std::set<std::string>> Above{{"startup"}, {"app"}};

size_t LayerOf(const std::string& file) {
  const std::string folder = file.substr(0, file.find('/'));
  for (size_t i = 0; i < Below.size(); ++i)
    if (Below[i].contains(folder)) return i;
  for (size_t i = 0; i < Above.size(); ++i)
    if (Above[i].contains(folder)) return Below.size() + 1 + i;
  return Below.size();
}

TEST(Layers, OnlyLookDown) {
  const std::filesystem::path sources = std::filesystem::path(CONTENT_SOURCES).parent_path() / "src";
  std::set<std::string> backwards;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    if (!entry.is_regular_file()) continue;
    const std::string file = entry.path().lexically_relative(sources);
    std::ifstream text(entry.path());
    for (std::string line; std::getline(text, line);) {
      constexpr std::string_view start = "#include \"";
      if (!line.starts_with(start)) continue;
      const std::string included = line.substr(start.size(), line.rfind('"') - start.size());
      if (std::filesystem::exists(sources / included) && LayerOf(included) > LayerOf(file))
        backwards.insert(file + " -> " + included);
    }
  }
  EXPECT_THAT(backwards, testing::IsEmpty());
}
}  // namespace
