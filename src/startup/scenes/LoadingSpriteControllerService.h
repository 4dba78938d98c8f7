#pragma once
#include <memory>

#include "foundation/scopes/Service.h"

namespace engine {
struct Sprite;
}

namespace game {
// Chooses the picture that covers a change of scenes: some features have one of their own.
class LoadingSpriteControllerService final
    : public Service<LoadingSpriteControllerService, ServiceScopeType::ApplicationScope> {
 public:
  // The usual picture when the service does not exist yet.
  static std::shared_ptr<Sprite> LoadingSprite();
  static std::shared_ptr<Sprite> DefaultLoadingSprite();

  // Features call these to show their own picture from now on, or to stop showing it.
  void OnRescueLevelLoaded();
  void OnNoRescueLevelPending() { _rescue = nullptr; }

 private:
  std::shared_ptr<Sprite> _rescue;
};
}  // namespace game
