#pragma once
#include <LevelBundle.pb.h>
#include <minizip/zip.h>

#include "engine/files/Files.h"
#include "levels/dynamic/LevelBundle.h"
#include "tests/levels/LevelWorld.h"

namespace game {
// A level of two variants, as a server would send it.
inline DynamicLevel MakeDynamicLevel(int number, const std::string& name = "tuned") {
  const LevelPair pair = MakeLevel({{6, "", 6, 9}, {0, "toy", 6, 6}}, {{3, "", 3, 3}}, name);
  DynamicLevel level;
  *level.mutable_base() = pair.Base;
  level.mutable_base()->set_no(number);
  for (const int ease : {2, 0}) {
    *level.add_variants() = pair.Variant;
    level.mutable_variants()->rbegin()->set_ease(ease);
  }
  return level;
}
inline std::string MakeBundle(const std::vector<DynamicLevel>& levels) {
  LevelBundle bundle;
  for (const auto& level : levels) *bundle.add_levels() = level;
  return bundle.SerializeAsString();
}
// The bytes of a zip archive with a folder and a file in it. The archive is made in `folder`.
inline std::string Zipped(const std::string& content, const std::filesystem::path& folder) {
  const std::string file = folder / "bundle.zip";
  const zipFile zip = zipOpen(file.c_str(), APPEND_STATUS_CREATE);
  for (const auto& [name, bytes] : {std::pair("levels/", std::string()), {"levels/bundle", content}}) {
    zipOpenNewFileInZip(zip, name, nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, Z_DEFAULT_COMPRESSION);
    zipWriteInFileInZip(zip, bytes.data(), unsigned(bytes.size()));
    zipCloseFileInZip(zip);
  }
  zipClose(zip, nullptr);
  return engine::ReadFile(file).value();
}
}  // namespace game
