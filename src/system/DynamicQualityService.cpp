/*
 * Watches the frame rate and moves the quality one level at a time. Watch feeds each counted frame
 * to Count, which decides when enough slow or fast frames have come together and calls TryChangeBy
 * through the two public methods. Levels set through ChangeQuality alone reach the screen, but
 * raise no event.
 */
#include "system/DynamicQualityService.h"

#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"

namespace game {
namespace {
constexpr int LowFrameRate = 46, HighFrameRate = 55;
constexpr int LowFramesToDecrease = 300, HighFramesToIncrease = 3600;
constexpr int64_t MemoryToIncrease = 315'621'376;  // bytes
}  // namespace

void DynamicQualityService::Initialize() {
  // The flag is set and tested in one step, so a second call starts no second watcher, which would
  // count every frame twice.
  if (std::exchange(_isWatching, true)) return;  // it has lived through a restart
  ScopeManager::Instance().CreateTask(ServiceScopeType::GeneralApplicationScope, Watch());
  LogManager::LogInfo(LogTag::Device, "Dynamic quality is started. Available memory: {}",
                      Device::Instance().FreeMemory());
}

void DynamicQualityService::ChangeQuality(QualityLevel level) {
  _qualityLevel = level;
  Screen::Instance().SetQuality(int(level));
  LogManager::LogInfo(LogTag::Device, "Quality set to {}.", EnumText(level));
}
bool DynamicQualityService::TryChangeBy(int step) {
  const int level = int(_qualityLevel) + step;
  // Beyond either end nothing changes and no event is raised.
  if (level < int(QualityLevel::QualityVeryLow) || level > int(QualityLevel::QualityHigh)) return false;
  ChangeQuality(QualityLevel(level));
  // Listeners are told last, when the screen already has the new quality.
  OnQualityChanged(_qualityLevel);
  return true;
}

Routine DynamicQualityService::Watch() {
  for (;; co_await NextFrame()) {
    // Loading makes every device stutter, so only every second frame of it counts.
    if (Scenes::Instance().SceneChangeInProgress()) co_await NextFrame();
    Count(int(RoundHalfEven(1 / Clock::Instance().UnscaledFrameTime())));
  }
}

void DynamicQualityService::Count(int framesPerSecond) {
  // These names refer to the fields of `_counts` itself, in the order in which Counts declares
  // them; reordering the struct would mix them up.
  auto& [low, high, lowGrace, highGrace] = _counts;
  if (framesPerSecond < LowFrameRate) {
    ++low;
  } else if (framesPerSecond >= HighFrameRate) {
    ++high;
  } else {
    // Only middling frames, from 46 to 54 per second, use up the grace; the tenth clears the
    // count. Fast frames do not clear the slow count, nor slow ones the fast count.
    if (--lowGrace == 0) low = 0, lowGrace = Counts().LowGrace;
    if (--highGrace == 0) high = 0, highGrace = Counts().HighGrace;
  }
  if (low >= LowFramesToDecrease) {
    TryDecreaseQualityByOneLevel();
  } else if (high >= HighFramesToIncrease) {
    if (Device::Instance().FreeMemory() < MemoryToIncrease)
      LogManager::LogWarning(LogTag::Device, "Low memory blocks quality update.");
    else
      TryIncreaseQualityByOneLevel();
  } else {
    return;
  }
  // Reached after every attempt, even one that was blocked by memory or by the end of the scale,
  // so the next needs a full count again: 3600 fast frames are a minute at 60 per second.
  _counts = {};
}
}  // namespace game
