#pragma once
#include "foundation/scopes/Service.h"

namespace game {
class FpsMeter;

// Tells how smoothly the home screen runs.
class MainSceneAnalyticsService final : public Service<MainSceneAnalyticsService, ServiceScopeType::MainSceneScope> {
 public:
  void StartFpsRecordingSession();
  // Also when the home screen closes. Dialogs that count their own frames call it first.
  void EndFpsRecordingSession();
  void Destroy() override { EndFpsRecordingSession(); }

 private:
  Ref<FpsMeter> _fpsMeter;
};
}  // namespace game
