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
  // The newest one: a game that begins anew has its own before the last one goes. On the main thread only.
  static EarlyExceptionCatcher* Find() { return _newest; }
  // Errors of the engine are heard from now on.
  EarlyExceptionCatcher();
  ~EarlyExceptionCatcher();
  // Tells the newest one, if there is any; from any thread.
  static void Hear(std::string_view error);
  // What was kept so far. Nothing more is kept.
  std::vector<std::string> ConsumeErrors();
  // Once in a run.
  Event<> DiskIsFull;
  static bool IsAboutFullDisk(std::string_view error);

 private:
  void Keep(std::string_view error);

  std::mutex _mutex;
  std::vector<std::string> _errors;
  bool _keepsErrors = true, _isDiskFull = false;
  std::shared_ptr<void> _engineLines;
  inline static std::mutex _newestMutex;  // held while it hears, so that it does not go meanwhile
  inline static EarlyExceptionCatcher* _newest = nullptr;
};
}  // namespace game
