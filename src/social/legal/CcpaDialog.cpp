/*
 * Lets the player read the legal texts, move a switch and save the choice through
 * LegalOperationsService. Initialize lays out the texts and remembers the stored setting, and Save
 * compares the switch with it. While an answer is awaited the dialog cannot be closed by the
 * player, and the answer closes it whether the change succeeded or failed.
 */
#include "social/legal/CcpaDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/MainSceneUI.h"
#include "social/account/ConsentUtils.h"
#include "social/legal/LegalOperationsService.h"
#include "system/CameraService.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/GlyphTextHyperlinkUtils.h"
#include "ui/interactables/ToggleButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(CcpaDialog);

void CcpaDialog::Open() {
  DialogService::Instance().OpenDialog<CcpaDialog>("Dialogs/Legal/CcpaDialog");
}
void CcpaDialog::Initialize() {
  RepositionTexts();
  _isInitiallyToggled = LegalOperationsService::IsCcpaEnabled();
  _toggleButton->SetIsToggled(_isInitiallyToggled);
  // Keeps the moment of the last move of the switch, not that of saving, because this is the time
  // the server is told.
  _toggleButton->AssignAction({this, [this](bool) { _stateChangeTime = TimeUtils::CurrentUtcTimeInMilliseconds(); }});
  // Holds the dialog open while a request runs; the answer then resets the buttons and closes it.
  _closeButton->AssignLockCheck([this] { return _isWaitingForResponse; });
  _closeButton->AssignAction({this, [this] { Close(); }});
  _saveButton->AssignAction({this, [this] { Save(); }});
}

// Makes the frame as high as the words need it in the player's language.
static void FitHeight(const TextRenderer& text, const std::string& words, RectFrame& frame, float rim = 0) {
  // The width stays and only the height changes: words 2.0 high with a rim of 0.8 make a frame 2.8
  // high.
  frame.SetSize({frame.Size().x, text.LayoutOf(words).Area.Height + rim});
}
void CcpaDialog::AddText(TextRenderer& text, const std::string& term) {
  const std::string words = FastLocalize::Get(term, ConsentUtils::TermsPageUrl(), ConsentUtils::PrivacyPageUrl());
  auto& frame = *text.Object().Get<RectFrame>();
  // Measures the words with the link markup taken out, as the markup would make the frame too
  // high. The frame is sized before it joins the scroll content.
  FitHeight(text, GlyphTextHyperlinkUtils::ParseCustomLinks(words).Text, frame);
  text.SetText(words);
  GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(text, text.Object(), {.TargetMask = _scrollableArea.Get()});
  _scrollContent->AddChild(frame);
}
// The calls follow the order of the content, from the first text past the switch to the second.
// The save button comes last, because its place depends on the finished content.
void CcpaDialog::RepositionTexts() {
  constexpr float gap = 0.5f, rim = 0.8f;
  _scrollContent->AddSpace(0.1f);
  AddText(*_legalText1, "ccpa_text_1");
  _scrollContent->AddSpace(gap);
  const std::string choice = FastLocalize::Get("ccpa_toggle_text");
  _toggleText->SetText(choice);
  FitHeight(*_toggleText, choice, *_toggleText->Object().Get<RectFrame>());
  // The container gets the same height as the words plus the rim, so that it encloses the switch's
  // text with some room.
  FitHeight(*_toggleText, choice, *_toggledTextContainer, rim);
  _toggleButton->SetTargetMask(_scrollableArea.Get());
  _scrollContent->AddChild(*_toggledTextContainer);
  _scrollContent->AddSpace(gap);
  AddText(*_legalText2, "ccpa_text_2");
  _scrollContent->AddSpace(0.2f);
  SceneObject& save = _saveButton->Object();
  // Shifts the button by what FitHeight returns, so this must run once per dialog and after
  // everything has been added.
  save.SetLocalPosition(save.LocalPosition() + Vec3(0, _scrollableArea->FitHeight({_panel}), 0));
}

void CcpaDialog::Save() {
  // A switch moved there and back counts as unchanged, and nothing is sent.
  if (_toggleButton->IsToggled() == _isInitiallyToggled) return Close();
  if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
  // Must be set before the call below, which can fail at once if there is no user id yet. Set
  // afterwards, it would stay true and lock the dialog.
  _isWaitingForResponse = true;
  _saveButton->ShowLoading(true);
  const auto ended = [this] {
    _isWaitingForResponse = false;
    _saveButton->ShowLoading(false);
    Close();
  };
  // Closes the dialog too. The stored setting is still the old one, since the service changes it
  // only after the server agrees.
  const auto failed = [this, ended] {
    ShowNoConnection();
    ended();
  };
  LegalOperationsService::Instance().SyncCcpaEnable(_stateChangeTime, _toggleButton->IsToggled(), {this, ended},
                                                    {this, failed});
}
void CcpaDialog::ShowNoConnection() const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get("no_connection_alert"),
                                                        {CameraService::Instance().CameraX(), 6.81f, 0});
}
}  // namespace game
