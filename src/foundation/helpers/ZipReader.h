#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/Namespace.h"

namespace game {
// Reads an archive that may come from outside, one entry after the other. Throws if it is damaged.
class ZipReader {
 public:
  explicit ZipReader(const std::filesystem::path& file);
  // The bytes of an archive, which must stay as long as this object.
  explicit ZipReader(std::string_view bytes);
  ZipReader(const ZipReader&) = delete;
  ~ZipReader();

  struct Entry {
    std::string Name;  // as the archive says: a path that may lead anywhere; that of a folder ends with "/"
    uint64_t Size;     // when unpacked
  };
  // The next entry of the archive, or nothing after the last one.
  std::optional<Entry> Next();
  // The content of the entry that Next has returned last. Ask for its size first: it may be more than there is room
  // for.
  std::string Read();

 private:
  void* _zip;
  uint64_t _size = 0;
  bool _hasBegun = false;
};
}  // namespace game
