/*
 * Reads the description of a group and answers questions about it: which asset a key means, what
 * has to be downloaded, and what a scene loads.
 */
#include "assets/content/AssetBundleInfo.h"

#include <algorithm>

#include "engine/scene/FieldReaders.h"

namespace game {
std::shared_ptr<AssetBundleInfo> AssetBundleInfo::Read(const std::string& name) {
  return ReadRecordFile<AssetBundleInfo>("Groups/" + name);
}
const AssetInfo* AssetBundleInfo::Find(const std::string& key) const {
  // If a key occurs twice, the first entry wins. The pointer leads into AssetGroup, so it holds
  // only while the info lives and the list is unchanged.
  const auto found = std::ranges::find(AssetGroup, key, &AssetInfo::Key);
  return found == AssetGroup.end() ? nullptr : &*found;
}
std::set<std::string> AssetBundleInfo::GetRuntimeKeys() const {
  // A set, so that an asset listed under several keys is downloaded once.
  std::set<std::string> paths;
  for (const AssetInfo& asset : AssetGroup) paths.insert(asset.AssetReference);
  return paths;
}
std::vector<std::string> AssetBundleInfo::GetAssetKeysForScope(ServiceScopeType scope) const {
  std::vector<std::string> keys;
  for (const AssetInfo& asset : AssetGroup)
    if (std::ranges::find(asset.ServiceScopeTypes, scope) != asset.ServiceScopeTypes.end()) keys.push_back(asset.Key);
  return keys;
}
}  // namespace game
