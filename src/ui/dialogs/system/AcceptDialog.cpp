/*
 * Fills the dialog and gives its only button its work: the text is set first, then its links are
 * made, and a tap destroys the dialog before it calls back.
 */
#include "ui/dialogs/system/AcceptDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/GlyphTextHyperlinkUtils.h"

namespace game {
COMPONENT(AcceptDialog);

void AcceptDialog::Initialize(const std::string& text, Callback<> onAccept, Callback<std::string> onLinkClicked) {
  // Kept in a field, so that the hold lasts as long as the dialog does.
  _backKey = InputListener::Instance().BackButtonLock.Hold();
  _legalText->SetText(text);
  GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(*_legalText, _legalText->Object(),
                                                     {.IsBeforeHome = true, .OnClicked = std::move(onLinkClicked)});
  // Always answers no, so the button also works while input is locked.
  _acceptButton->AssignLockCheck([] { return false; });
  _acceptButton->AssignAction({this, [this, onAccept = std::move(onAccept)] {
    Object().DestroyNow();
    onAccept();
  }});
}
}  // namespace game
