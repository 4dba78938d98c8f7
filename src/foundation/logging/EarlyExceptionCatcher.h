#pragma once
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// Keeps the errors of a start until the crash reporter can hear of them, and notices a full disk.
class EarlyExceptionCatcher {
 public:
  // Returns the newest one, because a restarted game makes its own before the last one is destroyed. Main thread only.
  static EarlyExceptionCatcher* Find() { return _newest; }
  // Listens to the engine's errors from now on.
  EarlyExceptionCatcher();
  ~EarlyExceptionCatcher();
  // Passes an error to the newest one, if there is any. Can be called from any thread.
  static void Hear(std::string_view error);
  // Returns the errors that were kept so far. Later ones are not kept any more.
  std::vector<std::string> ConsumeErrors();
  // Raised once, by the first error about a full disk.
  Event<> DiskIsFull;
  static bool IsAboutFullDisk(std::string_view error);

 private:
  void Keep(std::string_view error);

  std::mutex _mutex;
  std::vector<std::string> _errors;
  bool _keepsErrors = true, _isDiskFull = false;
  std::shared_ptr<void> _engineLines;
  inline static std::mutex _newestMutex;  // held while it hears an error, so that it is not destroyed meanwhile
  inline static EarlyExceptionCatcher* _newest = nullptr;
};
}  // namespace game
