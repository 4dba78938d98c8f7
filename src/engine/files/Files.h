#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// Returns the whole file, or nothing if it is absent or cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);
// Writes to a temporary file, syncs it to the disk and renames it, so that readers find either the old content or the
// new one, even after a crash. Creates missing folders. Returns false, with a log line, if the disk refuses.
bool WriteFile(const std::filesystem::path& file, std::string_view content);
// Returns when not even a loss of power takes what was written to the file. That takes a moment. False if the disk
// refuses, or if there is no such file.
bool SyncFile(const std::filesystem::path& file);
}  // namespace engine
