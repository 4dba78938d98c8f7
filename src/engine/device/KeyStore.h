#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Single.h"

namespace engine {
// Keeps secrets out of plain files: sealed texts can be stored anywhere and opened on this device only.
class KeyStore : public Single<KeyStore> {
 public:
  // The key is stored in this file, which only the player can read, and is made when it is first needed. A phone has a
  // special place for such keys, which is not part of backups: there, Key() has to ask the system instead.
  explicit KeyStore(std::filesystem::path keyFile) : _keyFile(std::move(keyFile)) {}
  std::string Seal(std::string_view secret);
  // None for a text that was changed, or sealed under another key.
  std::optional<std::string> Open(std::string_view sealed);

 private:
  const std::string& Key();
  const std::filesystem::path _keyFile;
  std::string _key;
  bool _isKept = false;  // whether the file holds the key
};
}  // namespace engine
