#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/IScene.h"
#include "system/FocusService.h"

namespace game {
// The home screen.
class MainScene final : public IScene {
 public:
  Routine Initialize(Callback<> onScopeCreated) override;
  void OnLoadingCompleted() override;
  bool IsInitialized() const override { return _isInitialized; }
  InputService* GetInputService() const override;
  void ShowFloatingMessage(const std::string& message) override;
  void Destroy() override;

  Event<> OnMainSceneLoaded;

 private:
  void OpenScope(const Callback<>& onScopeCreated);
  void RegisterFirstTasks();
  Routine PrepareLevelWonAnimation();
  void SendBackendCommands();

  bool _isInitialized = false;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
