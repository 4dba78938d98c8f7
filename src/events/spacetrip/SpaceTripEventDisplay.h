#pragma once
#include <string>

#include "mainscene/displays/EventDisplayBase.h"

namespace game {
class TypesetterTemplate;

// The tile of the space trip. The balls of a won level fly into it, and a badge says what the next win will bring.
class SpaceTripEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;
  // Nothing is claimed from the tile: the player opens the board when he likes.
  bool IsReadyToClaim() override { return false; }

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateViewByEventState();
  void UpdateView() override;
  void PlayHitEffect() override;
  void PlayMultiplierAnimation(const std::string& from, const std::string& to);

  Ref<SceneObject> _multiplierBadge;
  Ref<TypesetterTemplate> _multiplierText;
  bool _isHitEffectPlayed = false;
  Sequence _multiplierAnimation;
  std::vector<Subscription> _subscriptions;
  FIELDS(EventDisplayBase, _multiplierBadge, _multiplierText)
};
}  // namespace game
