/*
 * Measures how smoothly the game runs and sends the result as an event. Each frame's real length
 * goes to the calculator, which condenses the frames of an interval into one reading and keeps
 * sum, extremes and counts of slow readings. Sleep is left out, and a stopped game clock discards
 * the readings so far.
 */
#include "analytics/FpsMeter.h"

#include "analytics/GameAnalytics.h"
#include "engine/Engine.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/DeviceUtils.h"

namespace game {
COMPONENT(FpsMeter);

void FpsMeterCalculator::CalculateFps(float seconds) {
  constexpr float highestFps = 300;
  constexpr int longestRecord = 3600;
  // Such a frame has no rate, and zero would be a division by zero.
  if (seconds <= 0) return;
  _duration += seconds;
  _timeLeft -= seconds;
  _accumulated += 1 / seconds;
  ++_frames;
  if (_timeLeft > 0) return;
  const float fps = std::min(_accumulated / float(_frames), highestFps);
  _timeLeft = UpdateInterval;
  _accumulated = 0;
  _frames = 0;
  _totalFps += fps;
  ++_count;
  _minFps = std::min(_minFps, fps);
  _maxFps = std::max(_maxFps, fps);
  // A comparison adds 0 or 1. A reading of 15 counts as below 50 and as below 20.
  _under50 += fps < 50;
  _under20 += fps < 20;
  // The reading after the 3600th throws the whole record away, itself included, and recording
  // begins anew.
  if (_count > longestRecord) Reset();
}
// Keeps the frames of the second that has begun.
void FpsMeterCalculator::Reset() {
  // Copying a fresh object back returns every other field to its initial value, so a new field
  // needs no line here unless it must survive.
  FpsMeterCalculator fresh;
  fresh._timeLeft = _timeLeft;
  fresh._accumulated = _accumulated;
  fresh._frames = _frames;
  *this = fresh;
}
FpsStatistics FpsMeterCalculator::GetStatistics() const {
  // Without a reading the average is 0 instead of a division by zero. Otherwise two decimals are
  // kept: 59.876 becomes 59.88.
  return {.AverageFps = _count ? float(RoundHalfEven(double(_totalFps) / _count * 100) / 100) : 0,
          .Duration = float(RoundHalfEven(double(_duration) * 1000) / 1000),
          .MaxFps = int(RoundHalfEven(_maxFps)),
          .MinFps = int(RoundHalfEven(_minFps)),
          .Under20Fps = _under20,
          .Under50Fps = _under50};
}

FpsMeter& FpsMeter::Instantiate(ServiceScopeType scope) {
  return SceneObject::Create("FpsMeter", &ScopeManager::Instance().GetServiceScope(scope)->ScopeObject())
      .Add<FpsMeter>();
}
void FpsMeter::StartMeter() {
  _calculator.Reset();
  ResumeMeter();
}
void FpsMeter::ResumeMeter() {
  _isRecording = true;
  // Otherwise the time since the meter last ran would count as one very long frame.
  _lastFrame = Clock::Instance().RealTime();
}
void FpsMeter::Created() {
  _paused = Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) {
    _sleeps = sleeps;
    _wakes = !sleeps;
  }});
}
// Uses real time, because game time counts at most a tenth of a second for each frame, and would hide slow ones.
void FpsMeter::Update() {
  if (!_isRecording) return;
  // The time is stored even if the frame is then skipped, so the next one is measured from here.
  const double now = Clock::Instance().RealTime(), seconds = now - std::exchange(_lastFrame, now);
  if (_sleeps || std::exchange(_wakes, false)) return;  // the frame may be as long as the sleep
  // At time scale 0 the finished readings are dropped at every frame, so the statistics cover only
  // play since then.
  Clock::Instance().TimeScale() == 0 ? _calculator.Reset() : _calculator.CalculateFps(float(seconds));
}
FpsStatistics FpsMeter::GetStatistics() const {
  const FpsStatistics fps = _calculator.GetStatistics();
  LogManager::LogInfo(LogTag::Device,
                      "Average FPS: {} / Duration: {} / Max FPS: {} / Min FPS: {} / <20 FPS Spikes: {} / <50 FPS "
                      "Spikes: {}",
                      fps.AverageFps, fps.Duration, fps.MaxFps, fps.MinFps, fps.Under20Fps, fps.Under50Fps);
  return fps;
}

// The figures form a nested object under one key, while the occasion travels beside the data as
// text.
void GameAnalytics::SendFpsData(const FpsStatistics& fps, FpsRecordSource triggeredAt) {
  Send({.Name = "FPS",
        .Text2 = EnumName(triggeredAt),
        .Data = JsonBaseData().Add("fps_data_list", Payload()
                                                        .Add("avg_fps", fps.AverageFps)
                                                        .Add("connection_type", NetworkUtils::GetConnectionType())
                                                        .Add("duration", fps.Duration)
                                                        .Add("max_fps", fps.MaxFps)
                                                        .Add("min_fps", fps.MinFps)
                                                        .Add("under_20_fps", fps.Under20Fps)
                                                        .Add("under_50_fps", fps.Under50Fps))});
}
}  // namespace game
