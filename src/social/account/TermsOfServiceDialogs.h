#pragma once
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// What the server tells about new terms of service. Links in the legal text can be tapped.
struct TermsOfServiceTexts {
  std::string Title, Legal;
  std::string AcceptButton;  // only if the player has to accept
};

class TermsOfServiceDialog : public DialogBase {
 public:
  bool CloseByBackButton() override { return false; }

 protected:
  void SetTexts(const TermsOfServiceTexts& texts);

 private:
  Ref<TextRenderer> _titleText, _legalText;
  FIELDS(DialogBase, _titleText, _legalText)
};

// Announces new terms of service.
class TermsOfServiceWarningDialog final : public TermsOfServiceDialog {
 public:
  void Initialize(const TermsOfServiceTexts& texts);

 private:
  Ref<ActionButton> _closeButton;
  FIELDS(TermsOfServiceDialog, _closeButton)
};

// Asks the player to accept new terms of service. He cannot go on without that.
class TermsOfServiceAcceptDialog final : public TermsOfServiceDialog {
 public:
  void Initialize(const TermsOfServiceTexts& texts, Callback<> onAccept);

 private:
  Ref<ActionButton> _acceptButton;
  Ref<TextRenderer> _acceptButtonText;
  FIELDS(TermsOfServiceDialog, _acceptButton, _acceptButtonText)
};
}  // namespace game
