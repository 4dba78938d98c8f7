#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace game {
// One asset of a group, and the name by which the group's feature knows it.
struct AssetInfo : Record {
  std::string Key;
  std::string AssetReference;  // its path, as `Resources` takes it: "Dialogs/ItemHunt/ItemHuntInfoDialog"
  std::vector<ServiceScopeType> ServiceScopeTypes;  // scenes that load it while they open; for templates only
  FIELDS(Record, Key, AssetReference, ServiceScopeTypes)
};

// What belongs to a group of assets that is downloaded together, from a file in content/Groups.
struct AssetBundleInfo : Record {
  std::vector<AssetInfo> AssetGroup;
  FIELDS(Record, AssetGroup)

  // Reads the file of the group with that name.
  static std::shared_ptr<AssetBundleInfo> Read(const std::string& name);
  // Null if the group has no such key.
  const AssetInfo* Find(const std::string& key) const;
  std::set<std::string> GetRuntimeKeys() const;
  std::vector<std::string> GetAssetKeysForScope(ServiceScopeType scope) const;
};
}  // namespace game
