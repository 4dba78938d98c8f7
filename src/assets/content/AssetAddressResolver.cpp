/*
 * Rewrites web addresses from the layout of the catalogues to that of the content server, by
 * replacing parts of the text.
 */
#include "assets/content/AssetAddressResolver.h"

namespace game {
static std::string Replaced(std::string text, const std::string& part, const std::string& by) {
  // The search goes on behind the inserted text, so it ends even if `by` contains `part`.
  for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + by.size()))
    text.replace(at, part.size(), by);
  return text;
}

std::string AssetAddressResolver::InternalIdTransformFunc(const std::string& internalId) {
  const std::string platform = "Android/";
  if (!internalId.starts_with("http")) return internalId;
  if (internalId.find("/catalog") != internalId.npos) return Replaced(internalId, platform, "android/catalogs/");
  const size_t found = internalId.rfind("/" + platform);
  if (found == internalId.npos) return internalId;
  const size_t from = found + 1 + platform.size(), end = internalId.find('/', from);
  const std::string version = internalId.substr(from, end - from);
  // ".../Android/v1/a.bundle" has the version "v1" and becomes
  // ".../android/asset-bundles/a.bundle". Without a version, or a slash after it, the address
  // stays as it is.
  if (version.empty() || end == internalId.npos) return internalId;
  return Replaced(internalId, platform + version + "/", "android/asset-bundles/");
}
}  // namespace game
