#pragma once
#include "ui/tutorials/ExplanationTutorial.h"

namespace game {
class TreasureCaveInfoView;

// Explains the path through the treasure cave when the player enters it for the first time: who is there, where they
// go, and why.
class TreasureCaveInfoViewTutorial final : public ExplanationTutorial {
 public:
  explicit TreasureCaveInfoViewTutorial(TreasureCaveInfoView& view) : _view(&view) {}
  Routine Start() override;

 private:
  const Ref<TreasureCaveInfoView> _view;
};
}  // namespace game
