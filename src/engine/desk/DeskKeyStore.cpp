#include "engine/desk/DeskKeyStore.h"

#include "engine/core/Secrets.h"
#include "engine/files/Files.h"

namespace engine {
// If the disk was full, this tries again to store the key. Without it, nothing could be opened after a restart.
std::string DeskKeyStore::Key() {
  if (_key.empty()) {
    _key = ReadFile(_keyFile).value_or("");
    _isKept = _key.size() == KeySize;
    if (!_isKept) _key = RandomBytes(KeySize);
  }
  if (!_isKept) _isKept = WriteFile(_keyFile, _key);  // new files are readable by their owner only
  return _key;
}
}  // namespace engine
