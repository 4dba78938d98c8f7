#include "mainscene/DialogWithFpsMeter.h"

#include "foundation/scopes/GameScene.h"
#include "mainscene/MainSceneAnalyticsService.h"

namespace game {
void DialogWithFpsMeter::Show(bool animate, bool overlay) {
  if (auto* home = MainSceneAnalyticsService::Find()) home->EndFpsRecordingSession();
  const GameScene* scene = GameScene::Open();
  Assert(scene, "a dialog opens above a scene");
  _fpsMeter = &FpsMeter::Instantiate(scene->Scope);
  _fpsMeter->StartMeter();
  DialogBase::Show(animate, overlay);
}

void DialogWithFpsMeter::Close(bool animate) {
  if (_fpsMeter) {
    _fpsMeter->StopMeter();
    GameAnalytics::SendFpsData(_fpsMeter->GetStatistics(), FpsRecordSource());
    _fpsMeter->Object().Destroy();
    _fpsMeter = nullptr;
    if (auto* home = MainSceneAnalyticsService::Find()) home->StartFpsRecordingSession();
  }
  DialogBase::Close(animate);
}
}  // namespace game
