#include "engine/core/Log.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "engine/core/TypeName.h"

namespace engine {
namespace {
struct Listeners {
  std::recursive_mutex Mutex;                       // a listener that fails logs from inside its own call
  std::vector<std::shared_ptr<Log::Listener>> All;  // null once the listener has ended
  bool Console = true;
};
Listeners& AllListeners() {
  static auto* listeners = new Listeners;  // lines may still come while the process ends
  return *listeners;
}
}  // namespace

void Log::Write(LogKind kind, std::string_view message) {
  Listeners& listeners = AllListeners();
  const std::lock_guard lock(listeners.Mutex);
  if (listeners.Console) {
    static constexpr const char* marks[] = {"", "Warning: ", "Error: "};
    std::fprintf(stderr, "%s%.*s\n", marks[int(kind)], int(message.size()), message.data());
  }
  for (size_t i = 0; i < listeners.All.size(); ++i)
    if (const auto listener = listeners.All[i]) (*listener)(kind, message);
}

std::shared_ptr<void> Log::Listen(Listener listener) {
  Listeners& listeners = AllListeners();
  const std::lock_guard lock(listeners.Mutex);
  std::erase(listeners.All, nullptr);
  listeners.All.push_back(std::make_shared<Listener>(std::move(listener)));
  // Dropping the token waits for a call on another thread, which may still use what the listener refers to.
  return {listeners.All.back().get(), [](void* ended) {
    Listeners& listeners = AllListeners();
    const std::lock_guard lock(listeners.Mutex);
    std::ranges::replace_if(listeners.All, [ended](const auto& l) { return l.get() == ended; }, nullptr);
  }};
}

void Log::SetConsole(bool on) {
  const std::lock_guard lock(AllListeners().Mutex);
  AllListeners().Console = on;
}

std::string CaughtText() {
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "an error of unknown kind";
  }
}

void LogCaught(std::string_view where) {
  Log::Error("{}: {}", where, CaughtText());
}

std::string PlaceText(const std::source_location& place) {
  // The compiler gives the path as it was called with, which may lead through other folders first.
  std::string_view file = place.file_name();
  for (const std::string_view top : {"/src/", "/tests/"})
    if (const size_t at = file.rfind(top); at != file.npos) file.remove_prefix(at + 1);
  return fmt::format("{}:{}", file, place.line());
}
std::string PlaceText(std::string_view what, const std::type_info* owner, const std::source_location& place) {
  return fmt::format("{}{} at {}", what, owner ? " of " + TypeName(*owner) : "", PlaceText(place));
}

void Assert(bool holds, std::string_view message, std::source_location place) {
  if (!holds) throw std::logic_error(fmt::format("{} ({})", message, PlaceText(place)));
}
}  // namespace engine
