#include "social/legal/CcpaDialog.h"

#include "engine/scene/ComponentClass.h"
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

namespace game {
COMPONENT(CcpaDialog);

void CcpaDialog::Open() {
  DialogService::Instance().OpenDialog<CcpaDialog>("Dialogs/Legal/CcpaDialog");
}
void CcpaDialog::Initialize() {
  _legalText->SetText(ConsentUtils::GetLegalText("ccpa_text"));
  GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(*_legalText, _legalText->Object());
  _isInitiallyToggled = LegalOperationsService::IsCcpaEnabled();
  _toggleButton->SetIsToggled(_isInitiallyToggled);
  _toggleButton->AssignAction({this, [this](bool) { _stateChangeTime = TimeUtils::CurrentUtcTimeInMilliseconds(); }});
  _closeButton->AssignLockCheck([this] { return _isWaitingForResponse; });
  _closeButton->AssignAction({this, [this] { Close(); }});
  _saveButton->AssignAction({this, [this] { Save(); }});
}

void CcpaDialog::Save() {
  if (_toggleButton->IsToggled() == _isInitiallyToggled) return Close();
  if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
  _isWaitingForResponse = true;
  _saveButton->ShowLoading(true);
  const auto ended = [this] {
    _isWaitingForResponse = false;
    _saveButton->ShowLoading(false);
    Close();
  };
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
