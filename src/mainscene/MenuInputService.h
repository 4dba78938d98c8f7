#pragma once
#include "foundation/scopes/Service.h"
#include "ui/input/SceneInputService.h"

namespace game {
// The touches of the home screen.
class MenuInputService final : public Service<MenuInputService, ServiceScopeType::MainSceneScope>,
                               public SceneInputService {
 public:
  void Initialize() { ListenAs(*this); }
  void Destroy() override { StopListening(); }

 protected:
  // Closes the top dialog. Without one it asks whether the player wants to leave.
  bool BackButtonPressed() override;
};
}  // namespace game
