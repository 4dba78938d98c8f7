#pragma once
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
struct IndicatorData;

// The tile of the team battle: the rank of the player's team on a flag, and how many steps of his road he can claim.
// After a level it shows the old numbers until the first piece of pie has landed.
class TeamBattleEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  bool IsReadyToClaim() override { return false; }
  // By turns the pie hops and shines. It steams while it stands still.
  void PlayIdleAnimation() override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateView() override;
  void OnEventChanged();
  void ShowNumbers(int rank, int claimable);
  IndicatorData Indicator(int claimable) const;

  Ref<TextRenderer> _rankText;
  Ref<SceneObject> _shield;  // in place of a rank
  Ref<ParticleSystem> _steam, _shine;
  bool _shinesNext = false;
  bool _isOpen = false;  // something has become claimable since the player came home
  Subscription _eventChanged;
  FIELDS(EventDisplayBase, _rankText, _shield, _steam, _shine)
};
}  // namespace game
