#include "publisher/AppLoadIds.h"

#include <charconv>
#include <limits>

#include "engine/Engine.h"
#include "engine/core/Guid.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "foundation/texts/TextForm.h"

namespace game {
namespace {
constexpr auto LastIdKey = "HelvixPublishing.LastColdAppLoadId",
               CounterKey = "HelvixPublishing.LastColdAppLoadIdCounter";

// The second half of a random id.
int64_t GenerateAppLoadId() {
  const std::string guid = NewGuid();
  const std::string digits = guid.substr(19, 4) + guid.substr(24);
  uint64_t number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  return int64_t(number | 1);
}
}  // namespace

int64_t AppLoadIds::ToServerLoadId(int64_t id) {
  constexpr int64_t least = std::numeric_limits<int64_t>::min();
  const int64_t even = id & ~int64_t(1);
  return even == least ? least + 2 : even;
}

AppLoadIds::AppLoadIds() : _coldId(GenerateAppLoadId()) {
  auto& preferences = Preferences::Instance();
  _previousColdId = ParseNumber<int64_t>(preferences.Text(LastIdKey));
  const int64_t starts = ParseNumber<int64_t>(preferences.Text(CounterKey)).value_or(0);
  _coldIdCounter = starts < std::numeric_limits<int64_t>::max() ? starts + 1 : 1;
  preferences.SetText(LastIdKey, std::to_string(_coldId));
  preferences.SetText(CounterKey, std::to_string(_coldIdCounter));
  _paused = Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) {
    _state = sleeps ? Backgrounded : Foregrounded;
    RefreshWarmId(sleeps ? "OnAppPaused" : "OnAppResumed");
  }});
  _focusChanged = Device::Instance().FocusChanged.Subscribe({this, [this](bool isFocused) {
    if (_state == Backgrounded) return;
    if (std::exchange(_state, isFocused ? Foregrounded : Inactive) == Inactive && isFocused)
      RefreshWarmId("OnAppResumed");
  }});
}
void AppLoadIds::RefreshWarmId(const char* reason) {
  _warmId = GenerateAppLoadId();
  ++_warmIdCounter;
  WarmIdChanged(reason);
}
}  // namespace game
