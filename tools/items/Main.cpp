// items OUT ICONS                  makes the things described in content/Items: meshes, records, their table and icons
// items --sheet FILE.png [NAME..]  draws all things, or those that are named, from three sides
// items --heap FILE.png [NAME..]   draws 300 of these things lying in a box
// items --cards OUT KEPT           draws the cards of the collection, whose sets stand in content/Collections/Sets
// items --card-sheet FILE.png OUT  shows all cards that were drawn there
#include <fmt/format.h>

#include <algorithm>
#include <glm/ext/matrix_transform.hpp>
#include <nlohmann/json.hpp>
#include <span>
#include <tuple>

#include "Canvas.h"
#include "Cards.h"
#include "Cores.h"
#include "Model.h"
#include "Sheet.h"
#include "Silhouette.h"
#include "engine/files/Files.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {
// In pixels. The sizes include the outlines.
constexpr int IconSize = 128, PortraitSize = 512;
constexpr float IconOutline = 5, PortraitOutline = 8;

std::string FileOf(const Item& item) {
  return "content/Items/" + item.Name + ".json";
}

bool DrawIcon(const Item& item, const fs::path& file, int pixels, float outline) {
  const Vec3 size = item.Mesh.Box.Size();
  Canvas canvas(pixels, pixels, (float(pixels) - 2 * outline - 2) / std::max(size.x, size.y));
  canvas.Draw(item.Mesh, Mat4(1), outline);
  return canvas.Save(file);
}

// What the game loads for a thing: the fields of MatchItemData.
std::string Record(const Item& item) {
  const Vec3 size = item.Mesh.Box.Size();
  nlohmann::ordered_json record;
  record["RenderMesh"] = record["CollisionMesh"] = "Meshes/" + item.Name;
  record["GoalSprite"] = "Icons/" + item.Name;
  const auto rounded = [](float value) { return std::round(value * 1000.0) / 1000; };
  record["Scale"] = rounded(item.Scale);
  record["Width"] = rounded(size.x);
  record["Height"] = rounded(size.y);
  record["Depth"] = rounded(size.z);
  record["Volume"] = rounded(item.Volume);
  return record.dump(1) + "\n";
}

// How the thing lies on the flat board of a rescue level: the fields of RescueMatchItemData.
std::string RescueLook(const Item& item) {
  const auto rounded = [](float value) { return std::round(value * 10000.0) / 10000; };
  const auto silhouettes = BakeSilhouettes(item.Mesh);
  if (silhouettes.empty()) throw std::runtime_error("it cannot be seen from any side");
  nlohmann::ordered_json look;
  look["Scale"] = rounded(RescueScale(silhouettes));
  for (const auto& [turn, path, area] : silhouettes) {
    nlohmann::ordered_json angle;
    angle["Rotation"] = {rounded(turn.x), rounded(turn.y), rounded(turn.z), rounded(turn.w)};
    for (const Vec2 corner : path) angle["Path"].push_back({rounded(corner.x), rounded(corner.y)});
    angle["Area"] = rounded(area);
    look["Angles"].push_back(std::move(angle));
  }
  return look.dump() + "\n";
}

// Rows of number, name, pack, kind, colours, shape and size. If a thing has only one colour, the second stays empty.
std::string Table(const std::vector<Item>& items) {
  std::string rows;
  for (const Item& item : items) {
    if (item.Tags.empty()) continue;
    std::vector<std::string> tags = item.Tags;
    if (tags.size() == 5) tags.insert(tags.begin() + 3, "");
    rows += fmt::format("{},{},{}\n", item.Id, item.Name, fmt::join(tags, ","));
  }
  return rows;
}

bool Make(std::vector<Item>& items, const fs::path& out, const fs::path& icons) {
  for (const fs::path& folder : {out / "Meshes", out / "ItemData", out / "Rescue/Looks", icons})
    fs::remove_all(folder);  // also things that are no longer made
  fs::create_directories(icons);
  const auto write = [&](const Item& item) {
    if (!WriteFile(out / "Meshes" / (item.Name + ".mesh"), item.OnBoard.Save()) ||
        !WriteFile(out / "ItemData" / (item.Name + ".json"), Record(item)) ||
        !WriteFile(out / "Rescue/Looks" / (item.Name + ".json"), RescueLook(item)) ||
        !DrawIcon(item, icons / (item.Name + ".png"), IconSize, IconOutline) ||
        (item.HasPortrait && !DrawIcon(item, icons / (item.Name + "Large.png"), PortraitSize, PortraitOutline)))
      throw std::runtime_error("its files cannot be written");
  };
  return ForEach(items, write, FileOf) && WriteFile(out / "ItemTypes.csv", Table(items));
}

std::vector<Item> Find(std::span<char*> names) {
  std::vector<Item> items;
  for (const auto& entry : fs::directory_iterator(ITEM_SOURCES))
    if (const std::string name = entry.path().stem(); names.empty() || std::ranges::find(names, name) != names.end())
      items.emplace_back().Name = name;
  return items;
}
}  // namespace

int main(int count, char** values) {
  const std::span<char*> words(values + 1, size_t(count - 1));
  if (words.size() < 2 || (std::string_view(words[0]).starts_with("--card") && words.size() != 3))
    return fmt::print(
               "items OUT ICONS | --cards OUT KEPT | --card-sheet FILE.png OUT | --sheet FILE.png [NAME..] | "
               "--heap FILE.png [NAME..]\n"),
           2;
  const std::string mode = words[0];
  if (mode == "--card-sheet") return !DrawCardSheet(words[2], words[1]);
  const bool isPicture = mode == "--sheet" || mode == "--heap";

  std::vector<Item> items = Find(isPicture ? words.subspan(2) : std::span<char*>());
  const Palette palette = ReadPalette(ITEM_PALETTE);
  const auto read = [&](Item& item) { item = ReadItem(fs::path(ITEM_SOURCES) / (item.Name + ".json"), palette); };
  if (!ForEach(items, read, FileOf)) return 1;
  std::ranges::sort(items, {}, [](const Item& item) { return std::tie(item.Id, item.Name); });
  const auto same =
      std::ranges::adjacent_find(items, [](const Item& a, const Item& b) { return a.Id && a.Id == b.Id; });
  if (same != items.end()) {
    fmt::print(stderr, "{} and {} have the same id {}\n", same->Name, std::next(same)->Name, same->Id);
    return 1;
  }
  if (mode == "--cards") return !DrawCards(items, words[1], words[2]);
  if (mode == "--sheet") return !DrawSheet(items, words[1]);
  if (mode == "--heap") {
    // Things without tags are seldom on the board.
    if (words.size() == 2) std::erase_if(items, [](const Item& item) { return item.Tags.empty(); });
    return !DrawHeap(items, words[1]);
  }
  return !Make(items, mode, words[1]);
}
