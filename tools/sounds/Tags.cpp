// sound-tags RECIPES FOLDER: writes what the game must know of all sounds to compile: AudioTags.h and AudioTable.inc.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

#include "Fields.h"

namespace {

using nlohmann::json;
namespace fs = std::filesystem;

// Name goes into the enum and the list of names. Row is the finished line for AudioTable.inc,
// built while the recipe is still at hand.
struct Tag {
  std::string Name, Row;
  std::string Place;  // for error messages
};
// Numbered is sorted by number, and main relies on that. Others waits until all recipes are read,
// as only then is the highest taken number known.
struct Tags {
  std::map<int, Tag> Numbered;
  std::vector<Tag> Others;  // new ones, which take the next numbers
};

// Makes a C++ initializer list: the texts 1 and 2 between quotes give {"1", "2"}, and no texts
// give {}.
std::string Joined(const std::vector<std::string>& texts, const std::string& before, const std::string& after) {
  std::string all;
  for (const std::string& text : texts) all += (all.empty() ? "" : ", ") + before + text + after;
  return "{" + all + "}";
}

// A number below 0 means that the tag has none yet. On a clash emplace keeps the earlier tag and
// returns it, so that the error can name both places.
void Add(Tags& tags, int number, Tag tag) {
  if (number < 0) return tags.Others.push_back(std::move(tag));
  const auto [known, isNew] = tags.Numbered.emplace(number, tag);
  if (!isNew) throw std::runtime_error(tag.Place + ".number: " + known->second.Place + " has the same");
}

// The clips of a tag in groups, each with its weight. Most tags have one group.
std::string Groups(const sounds::Fields& tag, const std::string& path, const std::vector<std::string>& takes) {
  // Takes 1 and 2 of steps/wood become {{1, {"steps/wood1", "steps/wood2"}}}, one group of weight
  // 1.
  if (!tag.Has("groups")) return "{{1, " + Joined(takes, "\"" + path, "\"") + "}}";
  const sounds::Fields groups = tag.Object("groups");
  std::vector<std::string> all;
  // Here each name is the beginning of some takes and its number is their weight. A take that fits
  // two beginnings goes into both groups.
  for (const std::string& beginning : groups.Names()) {
    std::vector<std::string> own;
    std::ranges::copy_if(takes, std::back_inserter(own), [&](const auto& take) { return take.starts_with(beginning); });
    if (own.empty()) groups.Fail(beginning, "no take begins like that");
    all.push_back(std::to_string(int(groups.Number(beginning, 1))) + ", " + Joined(own, "\"" + path, "\""));
  }
  return Joined(all, "{", "}");
}

// Turns one entry of "tags" into one tag, or into one for each take if its name ends in a star.
// Takes listed in the entry itself replace those of the recipe.
void Read(Tags& tags, const sounds::Fields& tag, const std::string& place, const std::string& path,
          std::vector<std::string> takes) {
  const std::map<std::string, std::string> orders{
      {"any", "Any"}, {"turns", "Turns"}, {"turns from the first", "TurnsFromFirst"}};
  std::string name = tag.Text("name", "");
  const int number = int(tag.Number("number", -1));
  const auto order = orders.find(tag.Text("order", "any"));
  if (order == orders.end()) tag.Fail("order", "any, turns, or turns from the first");
  const std::vector<std::string> scopes = tag.Texts("scopes");
  if (name.empty() || scopes.empty()) tag.Fail(name.empty() ? "name" : "scopes", "is missing");
  if (const auto some = tag.Texts("takes"); !some.empty()) takes = some;
  // For a starred name this gets a single take, so that every beginning in "groups" has to fit
  // that one.
  const auto row = [&](const std::string& of, const std::vector<std::string>& plays) {
    return "{AudioTag::" + of + ", AudioOrder::" + order->second + ", " + Joined(scopes, "ServiceScopeType::", "") +
           ", " + Groups(tag, path, plays) + "},\n";
  };
  if (name.back() != '*') {
    Add(tags, number, {name, row(name, takes), place});
  } else {
    name.pop_back();
    // Step* with takes A and B and number 10 gives StepA = 10 and StepB = 11. Without a number
    // every take must pass -1, since -1 + 1 would claim number 0.
    for (size_t i = 0; i < takes.size(); ++i)
      Add(tags, number < 0 ? -1 : number + int(i), {name + takes[i], row(name + takes[i], {takes[i]}), place});
  }
  tag.Finish();
}

Tags ReadAll(const fs::path& folder) {
  std::vector<fs::path> recipes;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".json" && entry.path().filename() != "Kit.json") recipes.push_back(entry.path());
  // Directories are listed in no fixed order. New tags get their numbers in the order of reading,
  // which must not differ between machines.
  std::ranges::sort(recipes);
  Tags tags;
  for (const fs::path& file : recipes) {
    json recipe;
    try {
      recipe = json::parse(std::ifstream(file));
    } catch (const json::exception& error) {
      throw std::runtime_error(file.string() + ": " + error.what());
    }
    const sounds::Fields fields(recipe, file);
    std::vector<std::string> takes = fields.Texts("takes");
    // A recipe without takes is a single clip: the empty text leaves its path as it is.
    if (takes.empty()) takes = {""};
    const std::string path = file.lexically_relative(folder).replace_extension();
    for (const sounds::Fields& tag : fields.Objects("tags")) Read(tags, tag, file.string() + ".tags", path, takes);
  }
  // New tags go after the highest number and never into a gap below it: with 0 and 5 taken, the
  // next is 6.
  int next = tags.Numbered.empty() ? 0 : tags.Numbered.rbegin()->first + 1;
  for (Tag& tag : tags.Others) tags.Numbered.emplace(next++, std::move(tag));
  return tags;
}

// Writes a file only if its text has changed, so that nothing is compiled anew without need.
void Write(const fs::path& file, const std::string& text) {
  std::stringstream old;
  old << std::ifstream(file).rdbuf();
  if (old.str() == text) return;
  std::ofstream stream(file);
  // The stream holds text back, so a full disk may show only after the flush.
  if (!(stream << text).flush()) throw std::runtime_error(file.string() + ": cannot be written");
}

}  // namespace

int main(int count, char** words) try {
  if (count != 3) return std::fprintf(stderr, "usage: sound-tags RECIPES FOLDER\n"), 2;
  std::string enumerators, names, rows;
  int next = 0;
  // All recipes are read before the first Write, so a wrong one leaves the old files as they were.
  // The loop keeps the whole temporary Tags alive, not just its member.
  for (const auto& [number, tag] : ReadAll(words[1]).Numbered) {
    enumerators += "  " + tag.Name + " = " + std::to_string(number) + ",\n";
    // A tag's number is its index in AudioTagNames, so gaps are filled: numbers 0 and 3 give a
    // name, two empty texts and a name.
    for (; next < number; ++next) names += "    \"\",\n";
    names += "    \"" + tag.Name + "\",\n";
    next = number + 1;
    rows += tag.Row;
  }
  fs::create_directories(words[2]);
  const fs::path folder = words[2];
  Write(folder / "AudioTags.h",
        "// Made by tools/sounds from content/Audio.\n#pragma once\n#include \"assets/audio/AudioTag.h\"\n\n"
        "namespace game {\nenum class AudioTag : int {\n" +
            enumerators + "};\ninline constexpr std::string_view AudioTagNames[] = {\n" + names +
            "};\n}  // namespace game\n");
  Write(folder / "AudioTable.inc", rows);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
