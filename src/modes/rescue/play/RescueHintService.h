#pragma once
#include <vector>

#include "foundation/scopes/Service.h"
#include "modes/rescue/pile/RescueLevelItem.h"

namespace game {
// Outlines things that would make a match when the player has not tapped for a while or keeps missing.
class RescueHintService final : public Service<RescueHintService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  void Initialize();
  void Destroy() override { ClearHint(); }
  // Call this in each frame while the level is played.
  void Update();
  void StopHints();

  // What a hint would show now; empty if nothing on the screen goes with what is chosen.
  static std::vector<RescueLevelMatchItem*> GetHintItems();
  // The things that the player can see and reach.
  static std::vector<RescueLevelMatchItem*> GetItemsOnScreen();

 private:
  void OnItemSelected(const RescueLevelMatchItem& item);
  void OnNonCollectableTapped();
  void TryShowHint();
  void ClearHint();
  Routine ShowHintSequence(std::vector<Ref<RescueLevelMatchItem>> items);

  float _idleTimer = 0;
  int _nonCollectableTapCount = 0;
  std::vector<Ref<RescueLevelMatchItem>> _hintItems;
  int _hintItemType = -1;
  bool _isShowingHint = false;
  Task _showHint;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
