#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// Pictures of all levels in a folder, and a list of what became of each: for designers, who look through them.
struct DSBatchConfig {
  // The first error, or an empty text.
  std::string FindError() const;
  // The files of the first variants of each level, by name.
  std::vector<std::filesystem::path> FindLevels() const;

  std::filesystem::path InputFolder, OutputFolder;
  int VariantsPerLevel = 1;
};

struct DSScreenshotEntry {
  static DSScreenshotEntry Success(const std::string& inputFile, const std::string& outputFile,
                                   const std::string& levelName);
  static DSScreenshotEntry Failed(const std::string& inputFile, const std::string& levelName,
                                  const std::string& errorMessage);

  std::string InputFile, OutputFile, LevelName, Status, ErrorMessage, Timestamp;
};

struct DSScreenshotManifest {
  // As manifest.json of that folder.
  bool Save(const std::filesystem::path& folder) const;
  // No value if the file is missing or broken.
  static std::optional<DSScreenshotManifest> Load(const std::filesystem::path& folder);
  void UpdateCounts();

  std::string Version = "1.0", Timestamp;
  int TotalFiles = 0, SuccessCount = 0, FailureCount = 0;
  std::vector<DSScreenshotEntry> Entries = {};
};

// How far the batch has come.
class DSScreenshotProxy {
 public:
  DSScreenshotProxy(DSBatchConfig config, std::vector<std::filesystem::path> levelFiles);

  bool HasMoreLevels() const { return _currentIndex < _levelFiles.size(); }
  std::optional<std::filesystem::path> GetCurrentLevelFile() const;
  void MoveToNext() { ++_currentIndex; }
  void AddEntry(DSScreenshotEntry entry);
  bool SaveManifest() const { return Manifest.Save(_config.OutputFolder); }

  DSScreenshotManifest Manifest;

 private:
  DSBatchConfig _config;
  std::vector<std::filesystem::path> _levelFiles;
  size_t _currentIndex = 0;
};
}  // namespace game
