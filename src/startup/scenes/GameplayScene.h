#pragma once
#include "foundation/scopes/IScene.h"

namespace game {
// A match level.
class GameplayScene final : public IScene {
 public:
  Routine Initialize(Callback<> onScopeCreated) override;
  void OnLoadingCompleted() override;
  bool IsInitialized() const override { return _isInitialized; }
  InputService* GetInputService() const override;
  void ShowFloatingMessage(const std::string& message) override;
  void Destroy() override;

 private:
  void InitializeServices();

  bool _isInitialized = false, _isLevelBuilt = false;
  bool _isResumed = false;  // the level was killed while it was played, and goes on
};
}  // namespace game
