#pragma once
#include "mainscene/displays/EventDisplayBase.h"

namespace game {
struct IndicatorData;

// The tile of the team chest: the balls of a won level fly into it, and a badge counts the chests that can be opened.
class TeamChestEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  bool IsReadyToClaim() override { return false; }

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override { UpdateView(); }
  void UpdateView() override;
  void OnEventChanged();
  IndicatorData Indicator();

  int _claimableCount = 0;    // as the tile shows it
  bool _isReminding = false;  // until the player touches the tile
  Subscription _eventChanged;
};
}  // namespace game
