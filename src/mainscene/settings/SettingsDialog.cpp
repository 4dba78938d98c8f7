/*
 * Connects the switches and buttons of the settings dialog to the services behind them. Initialize
 * sets everything up once, and after that the callbacks do the work, most of them answering with a
 * floating message. The switch states are remembered at the start and compared when the dialog
 * closes, so changes are reported together and not one by one. Actions that use the dialog are
 * bound to it, while those that only open another dialog need nothing from it.
 */
#include "mainscene/settings/SettingsDialog.h"

#include "backend/GameBackendService.h"
#include "database/dao/GeneralDao.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/app/Constants.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "player/UserService.h"
#include "social/account/AccountDeletionDialogs.h"
#include "social/account/AccountDialogs.h"
#include "social/account/SignInDialog.h"
#include "social/account/UserLoginService.h"
#include "social/legal/CcpaDialog.h"
#include "social/legal/LegalOperationsService.h"
#include "social/nickname/ChangeNicknameDialog.h"
#include "social/nickname/SetNicknameDialog.h"
#include "social/notifications/NotificationService.h"
#include "social/support/HelpshiftService.h"
#include "social/teams/SocialService.h"
#include "ui/IndicatorView.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogToggle.h"
#include "ui/dialogs/PreferenceToggles.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SettingsDialog);

void SettingsDialog::Open() {
  DialogService::Instance().OpenDialog<SettingsDialog>("Dialogs/Settings/SettingsDialog");
}

void SettingsDialog::Initialize() {
  // This must come before the toggles can be touched, as Close measures the changes against it.
  _switches = GeneralPreferencesAnalytics::GetSwitches();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _toggles->Initialize({this, [this](std::string_view term) { ShowMessage(term); }});
  _notificationToggle->Initialize(GeneralPreferences::NotificationsEnabled(), {this, [this](bool on) {
    NotificationService::AllowNotifications(on);
    ShowMessage(on ? "notification_on" : "notification_off");
  }});
  // Setting this text once is enough, because ChangeNickname closes the dialog before the nickname
  // can change.
  _nicknameButtonText->SetText(
      FastLocalize::Get(UserService::Instance().HasNickname() ? "settings_change_nickname" : "settings_set_nickname"));
  _nicknameButton->AssignAction({this, [this] { ChangeNickname(); }});
  SetUpTeamChat();
  SetUpAccount();
  SetUpLinks();
  _idTextButton->AssignAction({this, [this] { OnIdTouched(); }});
  ShowId();
}

void SettingsDialog::SetUpTeamChat() {
  // This is asked anew at each use, so a ban that comes while the dialog is open counts too. The
  // toggle gets the same test as `change`, so that both agree.
  const auto isProhibited = [] { return GeneralDao::Instance().IsTeamChatProhibited(); };
  const auto change = [this, isProhibited](bool on) {
    if (isProhibited()) return ShowMessage("team_chat_prohibited");
    SocialService::Instance().SetTeamChatEnabled(on);
    ShowMessage(on ? "team_chat_on" : "team_chat_off");
  };
  _teamChatToggle->Initialize(SocialService::Instance().TeamChatEnabled(), {this, change}, isProhibited);
}

// A player who has signed in with all providers can only sign out.
void SettingsDialog::SetUpAccount() {
  const auto providers = UserLoginService::Providers();
  // Without providers all_of is true, which hides the save button, and the test for empty hides
  // the other one. With two providers and one login, only the save button shows.
  const bool isSaved = std::ranges::all_of(providers, UserService::IsLoggedInTo);
  _saveProgressButton->Object().SetActive(!isSaved);
  _signOutButton->Object().SetActive(isSaved && !providers.empty());
  if (providers.empty()) _nicknameButton->Object().SetLocalPosition({0, -1.2f, 0});  // in the middle of the empty space
  _saveProgressButton->AssignAction([] { SignInDialog::Open(); });
  _signOutButton->AssignAction([] { SignOutConfirmDialog::Open(); });
}

