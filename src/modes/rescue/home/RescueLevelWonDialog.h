#pragma once
#include "gameplay/dialogs/WonLogoDialog.h"

namespace game {
// The captive is free. The way home follows by itself.
class RescueLevelWonDialog final : public WonLogoDialog {
 public:
  static void Open();
  void Initialize();

 private:
  ServiceScopeType Scope() const override { return ServiceScopeType::RescueGameplayScope; }
  void ShowNext() override;
};
}  // namespace game
