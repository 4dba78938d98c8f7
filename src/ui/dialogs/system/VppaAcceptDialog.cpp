/*
 * Shows a localized text with links and a single accept button. A tap destroys the dialog first
 * and then calls back.
 */
#include "ui/dialogs/system/VppaAcceptDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/GlyphTextHyperlinkUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(VppaAcceptDialog);

void VppaAcceptDialog::Initialize(Callback<> onAccept) {
  _legalText->SetText(FastLocalize::Get("vppa_accept_text"));
  GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(*_legalText, _legalText->Object(), {.IsBeforeHome = true});
  // Always answers no, so that the button can be tapped while input is locked.
  _acceptButton->AssignLockCheck([] { return false; });
  _acceptButton->AssignAction({this, [this, onAccept = std::move(onAccept)] {
                                 Object().DestroyNow();
                                 onAccept();
                               }});
}
}  // namespace game
