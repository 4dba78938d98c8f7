#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// The whole file; none where it is absent or cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);
// Writes to a temporary name, brings it to the disk and renames it: whoever reads finds the old content or the new one,
// also after a crash. Makes missing folders. False, with a log line, where the disk refuses.
bool WriteFile(const std::filesystem::path& file, std::string_view content);
}  // namespace engine
