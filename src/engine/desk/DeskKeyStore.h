#pragma once
#include <filesystem>

#include "engine/device/KeyStore.h"

namespace engine {
// Stores the key in a file, which only the player can read.
class DeskKeyStore final : public KeyStore {
 public:
  explicit DeskKeyStore(std::filesystem::path keyFile) : _keyFile(std::move(keyFile)) {}

 private:
  std::string Key() override;
  const std::filesystem::path _keyFile;
  std::string _key;
  bool _isKept = false;  // whether the file holds the key
};
}  // namespace engine
