#pragma once
#include "foundation/containers/LockCounter.h"
#include "social/nickname/NicknameDialog.h"

namespace game {
// Asks for the first name, which costs nothing. It stays until the server has heard the name, or cannot be reached.
class SetNicknameDialog final : public NicknameDialog {
 public:
  void Initialize(const std::string& triggerReason, const Callback<>& onSuccess, const Callback<>& onFail);
  bool CloseByBackButton() override { return false; }

 private:
  bool HasPrice() const override { return false; }
  void OnContinueButtonClick(const std::string& nickname) override;

  LockHold _inputHold;
};
}  // namespace game
