#pragma once
#include <optional>

#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// How much energy is left. What the player has just taken from the board flies here, and is counted as it arrives.
class MergeEnergyPanel final : public Component {
 public:
  // Call this before the panel is first seen.
  void Initialize();
  // The first order of the dialog in which it stands.
  void SetBaseOrder(int order) { _baseOrder = order; }
  // So many batteries fly here from `from`, and bring `amount` of energy, which the event has counted already.
  // `onArrived` is called in any case.
  void OnEnergyClaimed(Vec3 from, int amount, int batteries, const Callback<>& onArrived);

  // For the end of the event, when its energy is spent already: shows what was left of it, and counts what is still
  // taken from the board.
  void ShowLast(int energy);

  // Goes on counting if another dialog had hidden the board meanwhile.
  void Enabled() override {
    if (_isCounting) Start(CountUp());
  }
  void Destroyed() override;

 private:
  int VisibleEnergy() const;
  Sequence Fly(Vec3 from, int amount, int turn);
  void Arrive();
  // Spent energy leaves at once; what comes is counted up.
  void Refresh();
  Routine CountUp();
  void Show(float amount);

  Ref<TextRenderer> _energyAmountText;
  Ref<SceneObject> _energyIcon;
  std::optional<int> _last;
  int _baseOrder = 0;
  float _shown = 0;
  bool _isCounting = false;
  Sequence _hit;
  Subscription _energyChanged, _delayChanged;
  FIELDS(Component, _energyAmountText, _energyIcon)
};
}  // namespace game
