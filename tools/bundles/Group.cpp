/*
 * Reads the description of a group of assets, finds its files and packs them into a zip.
 * Group::Read turns the beginnings of names into a sorted list of files, and Group::Pack reads
 * their content later, so the files must still be there by then. Problems are thrown as
 * exceptions, among them a beginning that matches no file. The helpers for reading, writing and
 * hashing also serve the caller.
 */
#include "Group.h"

#include <fmt/format.h>
#include <minizip/zip.h>
#include <openssl/evp.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

std::string ReadFile(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw std::runtime_error(file.string() + " cannot be read");
  return (std::ostringstream() << stream.rdbuf()).str();
}
void WriteFile(const fs::path& file, const std::string& content) {
  fs::create_directories(file.parent_path());
  // The flush shows a full disk here; the destructor of the stream would keep silent about it.
  if (!(std::ofstream(file, std::ios::binary) << content).flush())
    throw std::runtime_error(file.string() + " cannot be written");
}
std::string Md5(const std::string& bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  if (EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr) != 1)
    throw std::runtime_error("there is no MD5 on this system");
  std::string text;
  // Two digits for each byte, with a leading zero, make 32 characters for the 16 bytes of an MD5.
  for (unsigned i = 0; i < length; ++i) text += fmt::format("{:02x}", digest[i]);
  return text;
}

namespace {
// All files whose names begin with this text, such as "Protoforms/Dialogs/ItemHunt/" or "Atlases/ItemHunt".
std::map<std::string, fs::path> FilesOf(const std::string& beginning, const std::vector<fs::path>& folders) {
  std::map<std::string, fs::path> found;
  for (const fs::path& root : folders) {
    // For "Atlases/ItemHunt" the search starts in "Atlases" and the comparison below picks the
    // names; with a slash at the end it starts in the folder itself.
    const fs::path folder = root / fs::path(beginning).parent_path();
    if (!fs::exists(folder)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      const std::string name = fs::relative(entry.path(), root).generic_string();
      // emplace keeps a name that is already there, which lets earlier folders win.
      if (entry.is_regular_file() && name.starts_with(beginning) && entry.path().extension() != ".svg")
        found.emplace(name, entry.path());
    }
  }
  if (found.empty()) throw std::runtime_error("there is no file " + beginning);
  return found;
}

// The names of the things that belong to a pack: its name is their first tag.
std::vector<std::string> ThingsOf(const std::string& pack, const fs::path& sources) {
  std::vector<std::string> names;
  for (const auto& entry : fs::directory_iterator(sources / "Items")) {
    const Json thing = Json::parse(ReadFile(entry.path()));
    if (thing.contains("tags") && !thing["tags"].empty() && thing["tags"][0] == pack)
      names.push_back(entry.path().stem());
  }
  // Folders are listed in no certain order, and this order ends up in the group's information.
  std::ranges::sort(names);
  if (names.empty()) throw std::runtime_error("no thing has the tag " + pack);
  return names;
}
}  // namespace

Group Group::Read(const fs::path& file, const std::vector<fs::path>& folders) {
  const Json source = Json::parse(ReadFile(file));
  Group group;
  group.Name = file.stem();
  group.Catalogue = source.at("Catalog");
  group.IsLocal = source.value("Local", false);
  std::ranges::transform(group.Name, std::back_inserter(group.Bundle), [](char c) { return char(std::tolower(c)); });
  group.Needs = source.value("Needs", std::vector<std::string>());
  group.Info = {{"AssetGroup", source.value("AssetGroup", Json::array())}};

  std::vector<std::string> beginnings = source.value("Files", std::vector<std::string>());
  // Things are looked up in the last folder, which must therefore be the one with "Items". A thing
  // named Lamp adds the asset "ItemData/Lamp" and needs both "ItemData/Lamp.json" and
  // "Meshes/Lamp.mesh".
  if (source.contains("Things"))
    for (const std::string& thing : ThingsOf(source["Things"], folders.back())) {
      group.Info["AssetGroup"].push_back({{"Key", thing}, {"AssetReference", "ItemData/" + thing}});
      beginnings.push_back("ItemData/" + thing + ".json");
      beginnings.push_back("Meshes/" + thing + ".mesh");
    }
  std::map<std::string, fs::path> files;
  // A file that several beginnings match is taken once.
  for (const std::string& beginning : beginnings) files.merge(FilesOf(beginning, folders));
  for (const auto& [name, place] : files) group.Files.push_back({name, place});
  return group;
}

std::string Group::Pack() const {
  // The process number keeps two runs at the same time from writing to one file.
  const fs::path temporary = fs::temp_directory_path() / fmt::format("{}-{}.zip", Bundle, getpid());
  const zipFile zip = zipOpen(temporary.c_str(), APPEND_STATUS_CREATE);
  bool isGood = zip;
  const auto add = [&](const std::string& name, const std::string& content) {
    zip_fileinfo always{};
    // Midnight on 1 January 2000, as months count from 0. The real time would change the bytes
    // with each run.
    always.tmz_date = {0, 0, 0, 1, 0, 2000};
    // After the first failure, or if the zip could not be opened, nothing more is added.
    isGood = isGood &&
             zipOpenNewFileInZip(zip, name.c_str(), &always, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                                 Z_BEST_COMPRESSION) == ZIP_OK &&
             zipWriteInFileInZip(zip, content.data(), unsigned(content.size())) == ZIP_OK &&
             zipCloseFileInZip(zip) == ZIP_OK;
  };
  add("Groups/" + Name + ".json", Info.dump());
  for (const File& file : Files) add(file.Name, ReadFile(file.Place));
  // Closing writes the zip's directory, so the file is complete only now. It comes before isGood
  // in the condition so that the zip is closed after a failure too.
  isGood = zip && zipClose(zip, nullptr) == ZIP_OK && isGood;
  if (!isGood) throw std::runtime_error(temporary.string() + " cannot be written");
  const std::string packed = ReadFile(temporary);
  fs::remove(temporary);
  return packed;
}
