/*
 * Takes the name that the player types, corrects it on every change and checks it when he presses
 * the continue button. OnUpdateNickname keeps tags, unsupported characters and excess length out
 * of the field, so IsNewNicknameValid has only the minimum length and bad words left to check.
 * Derived dialogs may add checks of their own and decide in OnContinueButtonClick what happens to
 * a valid name.
 */
#include "social/nickname/NicknameDialog.h"

#include "engine/core/Unicode.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/RegexUtil.h"
#include "mainscene/MainSceneUI.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "system/CameraService.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
// All characters that a name can have count as one in UTF-16, too.
static constexpr size_t MinNicknameLength = 3, MaxNicknameLength = 15;

void NicknameDialog::Initialize(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail) {
  _triggerReason = triggerReason;
  _onNicknameSetSuccess = std::move(onSuccess);
  _onNicknameSetFail = std::move(onFail);
  _continueButton->AssignAction({this, [this] {
    const std::string nickname = _inputField->Text();
    // Both calls are virtual, so the checks of the derived dialog apply here too.
    if (IsNewNicknameValid(nickname)) OnContinueButtonClick(nickname);
  }});
  _typed = _inputField->OnTextChanged.Subscribe({this, [this] { OnUpdateNickname(); }});
  _inputField->Focus();
  // The keyboard of a phone takes the lower part of narrow screens.
  const AspectRatio ratio = CameraService::Instance().Ratio();
  const float height = ratio == AspectRatio::Ratio9X21 ? 0.75f : ratio == AspectRatio::Ratio9X16 ? 0.625f : 0;
  RelativeContainer().SetLocalPosition({0, height, 0});
}

ButtonWithLoadingView& NicknameDialog::ContinueButton() const {
  return *_continueButton;
}

void NicknameDialog::ShowMessage(std::string_view term) {
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}
void NicknameDialog::ShowMessageBelow(std::string_view term) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term),
                                                        {CameraService::Instance().CameraX(), -5.2f, 0});
}

// Tags are removed first and without a message; only characters lost in the second step bring the
// warning. The rest is cut to 15 characters, so 18 typed letters lose the last 3. The field is
// written only if the result differs, so a change event caused by SetText finds nothing more to do
// and the correction comes to an end.
void NicknameDialog::OnUpdateNickname() {
  const std::string typed = RegexUtil::TrimTags(_inputField->Text());
  const std::string available = RegexUtil::TrimUnavailableCharacters(typed);
  if (available != typed) {
    LogManager::LogWarning(LogTag::Social, "Unavailable character used in nickname!");
    ShowMessage("character_not_supported");
  }
  const std::string nickname = ToText(ToCharacters(available).substr(0, MaxNicknameLength));
  if (nickname != _inputField->Text()) _inputField->SetText(nickname);
}

// The length comes first, so the player sees one message at a time: "Al" with 2 characters is too
// short, while 3 are enough and go on to the word filter.
bool NicknameDialog::IsNewNicknameValid(const std::string& nickname) {
  if (ToCharacters(nickname).size() < MinNicknameLength) return ShowMessageBelow("short_nickname_message"), false;
  if (!BadWordFilterService::Instance().IsWordValid(nickname, true))
    return ShowMessageBelow("invalid_name_message"), false;
  return true;
}
}  // namespace game