void SettingsDialog::SetUpLinks() {
  constexpr float distance = 2.65f;
  const auto& help = HelpshiftService::Instance();
  const std::pair<const Ref<ActionButton>&, bool> links[] = {
      {_helpButton, help.IsHelpshiftInstalled()},
      {_privacyButton, LegalOperationsService::ShouldShowCcpaSettings()},
      {_accountDeletionButton, true}};
  // The shown buttons are centred around 0: three stand at -2.65, 0 and 2.65, two at -1.325 and
  // 1.325. Account deletion is always shown, so the count is at least 1.
  float x = -distance * float(std::ranges::count(links, true, [](const auto& link) { return link.second; }) - 1) / 2;
  for (const auto& [button, isShown] : links) {
    button->Object().SetActive(isShown);
    // A hidden button takes no place, so `x` moves on only for those that are shown.
    if (!isShown) continue;
    button->Object().SetLocalPosition({x, button->Object().LocalPosition().y, 0});
    x += distance;
  }

  const auto mark = [this](int unread) {
    _helpIndicator->SetIndicatorState(unread > 0 ? IndicatorData::RedExclamation() : IndicatorData::Off());
  };
  // The mark is set once for the present count, and the subscription then keeps it right while the
  // dialog is open.
  mark(help.HelpshiftUnreadMessageCount());
  _unreadChanged = HelpshiftService::Instance().OnUnreadMessageCountChange.Subscribe({this, mark});
  _helpButton->AssignAction({this, [mark] {
    HelpshiftService::Instance().ShowHelpshift();
    // The mark goes out at once, without waiting for a new count.
    mark(0);
  }});
  _privacyButton->AssignAction([] { CcpaDialog::Open(); });
  // Deletion needs the server. Without one the dialog stays open and only shows a message.
  _accountDeletionButton->AssignAction({this, [this] {
    GameBackendService::IsThereServer() ? AccountDeletionInfoDialog::Open()
                                        : ShowMessage("internet_connection_required");
  }});
}

void SettingsDialog::ShowMessage(std::string_view term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term), _floatingText->Position());
}

// The dialog closes in all three cases, and what follows uses nothing of it. That is why the last
// message goes through Scenes: ShowMessage would place it by a dialog that is closing. The
// callback that opens the settings again captures nothing for the same reason.
void SettingsDialog::ChangeNickname() {
  Close();
  if (!UserService::Instance().HasNickname()) return SetNicknameDialog::Open("Settings");
  if (GameBackendService::IsThereServer()) return ChangeNicknameDialog::Open("Settings", {}, {}, [] { Open(); });
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
}

void SettingsDialog::Close(bool animate) {
  DialogBase::Close(animate);
  // Close may be called twice. The second call finds no changes to send.
  GeneralPreferencesAnalytics::SendChanges(std::exchange(_switches, GeneralPreferencesAnalytics::GetSwitches()));
  // Find is used because the dialog may close when there is no main scene UI.
  if (auto* home = MainSceneUI::Find()) home->DisableFloatingMessage();
}

// Call this again after each change of _isDebugIdShowing, as the text does not follow it by
// itself.
void SettingsDialog::ShowId() {
  const auto& user = UserService::Instance();
  const std::string version = "v" + Constants::GameVersion().ToString();
  if (user.UserId() == 0) return _idText->SetText(version);  // the server has not given him an id yet
  _idText->SetText(_isDebugIdShowing ? fmt::format("{} - {}", version, user.UserId())
                                     : FastLocalize::Get("my_id", user.GetLocalizedUserId()));
}

// Three quick touches show the numbers that our developers ask for.
void SettingsDialog::OnIdTouched() {
  const double now = Clock::Instance().RealTime();
  // Each touch is measured against the one before, not against the first. Touches at 10.0, 10.6
  // and 11.3 count as 1, 2, 3, although they span more than a second. A gap of a full second
  // starts again at 1.
  _idTouchCounter = now - std::exchange(_lastIdTouchTime, now) < 1 ? _idTouchCounter + 1 : 1;
  if (_idTouchCounter < 3) return;
  // From here three more touches are needed to switch back, so a fourth quick one does nothing
  // yet.
  _idTouchCounter = 0;
  _isDebugIdShowing = !_isDebugIdShowing;
  ShowId();
}
}  // namespace game
