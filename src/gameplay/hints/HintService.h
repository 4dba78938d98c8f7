#pragma once
#include <memory>

#include "foundation/scopes/Service.h"
#include "gameplay/hints/HintFinder.h"

namespace game {
// Hints for one try at a level, where the player wants them.
class HintService final : public Service<HintService, ServiceScopeType::LevelSessionScope> {
 public:
  void Initialize() {
    _finder = std::make_unique<HintFinder>(HintAbData());  // PENDING(abtest): the data of HintAbService
  }
  void Destroy() override { _finder.reset(); }
  // Once per frame while the level is played.
  void Update() {
    if (_finder) _finder->Update();  // PENDING(database): only while GeneralPreferences.HintEnabled
  }

 private:
  std::unique_ptr<HintFinder> _finder;
};
}  // namespace game
