#include "mainscene/MainSceneAnalyticsService.h"

#include "analytics/FpsMeter.h"

namespace game {
void MainSceneAnalyticsService::StartFpsRecordingSession() {
  if (!_fpsMeter) _fpsMeter = &FpsMeter::Instantiate(ServiceScopeType::MainSceneScope);
  _fpsMeter->StartMeter();
}
void MainSceneAnalyticsService::EndFpsRecordingSession() {
  if (!_fpsMeter || !_fpsMeter->IsRecording()) return;
  _fpsMeter->StopMeter();
  GameAnalytics::SendFpsData(_fpsMeter->GetStatistics(), FpsRecordSource::MainScene);
}
}  // namespace game
