#pragma once
#include "foundation/scopes/Service.h"

namespace game {
class FpsMeter;

// Measures the frame rate of the home screen for analytics.
class MainSceneAnalyticsService final : public Service<MainSceneAnalyticsService, ServiceScopeType::MainSceneScope> {
 public:
  void StartFpsRecordingSession();
  // Called when the home screen closes, and by dialogs that measure their own frame rate.
  void EndFpsRecordingSession();
  void Destroy() override { EndFpsRecordingSession(); }

 private:
  Ref<FpsMeter> _fpsMeter;
};
}  // namespace game
