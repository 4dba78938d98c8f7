#pragma once
#include "foundation/containers/LockCounter.h"
#include "social/nickname/NicknameDialog.h"

namespace game {
// Asks a new player for his nickname, for free. It stays open until the server has the name, or cannot be reached.
class SetNicknameDialog final : public NicknameDialog {
 public:
  // `triggerReason` tells the statistics where the player was asked.
  static void Open(const std::string& triggerReason, Callback<> onSuccess = {}, Callback<> onFail = {});
  // Opens the dialog if the player has no nickname yet. Otherwise it calls `onHasNickname` at once.
  static void TryOpen(const std::string& triggerReason, const Callback<>& onHasNickname, Callback<> onSuccess = {},
                      Callback<> onFail = {});
  void Initialize(const std::string& triggerReason, const Callback<>& onSuccess, const Callback<>& onFail);
  bool CloseByBackButton() override { return false; }

 private:
  bool HasPrice() const override { return false; }
  void OnContinueButtonClick(const std::string& nickname) override;

  LockHold _inputHold;
};
}  // namespace game
