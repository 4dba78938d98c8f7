#pragma once
#include <memory>

#include "database/dao/GeneralDao.h"
#include "foundation/scopes/Service.h"
#include "gameplay/hints/HintFinder.h"

namespace game {
// Hints for one try at a level, unless the player has switched them off.
class HintService final : public Service<HintService, ServiceScopeType::LevelSessionScope> {
 public:
  void Initialize() { _finder = std::make_unique<HintFinder>(HintAbService::Instance().HintAbData()); }
  void Destroy() override { _finder.reset(); }
  // Once per frame while the level is played.
  void Update() {
    if (_finder && GeneralPreferences::HintEnabled()) _finder->Update();
  }

 private:
  std::unique_ptr<HintFinder> _finder;
};
}  // namespace game
