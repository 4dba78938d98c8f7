#include "assets/content/ContentCatalogue.h"

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/ParseJson.h"

namespace game {
namespace {
constexpr int64_t MostBytes = 512 << 20;

// Names and hashes come from outside and become folders, which are written and deleted with all that is in them.
bool IsPlainName(std::string_view name) {
  return !name.empty() && name.front() != '.' &&
         std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; });
}

BundleLocation ReadBundle(const nlohmann::ordered_json& json, const std::string& address) {
  BundleLocation bundle;
  json.at("PrimaryKey").get_to(bundle.PrimaryKey);
  json.at("BundleName").get_to(bundle.BundleName);
  json.at("Hash").get_to(bundle.Hash);
  const auto& size = json.at("BundleSize");
  if (size.is_number_integer()) size.get_to(bundle.BundleSize);
  json.at("Dependencies").get_to(bundle.Dependencies);
  if (const std::string place = json.at("InternalId"); !place.empty()) bundle.InternalId = address + "/" + place;
  if (!IsPlainName(bundle.BundleName) || !IsPlainName(bundle.Hash))
    throw std::runtime_error("a bundle's name cannot be that of a folder");
  // Shipped bundles have no size.
  if (bundle.BundleSize < int(!bundle.InternalId.empty()) || bundle.BundleSize > MostBytes)
    throw std::runtime_error("a bundle's size is wrong");
  return bundle;
}
}  // namespace

std::shared_ptr<const ContentCatalogue> ContentCatalogue::Parse(std::string_view text, const std::string& address) {
  auto catalogue = std::make_shared<ContentCatalogue>();
  const bool isRead = Guarded("content catalogue", [&] {
    const auto json = ParseJson(text, true);
    for (const auto& bundle : json.at("Bundles")) catalogue->Bundles.push_back(ReadBundle(bundle, address));
    json.at("Assets").get_to(catalogue->Assets);
  });
  return isRead ? catalogue : nullptr;
}

const BundleLocation* ContentCatalogue::FindBundle(std::string_view name) const {
  const auto found = std::ranges::find(Bundles, name, &BundleLocation::BundleName);
  return found == Bundles.end() ? nullptr : &*found;
}
std::vector<BundleLocation> ContentCatalogue::Locate(const std::string& address) const {
  std::vector<BundleLocation> found;
  const auto asset = Assets.find(address);
  if (asset == Assets.end()) return found;
  std::vector<std::string> names{asset->second};
  for (size_t i = 0; i < names.size(); ++i)
    if (const BundleLocation* bundle = FindBundle(names[i])) {
      found.push_back(*bundle);
      for (const std::string& other : bundle->Dependencies)
        if (std::ranges::find(names, other) == names.end()) names.push_back(other);
    }
  return found;
}
}  // namespace game
