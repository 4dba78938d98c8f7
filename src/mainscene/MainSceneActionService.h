#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class DisplayBase;
enum class DisplayType : int;

// Events of the home screen, for features that wait for them.
class MainSceneActionService final : public Service<MainSceneActionService, ServiceScopeType::MainSceneScope> {
 public:
  // A display has been added to the home screen and can be used.
  Event<DisplayType, Ref<DisplayBase>> OnDisplayInitialized;
};
}  // namespace game
