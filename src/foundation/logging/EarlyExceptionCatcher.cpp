/*
 * Brings errors from two sources, the engine's log and Hear, together in Keep. There they are
 * stored until ConsumeErrors is called, and searched for signs of a full disk, which is then
 * announced on the main thread. Hear holds _newestMutex while Keep takes _mutex, so the two must
 * not be taken the other way round.
 */
#include "foundation/logging/EarlyExceptionCatcher.h"

#include <algorithm>

#include "engine/Engine.h"

namespace game {
// These are the texts of the operating system and of the database.
bool EarlyExceptionCatcher::IsAboutFullDisk(std::string_view error) {
  constexpr std::string_view texts[] = {"Disk full", "disk is full", "No space left on device",
                                        "unable to open database file"};
  return std::ranges::any_of(texts, [error](std::string_view text) { return error.find(text) != error.npos; });
}

EarlyExceptionCatcher::EarlyExceptionCatcher() {
  {
    const std::lock_guard lock(_newestMutex);
    _newest = this;
  }
  _engineLines = Log::Listen([this](LogKind kind, std::string_view line) {
    if (kind == LogKind::Error) Keep(line);
  });
}

EarlyExceptionCatcher::~EarlyExceptionCatcher() {
  const std::lock_guard lock(_newestMutex);
  // A restarted game may have put its own catcher here already, and that one must stay.
  if (_newest == this) _newest = nullptr;
}

void EarlyExceptionCatcher::Hear(std::string_view error) {
  const std::lock_guard lock(_newestMutex);
  if (_newest) _newest->Keep(error);
}

void EarlyExceptionCatcher::Keep(std::string_view error) {
  const std::lock_guard lock(_mutex);
  constexpr size_t mostErrors = 100;
  if (_keepsErrors && _errors.size() < mostErrors) _errors.emplace_back(error);
  // Does not depend on the storing above, so a full disk is still noticed after 100 errors or
  // after ConsumeErrors.
  if (_isDiskFull || !IsAboutFullDisk(error)) return;
  _isDiskFull = true;
  // Looks for the catcher again instead of capturing this one, which may be gone when the main
  // thread gets here.
  Engine::Instance().PostToMain([] {
    if (auto* catcher = Find()) catcher->DiskIsFull();
  });
}

std::vector<std::string> EarlyExceptionCatcher::ConsumeErrors() {
  const std::lock_guard lock(_mutex);
  _keepsErrors = false;
  return std::move(_errors);
}
}  // namespace game
