#pragma once
#include <map>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "startup/scenes/ProfilerIdentifier.h"

namespace game {
// Measures how long the game takes to become usable, step by step, and reports it once for each start. Time that the
// game spends in the background does not count.
class GameStartupProfilerService final
    : public Service<GameStartupProfilerService, ServiceScopeType::ApplicationScope> {
 public:
  // Both times are in seconds since the process started; they are 0 after a restart.
  void Initialize(int initializeCount, double engineStartupTime, double initialSplashTime);

  void StartProfiling(ProfilerIdentifier identifier);
  void StopProfiling(ProfilerIdentifier identifier);

  void LogResults() const;
  // Sends the report and stops measuring.
  void SendProfilerData();
  // The report as JSON.
  std::string GetProfilerData() const;

 private:
  const char* _initializationType = "cold";
  std::map<ProfilerIdentifier, double> _startTimes;
  std::vector<std::pair<ProfilerIdentifier, double>> _results;  // in the order in which they ended
  double _engineStartupDuration = 0, _initialSplashDuration = 0;
  bool _isSent = false;
};
}  // namespace game
