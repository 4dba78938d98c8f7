#include "engine/device/Device.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {
static std::filesystem::space_info SpaceAt(const std::filesystem::path& place) {
  std::filesystem::path there = std::filesystem::absolute(place);
  while (!std::filesystem::exists(there) && there.has_relative_path()) there = there.parent_path();
  std::error_code error;
  const auto space = std::filesystem::space(there, error);
  return error ? std::filesystem::space_info() : space;
}
int64_t Device::FreeDiskSpace(const std::filesystem::path& place) const {
  return int64_t(SpaceAt(place).available);
}
int64_t Device::DiskSize(const std::filesystem::path& place) const {
  return int64_t(SpaceAt(place).capacity);
}

void Device::OpenLink(const std::string& url) {
  constexpr std::string_view openable[] = {"https://", "http://", "market://", "mailto:"};
  const bool isOpenable = std::ranges::any_of(openable, [&](auto beginning) { return url.starts_with(beginning); });
  if (!isOpenable || url.find_first_of(" \n\r\t\"'<>\\") != url.npos) {
    Log::Warning("this link is none of the web, the store or mail, so it was not opened");
    return;
  }
  Open(url);
}
}  // namespace engine
