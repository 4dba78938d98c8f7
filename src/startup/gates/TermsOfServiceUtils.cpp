/*
 * Turns the server's terms of service data into dialogs for the main scene. Both kinds take the
 * same path: the id is compared with the last stored one, the texts are picked for the current
 * language, and a dialog is queued. The id is then stored and sent to the backend with the time,
 * for a warning as soon as its dialog is opened, for the other kind when the accept callback runs.
 */
#include "startup/gates/TermsOfServiceUtils.h"

#include <tosData.pb.h>

#include <nlohmann/json.hpp>

#include "backend/GameBackendService.h"
#include "backend/commands/SyncTosAcceptedTimeCommand.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/files/ParseJson.h"
#include "engine/texts/Texts.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "protocol/Messages.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// What the server has sent for the current language, or the fallback.
TermsOfServiceTexts ReadTexts(const std::string& text, const char* dialog, TermsOfServiceTexts fallback) {
  const auto& languages = Texts::Instance();
  try {
    const auto all = ParseJson(text, true);
    // The keys of the JSON are language names in lower case, so the current name is lowered before
    // the search.
    const auto found = all.find(languages.ToLower(NamesOf(languages.Current()).Name));
    if (found != all.end()) {
      const std::string accept = found->value("accept_button", "");
      // Only the button text falls back by itself. If the entry has just a body, the dialog gets
      // that body, an empty header and the fallback button.
      return {found->value("header", ""), found->value("body", ""), accept.empty() ? fallback.AcceptButton : accept};
    }
    LogManager::LogError(LogTag::User, "Can't find localized json for terms of service {}.", dialog);
  } catch (const nlohmann::json::exception&) {
    // Entries of the wrong type also end up here, such as a number as the header, because value()
    // throws on them.
    LogManager::LogError(LogTag::User, "Can't parse localization data: {}", text);
  }
  return fallback;
}

using LastId = TableProperty<int, KeyValueDao>;
bool IsNew(const char* kind, const LastId& lastId, const pb::TosData& data) {
  if (!data.enabled()) return false;
  // Ids have to grow: with 4 stored, 5 is new, while 4 and 3 count as seen.
  const bool isNew = lastId() < data.id();
  LogManager::LogInfo(LogTag::User, "TOS {} Seen: {}", kind, isNew ? "False" : "True");
  if (isNew) SceneManager::Instance().SetAnyStartupPopupShown();
  return isNew;
}
// Remembers the text, and tells the server when the player has seen or accepted it, for both kinds in the same way.
void Store(const LastId& lastId, int id, const char* what) {
  // Stored before the send, so that IsNew turns this id down from now on, whatever becomes of the
  // command.
  lastId.Set(id);
  const int64_t now = TimeUtils::CurrentUtcTimeInMilliseconds();
  LogManager::LogInfo(LogTag::User, "Terms of service version: {}, update {} at: {}", id, what, now);
  GameBackendService::Instance().Send(std::make_shared<SyncTosAcceptedTimeCommand>(id, now));
}
}  // namespace

TermsOfServiceTexts TermsOfServiceUtils::GetWarningTexts(const std::string& json) {
  // There is no fallback for the button of a warning: its text stays empty unless the server sends
  // one.
  return ReadTexts(json, "dialog",
                   {FastLocalize::Get("tos_warning_title"), ConsentUtils::GetLegalText("tos_warning_body"), ""});
}
TermsOfServiceTexts TermsOfServiceUtils::GetAcceptTexts(const std::string& json) {
  return ReadTexts(json, "accept dialog",
                   {FastLocalize::Get("welcome_back_message"), ConsentUtils::GetLegalText("tos_accept_body"),
                    FastLocalize::Get("accept")});
}

void TermsOfServiceUtils::OnTOSWarningDataReceived(const pb::TosData& data) {
  if (!IsNew("Warning", UserPropertiesDao::Instance().LastTosWarningSeenId, data)) return;
  // The id and the texts are copied into the task, because it runs later and must not refer to the
  // message.
  const auto open = [id = data.id(), texts = GetWarningTexts(data.jsondata())] {
    auto& dialog = DialogService::Instance().CreateDialog<TermsOfServiceWarningDialog>(
        "Dialogs/TermsOfService/TermsOfServiceWarningDialog");
    dialog.Initialize(texts);
    Store(UserPropertiesDao::Instance().LastTosWarningSeenId, id, "seen");
    dialog.Show();
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TermsOfServiceWarning, open);
}
void TermsOfServiceUtils::OnTOSAcceptDataReceived(const pb::TosData& data) {
  if (!IsNew("Accept", UserPropertiesDao::Instance().LastTosAcceptId, data)) return;
  const auto open = [id = data.id(), texts = GetAcceptTexts(data.jsondata())] {
    auto& dialog = DialogService::Instance().CreateDialog<TermsOfServiceAcceptDialog>(
        "Dialogs/TermsOfService/TermsOfServiceAcceptDialog");
    // Until this callback runs the id still counts as new, so a player who quits with the dialog
    // open can be asked again.
    const auto accept = [id] { Store(UserPropertiesDao::Instance().LastTosAcceptId, id, "accepted"); };
    dialog.Initialize(texts, {&dialog, accept});
    dialog.Show();
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TermsOfServiceAccept, open);
}
}  // namespace game
