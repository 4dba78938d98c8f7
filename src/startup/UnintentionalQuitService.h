#pragma once
#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// Phones end games that wait in the background. When that happens in the middle of a level, the next start goes on with
// it. A level that the player left himself is not kept.
class UnintentionalQuitService final : public Service<UnintentionalQuitService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Destroy() override;

 private:
  void TryLoadLastGameState();
  void OnFocusChanged(bool focused);
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
