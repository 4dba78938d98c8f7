#include "assets/content/AssetManagementUtils.h"

#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "foundation/helpers/ZipReader.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace fs = std::filesystem;

int64_t AssetManagementUtils::FreeMegabytes() {
  return Device::Instance().FreeDiskSpace(Engine::Instance().Options().Data) >> 20;
}
fs::path AssetManagementUtils::CacheFolderPath() {
  return Engine::Instance().Options().Data / "BundleCache";
}
fs::path AssetManagementUtils::GetCacheDirectory(const BundleLocation& bundle) {
  return CacheFolderPath() / bundle.BundleName / bundle.Hash;
}
AssetManagementUtils::CachedBundleStatus AssetManagementUtils::GetCachedBundleStatus(const BundleLocation& bundle) {
  std::error_code error;
  const auto size = fs::file_size(GetCachePath(bundle), error);
  if (error) return CachedBundleStatus::Missing;
  return size == uintmax_t(bundle.BundleSize) ? CachedBundleStatus::Valid : CachedBundleStatus::Corrupt;
}
void AssetManagementUtils::ClearCachedBundle(const BundleLocation& bundle) {
  std::error_code error;
  fs::remove_all(GetCacheDirectory(bundle), error);
  if (error)
    LogManager::LogError(LogTag::AssetManagement, "Failed to clear cached bundle {}: {}", bundle.BundleName,
                         error.message());
}

namespace {
// Names in an archive come from outside, and must not lead out of its folder.
bool LeadsOut(const fs::path& name) {
  return name.empty() || name.is_absolute() || std::ranges::find(name, "..") != name.end();
}

void UnpackAll(const fs::path& bundle, const fs::path& folder) {
  constexpr uint64_t most = 512 << 20;
  ZipReader zip(bundle);
  uint64_t sum = 0;
  while (const auto entry = zip.Next()) {
    if (LeadsOut(entry->Name)) throw std::runtime_error("holds a file of a wrong name");
    if (entry->Size > most || (sum += entry->Size) > most) throw std::runtime_error("holds too much");
    if (!WriteFile(folder / entry->Name, zip.Read())) throw std::runtime_error("finds no room");
  }
}
}  // namespace

bool AssetManagementUtils::Unpack(const fs::path& bundle, const fs::path& folder) {
  const fs::path unfinished = folder.string() + ".new";
  try {
    fs::remove_all(unfinished);
    UnpackAll(bundle, unfinished);
    fs::rename(unfinished, folder);
    return true;
  } catch (const std::exception& error) {
    LogManager::LogError(LogTag::AssetManagement, "Bundle {} {}", bundle.string(), error.what());
    std::error_code ignored;
    fs::remove_all(unfinished, ignored);
    return false;
  }
}
}  // namespace game
