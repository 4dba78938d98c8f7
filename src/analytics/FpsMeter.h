#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace game {
// Where frames were counted.
enum class FpsRecordSource { MainScene, Gameplay, TreasureCave, SpaceTrip, MissionCenter, Merge, RescueGameplay };

struct FpsStatistics {
  float AverageFps = 0, Duration = 0;  // the latter in seconds of real time
  int MaxFps = 0, MinFps = 0;
  int Under20Fps = 0, Under50Fps = 0;  // how many seconds were slower than that
};

// Computes one value from the frames of each second, and statistics of these values.
class FpsMeterCalculator {
 public:
  // Adds a frame that has taken this many seconds of real time.
  void CalculateFps(float seconds);
  void Reset();
  FpsStatistics GetStatistics() const;

 private:
  static constexpr float UpdateInterval = 1;
  float _timeLeft = UpdateInterval, _accumulated = 0;
  int _frames = 0;  // since the last value

  float _duration = 0;
  float _minFps = 99999, _maxFps = 0, _totalFps = 0;
  int _count = 0, _under50 = 0, _under20 = 0;  // how many values there are, and how many are below 50 and 20
};

// Counts frames wherever a feature wants to know how smoothly it runs. The statistics begin anew whenever game time
// stands still.
class FpsMeter final : public Component {
 public:
  // The meter is destroyed with the scope.
  static FpsMeter& Instantiate(ServiceScopeType scope);
  void StartMeter();  // with new statistics
  void ResumeMeter();
  void StopMeter() { _isRecording = false; }
  bool IsRecording() const { return _isRecording; }
  FpsStatistics GetStatistics() const;

  void Created() override;
  void Update() override;

 private:
  FpsMeterCalculator _calculator;
  bool _isRecording = false, _sleeps = false, _wakes = false;
  Subscription _paused;
  double _lastFrame = 0;
};

namespace GameAnalytics {
void SendFpsData(const FpsStatistics& statistics, FpsRecordSource triggeredAt);
}
}  // namespace game

template <>
struct engine::EnumNames<game::FpsRecordSource> {
  static constexpr std::string_view Names[] = {"MainScene",     "Gameplay", "TreasureCave",  "SpaceTrip",
                                               "MissionCenter", "Merge",    "RescueGameplay"};
};
