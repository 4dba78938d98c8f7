#pragma once
#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// A group of assets that is downloaded together, from a file in content/Groups. docs/downloads.md describes it.
struct Group {
  // `folders` are those of the game's content; earlier ones win.
  static Group Read(const std::filesystem::path& file, const std::vector<std::filesystem::path>& folders);

  struct File {
    std::string Name;  // below the content folder
    std::filesystem::path Place;
  };
  std::string Name, Bundle;     // ItemPack00, itempack00
  std::string Catalogue;        // ItemPack, Feature or Rescue
  bool IsLocal = false;         // shipped even if the game has a content server
  nlohmann::ordered_json Info;  // the AssetBundleInfo that the game reads
  std::vector<std::string> Needs;
  std::vector<File> Files;  // sorted by name

  // Gives the same bytes for the same files. Otherwise all players would download everything again after each build.
  std::string Pack() const;
};

std::string ReadFile(const std::filesystem::path& file);
void WriteFile(const std::filesystem::path& file, const std::string& content);
std::string Md5(const std::string& bytes);
