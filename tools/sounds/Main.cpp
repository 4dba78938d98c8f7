// sounds KIT RECIPE FOLDER: writes the clips of one recipe.
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>

#include "Recipe.h"

namespace {

using nlohmann::json;

json Read(const std::string& file) {
  std::ifstream stream(file);
  if (!stream) throw std::runtime_error(file + ": cannot be read");
  try {
    return json::parse(stream);
  } catch (const json::exception& error) {
    throw std::runtime_error(file + ": " + error.what());
  }
}

// A recipe with "takes" makes one clip for each. Where the takes differ it says {"each": [first, second, ...]}.
json Take(const json& node, size_t take, size_t takes, const std::string& place) {
  if (node.is_object() && node.contains("each")) {
    const json& each = node["each"];
    if (!each.is_array() || each.size() != takes)
      throw std::runtime_error(place + ".each: one value for each take is needed");
    return each[take];
  }
  json copy = node;
  if (node.is_structured())
    for (auto& child : copy.items()) child.value() = Take(child.value(), take, takes, place + "." + child.key());
  return copy;
}

}  // namespace

int main(int count, char** words) try {
  if (count != 4) return std::fprintf(stderr, "usage: sounds KIT RECIPE FOLDER\n"), 2;
  const std::string kitFile = words[1], recipeFile = words[2];
  const std::filesystem::path folder = words[3];
  const json kitText = Read(kitFile);
  const sounds::Kit kit(sounds::Fields(kitText, kitFile));
  json recipe = Read(recipeFile);
  std::vector<std::string> takes = sounds::Fields(recipe, recipeFile).Texts("takes");
  if (takes.empty()) takes = {""};
  recipe.erase("takes");
  recipe.erase("tags");  // for Tags.cpp
  const std::string name = std::filesystem::path(recipeFile).stem();
  for (size_t i = 0; i < takes.size(); ++i) {
    const json take = Take(recipe, i, takes.size(), recipeFile);
    const sounds::Wave wave = sounds::Cook(kit, sounds::Fields(take, recipeFile), static_cast<unsigned>(i));
    sounds::Save(wave, folder / (name + takes[i] + ".ogg"));
  }
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
