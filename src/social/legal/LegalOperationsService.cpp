/*
 * Keeps the player's legal choices in step with the server: the acceptance of the video terms
 * (VPPA) and the choice about his data (CCPA). A VPPA acceptance is first noted in KeyPrefsUtils
 * and then sent at a first login or with the home commands until the server confirms it. A CCPA
 * change goes the other way round: the server must agree before the local value changes. Flags for
 * running requests and a count of changes keep repeated or late answers from doing harm.
 */
#include "social/legal/LegalOperationsService.h"

#include <loginResponseMessage.pb.h>

#include "analytics/AnalyticsAPIService.h"
#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/ServerNews.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/SceneObject.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"
#include "social/account/ConsentUtils.h"
#include "social/legal/LegalCommands.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
// Adds the legal commands to the home screen's list. The service is looked up only when the list
// is built, not when this static object is made.
static const Listed<HomeCommands> Legal{{HomeCommands::Place::Legal, [](CommandList& commands) {
  LegalOperationsService::Instance().TryAddLegalCommands(commands);
}}};

void LegalOperationsService::Initialize() {
  // The first login of an installation tells the server what the player has accepted. Later the server's answer counts.
  const auto onLogin = [this](const ServerNews::Login& login) {
    if (login.UserBefore != 0) {
      // Overwrites the local value even with false, after which TryShowVppaDialog can ask again.
      // Marking it as synced keeps VppaCommand from sending the server its own answer.
      KeyPrefsUtils::DidAcceptVppa.Set(login.Answer.isvppaaccepted());
      KeyPrefsUtils::DidSyncAcceptVppa.Set(true);
    } else if (const auto command = VppaCommand()) {
      GameBackendService::Instance().Send(command);
    }
  };
  _loggedIn = ServerNews::Instance().LoggedIn.Subscribe({this, onLogin}, LoginOrder::Legal);
}

Routine LegalOperationsService::TryShowVppaDialog() {
  if (!RegionUtils::IsVppaMandatory(Constants::RegionName()) || KeyPrefsUtils::DidAcceptVppa()) co_return;
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::ApplicationScope);
  auto& dialog = Instantiate<AcceptDialog>("Dialogs/VppaAcceptDialog", &scope.ScopeObject());
  dialog.Initialize(ConsentUtils::GetLegalText("vppa_accept_text"), [] {
    // The three values belong together: accepted but not synced is what makes VppaCommand send,
    // and the time is that of the tap, however late the command goes out.
    KeyPrefsUtils::DidAcceptVppa.Set(true);
    KeyPrefsUtils::DidSyncAcceptVppa.Set(false);
    KeyPrefsUtils::SyncAcceptVppaTime.Set(std::to_string(TimeUtils::CurrentUtcTimeInMilliseconds()));
  });
  // The Ref turns empty when the dialog is gone, which ends the wait below; a plain reference
  // could not tell.
  const Ref<AcceptDialog> shown = &dialog;
  co_await Until([shown] { return !shown; });
}
// Null if there is nothing to tell the server, or if it is being told already.
std::shared_ptr<Command> LegalOperationsService::VppaCommand() {
  if (!KeyPrefsUtils::DidAcceptVppa() || KeyPrefsUtils::DidSyncAcceptVppa() || _isSyncVppaCommandOngoing) return {};
  // Set when the command is built, so a caller must really send what it gets, or no later call
  // would return one. Both answers clear it. After a failure DidSyncAcceptVppa is still false, and
  // the next home list tries again.
  _isSyncVppaCommandOngoing = true;
  const auto heard = [this] {
    KeyPrefsUtils::DidSyncAcceptVppa.Set(true);
    _isSyncVppaCommandOngoing = false;
  };
  // The time is stored as text; if it cannot be read, 0 is sent.
  const int64_t time = ParseNumber<int64_t>(KeyPrefsUtils::SyncAcceptVppaTime()).value_or(0);
  return std::make_shared<SyncVppaAcceptCommand>(time, Callback<>{this, heard},
                                                 Callback<>{this, [this] { _isSyncVppaCommandOngoing = false; }});
}

bool LegalOperationsService::ShouldShowCcpaSettings() {
  auto& general = GeneralDao::Instance();
  return general.IsHere(general.CcpaEnabledIsoCodesList, general.CcpaEnabledIsoWithSubCodesList);
}
bool LegalOperationsService::IsCcpaEnabled() {
  return UserPropertiesDao::Instance().IsCcpaEnabled();
}
void LegalOperationsService::SyncCcpaEnable(int64_t changeTime, bool isEnabled, const Callback<>& onSuccess,
                                            const Callback<>& onFailure) {
  // Until the server knows the player, his commands wait, and the dialog would wait with them.
  if (GeneralDao::Instance().CurrentUserId() == 0) return onFailure();
  // Makes an older question's answer stale. If the home screen asked at count 0 and the switch is
  // saved at once, the count is 1 when that answer arrives, and it is ignored. This has to happen
  // before sending.
  ++_ccpaChanges;
  // Takes copies of the arguments, since the callback references may no longer be valid when the
  // server answers.
  const auto agreed = [isEnabled, onSuccess] {
    // Written before the sharing state is updated and the dialog is told, so that both find the
    // new value.
    UserPropertiesDao::Instance().IsCcpaEnabled.Set(isEnabled);
    GameAnalytics::Send({.Name = "CcpaStatusChanged", .Text1 = isEnabled, .Data = JsonBaseWithLevelInfoData()});
    AnalyticsAPIService::Instance().TryUpdateThirdPartySharingState();
    onSuccess();
  };
  // The server may have accepted the change although its answer is missing, so the home screen asks again.
  const auto failed = [this, onFailure] {
    _isCcpaStateKnown = false;
    onFailure();
  };
  GameBackendService::Instance().Send(std::make_shared<SyncCcpaEnableStateCommand>(
      changeTime, isEnabled, Callback<>{this, agreed}, Callback<>{this, failed}));
}

void LegalOperationsService::TryAddLegalCommands(CommandList& commands) {
  // Marks the state as known already when asking, so that a second list built before the answer
  // does not ask again.
  if (!std::exchange(_isCcpaStateKnown, true)) {
    // Ignores the answer if the player has moved the switch since the question.
    const auto told = [this, changes = _ccpaChanges](bool isEnabled) {
      if (changes != _ccpaChanges) return;
      UserPropertiesDao::Instance().IsCcpaEnabled.Set(isEnabled);
      AnalyticsAPIService::Instance().TryUpdateThirdPartySharingState();
    };
    const auto failed = [this] {
      // Lets the next home list ask once more.
      _isCcpaStateKnown = false;
      LogManager::LogWarning(LogTag::Legal, "Get ccpa enable state command failed");
    };
    commands.push_back(
        std::make_shared<GetCcpaEnableStateCommand>(Callback<bool>{this, told}, Callback<>{this, failed}));
  }
  // Independent of the question above: the acceptance is added whenever one is waiting, even if
  // the CCPA state is known.
  if (auto command = VppaCommand()) commands.push_back(std::move(command));
}
}  // namespace game
