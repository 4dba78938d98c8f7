#pragma once
#include "gameplay/dialogs/WonLogoDialog.h"

namespace game {
// Follows a won match level. Then LevelWonDialog shows the stars and the time left.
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
