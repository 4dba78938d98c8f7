/*
 * Fills the two dialogs about new terms of service with the server's texts, and gives each its one
 * button: the warning just closes, the other also reports the acceptance.
 */
#include "social/account/TermsOfServiceDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/GlyphTextHyperlinkUtils.h"

namespace game {
COMPONENT(TermsOfServiceWarningDialog);
COMPONENT(TermsOfServiceAcceptDialog);

void TermsOfServiceDialog::SetTexts(const TermsOfServiceTexts& texts) {
  _titleText->SetText(texts.Title);
  _legalText->SetText(texts.Legal);
  // Needs the text set above, since the link buttons are made from it.
  GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(*_legalText, _legalText->Object());
}

void TermsOfServiceWarningDialog::Initialize(const TermsOfServiceTexts& texts) {
  SetTexts(texts);
  _closeButton->AssignAction({this, [this] { Close(); }});
}

void TermsOfServiceAcceptDialog::Initialize(const TermsOfServiceTexts& texts, Callback<> onAccept) {
  SetTexts(texts);
  _acceptButtonText->SetText(texts.AcceptButton);
  _acceptButton->AssignAction({this, [this, onAccept = std::move(onAccept)] {
    // The dialog is closed before the caller hears of the acceptance.
    Close();
    onAccept();
  }});
}
}  // namespace game
