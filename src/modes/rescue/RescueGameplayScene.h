#pragma once
#include "foundation/scopes/IScene.h"

namespace game {
// A rescue level: somebody charming is in trouble, and the player clears the heap that holds him.
class RescueGameplayScene final : public IScene {
 public:
  // For the level that is loaded. Throws if it cannot be built.
  Routine Initialize(Callback<> onScopeCreated) override;
  void OnLoadingCompleted() override;
  bool IsInitialized() const override { return _isInitialized; }
  InputService* GetInputService() const override;
  void ShowFloatingMessage(const std::string& message) override;
  void Destroy() override;

 private:
  Routine CreateLevel();
  bool _isInitialized = false;
};
}  // namespace game
