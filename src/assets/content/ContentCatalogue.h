#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// A part of the content that is downloaded as one file. What a build ships is listed in the same way.
struct BundleLocation {
  std::string PrimaryKey;  // begins with the group's name in lower case, then "_"
  std::string InternalId;  // its address; empty if the game ships it
  std::string BundleName;
  std::string Hash;  // MD5 of the file
  int64_t BundleSize = 0;
  std::vector<std::string> Dependencies;  // names of other bundles

  bool IsRemote() const { return InternalId.starts_with("http"); }
};

// Where the assets of the groups are found. tools/bundles writes such a file for each DLCCatalogType.
struct ContentCatalogue {
  std::vector<BundleLocation> Bundles;
  std::map<std::string, std::string> Assets;  // from an asset's address to the name of its bundle

  // Null, with the reason in the log, if the text is no catalogue. `address` is that of the content server, at which
  // the catalogue's places begin.
  static std::shared_ptr<const ContentCatalogue> Parse(std::string_view text, const std::string& address);
  const BundleLocation* FindBundle(std::string_view name) const;
  // The bundle of an asset and all that it needs, each once; nothing for an address that is not in here.
  std::vector<BundleLocation> Locate(const std::string& address) const;
};
}  // namespace game
