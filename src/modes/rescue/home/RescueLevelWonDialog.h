#pragma once
#include "gameplay/dialogs/WonLogoDialog.h"

namespace game {
// Celebrates that the captive is free, and then opens the next scene by itself.
class RescueLevelWonDialog final : public WonLogoDialog {
 public:
  static void Open();
  void Initialize();

 private:
  ServiceScopeType Scope() const override { return ServiceScopeType::RescueGameplayScope; }
  void ShowNext() override;
};
}  // namespace game
