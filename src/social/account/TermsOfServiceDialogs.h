#pragma once
#include <string>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// What the server has to say about the terms. Links in the legal text can be tapped.
struct TermsOfServiceTexts {
  std::string Title, Legal;
  std::string AcceptButton;  // where the player has to accept
};

// The back key does not close them.
class TermsOfServiceDialog : public DialogBase {
 public:
  bool CloseByBackButton() override { return false; }

 protected:
  void SetTexts(const TermsOfServiceTexts& texts);

 private:
  Ref<TextRenderer> _titleText, _legalText;
  FIELDS(DialogBase, _titleText, _legalText)
};

// New terms will come, and the player has seen it.
class TermsOfServiceWarningDialog final : public TermsOfServiceDialog {
 public:
  void Initialize(const TermsOfServiceTexts& texts);

 private:
  Ref<ActionButton> _closeButton;
  FIELDS(TermsOfServiceDialog, _closeButton)
};

// New terms are there. Only who accepts them goes on.
class TermsOfServiceAcceptDialog final : public TermsOfServiceDialog {
 public:
  void Initialize(const TermsOfServiceTexts& texts, Callback<> onAccept);

 private:
  Ref<ActionButton> _acceptButton;
  Ref<TextRenderer> _acceptButtonText;
  FIELDS(TermsOfServiceDialog, _acceptButton, _acceptButtonText)
};
}  // namespace game
