#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Single.h"

namespace engine {
// Keeps secrets out of plain files: sealed texts can be stored anywhere and opened on this device only.
class KeyStore : public Single<KeyStore> {
 public:
  virtual ~KeyStore() = default;
  std::string Seal(std::string_view secret);
  // None for a text that was changed, or sealed under another key.
  std::optional<std::string> Open(std::string_view sealed);

 protected:
  static constexpr size_t KeySize = 32;

 private:
  // KeySize random bytes. They are made when they are first needed, and stay the same as long as the game is installed.
  // A phone has a special place for such keys, which is not part of backups.
  virtual std::string Key() = 0;
  std::string CheckedKey();
};
}  // namespace engine
