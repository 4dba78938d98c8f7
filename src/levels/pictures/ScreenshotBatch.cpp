/*
 * Keeps the books of a batch that turns level files into pictures; drawing them is left to the
 * caller. The config checks the folders and lists the level files in order, and the proxy hands
 * these out one at a time. For each file the caller adds an entry and then moves on, since neither
 * step does the other. The manifest gathers the entries with their counts and can be written as
 * JSON and read back.
 */
#include "levels/pictures/ScreenshotBatch.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/files/Files.h"

namespace game {
namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {
constexpr const char *ManifestFile = "manifest.json", *Succeeded = "success", *HasFailed = "failed";

std::string Now() {
  const auto now = Clock::Instance().UtcNow();
  // Rounding down leaves a fraction that is not negative. With a clock that counts microseconds,
  // 123456 of them become 1234560, which fills the seven digits.
  const auto second = std::chrono::floor<std::chrono::seconds>(now);
  constexpr int perMicrosecond = 10;  // seven decimal places
  return fmt::format("{:%FT%T}.{:07}Z", fmt::gmtime(std::time_t(second.time_since_epoch().count())),
                     (now - second).count() * perMicrosecond);
}

// Save and Load both walk this table, so a field added here is written, and is then also required
// when reading. The JSON object keeps insertion order, so this is the order in the file too.
constexpr std::pair<const char*, std::string DSScreenshotEntry::*> EntryFields[] = {
    {"inputFile", &DSScreenshotEntry::InputFile},       {"outputFile", &DSScreenshotEntry::OutputFile},
    {"levelName", &DSScreenshotEntry::LevelName},       {"status", &DSScreenshotEntry::Status},
    {"errorMessage", &DSScreenshotEntry::ErrorMessage}, {"timestamp", &DSScreenshotEntry::Timestamp}};
constexpr std::pair<const char*, int DSScreenshotManifest::*> Counts[] = {
    {"totalFiles", &DSScreenshotManifest::TotalFiles},
    {"successCount", &DSScreenshotManifest::SuccessCount},
    {"failureCount", &DSScreenshotManifest::FailureCount}};
}  // namespace

std::string DSBatchConfig::FindError() const {
  if (InputFolder.empty()) return "Input folder not specified";
  if (!fs::is_directory(InputFolder)) return "Input folder does not exist: " + InputFolder.string();
  return OutputFolder.empty() ? "Output folder not specified" : "";
}
// Needs a config without an error, since the iterator throws if the folder is missing.
std::vector<fs::path> DSBatchConfig::FindLevels() const {
  std::vector<fs::path> files;
  for (const auto& entry : fs::directory_iterator(InputFolder)) {
    // Level0012_02.lvl is the second variant; variant 0 only has the sizes.
    const std::string name = entry.path().stem();
    // Without an underscore npos + 1 wraps to 0 and the whole name is parsed: Level0012 gives 0
    // and is left out.
    const int variant = std::atoi(name.substr(name.find_last_of('_') + 1).c_str());
    if (entry.path().extension() == ".lvl" && variant >= 1 && variant <= VariantsPerLevel)
      files.push_back(entry.path());
  }
  // A directory is walked in no fixed order; sorting makes the batch repeatable.
  std::ranges::sort(files);
  return files;
}

DSScreenshotEntry DSScreenshotEntry::Success(const std::string& inputFile, const std::string& outputFile,
                                             const std::string& levelName) {
  return {inputFile, outputFile, levelName, Succeeded, "", Now()};
}
DSScreenshotEntry DSScreenshotEntry::Failed(const std::string& inputFile, const std::string& levelName,
                                            const std::string& errorMessage) {
  return {inputFile, "", levelName, HasFailed, errorMessage, Now()};
}

bool DSScreenshotManifest::Save(const fs::path& folder) const {
  Json json{{"version", Version}, {"timestamp", Timestamp}};
  for (const auto& [key, count] : Counts) json[key] = this->*count;
  Json& entries = json["entries"] = Json::array();
  for (const DSScreenshotEntry& entry : Entries) {
    Json& row = entries.emplace_back();
    for (const auto& [key, field] : EntryFields) row[key] = entry.*field;
  }
  return WriteFile(folder / ManifestFile, json.dump(2) + "\n");
}
std::optional<DSScreenshotManifest> DSScreenshotManifest::Load(const fs::path& folder) {
  const auto text = ReadFile(folder / ManifestFile);
  if (!text) return std::nullopt;
  // Broken text, a missing key and a value of the wrong type all throw from this family, so a
  // half-filled manifest is not returned.
  try {
    const Json json = Json::parse(*text);
    DSScreenshotManifest manifest{.Version = json.at("version"), .Timestamp = json.at("timestamp")};
    for (const auto& [key, count] : Counts) manifest.*count = json.at(key);
    for (const Json& row : json.at("entries")) {
      DSScreenshotEntry& entry = manifest.Entries.emplace_back();
      for (const auto& [key, field] : EntryFields) entry.*field = row.at(key);
    }
    return manifest;
  } catch (const Json::exception&) {
    return std::nullopt;
  }
}
void DSScreenshotManifest::UpdateCounts() {
  // Counts anew from the status texts and leaves TotalFiles alone: after three of five files the
  // numbers may be 5, 2 and 1.
  const auto count = [this](const char* status) {
    return int(std::ranges::count(Entries, status, &DSScreenshotEntry::Status));
  };
  SuccessCount = count(Succeeded);
  FailureCount = count(HasFailed);
}

DSScreenshotProxy::DSScreenshotProxy(DSBatchConfig config, std::vector<fs::path> levelFiles)
    : _config(std::move(config)), _levelFiles(std::move(levelFiles)) {
  Manifest.Timestamp = Now();
  // The parameter has been moved from by now, so the member is asked.
  Manifest.TotalFiles = int(_levelFiles.size());
}
std::optional<fs::path> DSScreenshotProxy::GetCurrentLevelFile() const {
  return HasMoreLevels() ? std::optional(_levelFiles[_currentIndex]) : std::nullopt;
}
void DSScreenshotProxy::AddEntry(DSScreenshotEntry entry) {
  Manifest.Entries.push_back(std::move(entry));
  Manifest.UpdateCounts();
}
}  // namespace game
