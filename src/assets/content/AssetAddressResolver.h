#pragma once
#include <string>

namespace game {
// Catalogues name a file by the build that made it: "https://.../Android/v1/itempack00_1f.bundle". The content server
// keeps one folder for the bundles of all versions, since their names say what is in them, and one for the catalogues
// of each version.
class AssetAddressResolver {
 public:
  // The file's address on the content server. Anything but a web address is returned as it is.
  static std::string InternalIdTransformFunc(const std::string& internalId);
};
}  // namespace game
