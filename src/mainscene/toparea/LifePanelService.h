#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class LifePanel;

// All panels at home that show the player's lives.
class LifePanelService final : public Service<LifePanelService, ServiceScopeType::MainSceneScope> {
 public:
  void Register(LifePanel& panel);
  // Called when a heart has arrived at `caller`, which has updated itself.
  void UpdateLifeViewsExceptCaller(const LifePanel& caller);

 private:
  std::vector<Ref<LifePanel>> _lifePanels;
};
}  // namespace game
