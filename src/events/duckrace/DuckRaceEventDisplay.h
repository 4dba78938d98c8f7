#pragma once
#include "mainscene/displays/EventDisplayBase.h"

namespace game {
class RankMedal;

// The tile of the duck race: the player's rank while he races, and how long the event still goes.
class DuckRaceEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  bool IsReadyToClaim() override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateView() override { Refresh(); }
  void UpdateRemainingTime() override { Refresh(); }
  void Refresh();
  int RankToShow() const;

  Ref<SceneObject> _window;  // in place of a rank
  Ref<RankMedal> _rank;
  Subscription _eventChanged;
  FIELDS(EventDisplayBase, _window, _rank)
};
}  // namespace game
