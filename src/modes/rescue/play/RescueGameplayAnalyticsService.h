#pragma once
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
class FpsMeter;
class Payload;

// Notes how one try at a rescue level is played, for the record of its end.
class RescueGameplayAnalyticsService final
    : public Service<RescueGameplayAnalyticsService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  void Initialize();
  void StartFpsMeter();
  // Ends the measurement, and sends its result.
  void SendFpsData();

  // Whole seconds of play.
  static int GetElapsedTime();
  void RegisterHintShow(int itemType, bool isClicked);
  // Adds all taps and hints.
  void AddLevelInfo(Payload& levelInfo) const;

 private:
  struct Hint {
    int ItemType, Time;
    bool IsClicked;
  };
  Ref<FpsMeter> _fpsMeter;
  std::vector<int> _clicks, _clickDurations;
  std::vector<Hint> _hintShows;
  Subscription _itemSelected;
};
}  // namespace game
