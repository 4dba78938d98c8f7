/*
 * Collects taps, hints and the frame rate during a try. Initialize has to run first, since it
 * creates the meter and listens for selected items; AddLevelInfo later writes out what has been
 * gathered.
 */
#include "modes/rescue/play/RescueGameplayAnalyticsService.h"

#include "analytics/FpsMeter.h"
#include "analytics/Payload.h"
#include "modes/rescue/play/RescueGameTimerService.h"
#include "modes/rescue/play/RescueLevelInputService.h"

namespace game {
void RescueGameplayAnalyticsService::Initialize() {
  _fpsMeter = &FpsMeter::Instantiate(ServiceScopeType::RescueLevelSessionScope);
  const auto onSelected = [this](RescueLevelMatchItem& item) {
    // Both lists grow together: entry i of one belongs to entry i of the other.
    _clicks.push_back(item.ItemId());
    _clickDurations.push_back(GetElapsedTime());
  };
  _itemSelected = RescueLevelInputService::Instance().OnItemSelected.Subscribe({this, onSelected});
}
void RescueGameplayAnalyticsService::StartFpsMeter() {
  _fpsMeter->StartMeter();
}
void RescueGameplayAnalyticsService::SendFpsData() {
  _fpsMeter->StopMeter();
  GameAnalytics::SendFpsData(_fpsMeter->GetStatistics(), FpsRecordSource::RescueGameplay);
}

int RescueGameplayAnalyticsService::GetElapsedTime() {
  // Halves go to the even neighbour: 2.5 gives 2, and 3.5 gives 4.
  return int(RoundHalfEven(RescueGameTimerService::Instance().GetElapsedTime()));
}
void RescueGameplayAnalyticsService::RegisterHintShow(int itemType, bool isClicked) {
  _hintShows.push_back({itemType, GetElapsedTime(), isClicked});
}
void RescueGameplayAnalyticsService::AddLevelInfo(Payload& levelInfo) const {
  levelInfo.Add("clicks", _clicks).Add("durations", _clickDurations);
  // Without hints the "hints" entry is left out altogether. Otherwise it holds three lists of
  // equal length, in which one index stands for one hint.
  if (_hintShows.empty()) return;
  std::vector<int> types, times, clicks;
  for (const auto& [type, time, isClicked] : _hintShows) {
    types.push_back(type);
    times.push_back(time);
    clicks.push_back(isClicked);
  }
  levelInfo.Add(
      "hints",
      Payload().Add("hint_shown_item_ids", types).Add("hint_shown_duration", times).Add("is_hint_shown_click", clicks));
}
}  // namespace game
