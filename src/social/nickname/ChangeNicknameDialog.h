#pragma once
#include "social/nickname/NicknameDialog.h"

namespace game {
class ActionButton;

// Lets the player write another name, and says what it costs.
class ChangeNicknameDialog final : public NicknameDialog {
 public:
  // `onClose` is called if the player leaves without a change.
  static void Open(const std::string& triggerReason, Callback<> onSuccess = {}, Callback<> onFail = {},
                   const Callback<>& onClose = {}, bool asOverlay = false);
  void Initialize(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail, const Callback<>& onClose);

  // Adds the price of a change to the text of a button that leads there.
  static std::string WithPrice(std::string text);

 private:
  bool HasPrice() const override;
  bool IsNewNicknameValid(const std::string& nickname) override;
  void OnContinueButtonClick(const std::string& nickname) override;

  Ref<ActionButton> _closeButton;
  Ref<SceneObject> _freeText;
  FIELDS(NicknameDialog, _closeButton, _freeText)
};
}  // namespace game
