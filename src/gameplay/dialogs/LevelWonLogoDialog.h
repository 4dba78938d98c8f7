#pragma once
#include "gameplay/dialogs/WonLogoDialog.h"

namespace game {
// After a match level; the stars and the time left follow in a dialog of their own.
class LevelWonLogoDialog final : public WonLogoDialog {
 public:
  static void Open(int starCount);
  void Initialize(int starCount);

 private:
  ServiceScopeType Scope() const override { return ServiceScopeType::GameplayScope; }
  void ShowNext() override;
  int _starCount = 0;
};
}  // namespace game
