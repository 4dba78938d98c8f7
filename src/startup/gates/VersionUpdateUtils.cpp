/*
 * Compares the running version with the server's rules and brings up a dialog for a forced or a
 * soft update. SetVersions stores new rules and shows the forced dialog at once if the main scene
 * is active. TryShowUpdateDialog works from the stored rules and queues at most one dialog, with
 * the forced one going first.
 */
#include "startup/gates/VersionUpdateUtils.h"

#include <updateVersions.pb.h>

#include "database/dao/GeneralDao.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "protocol/Messages.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/UpdateDialogs.h"

namespace game {
namespace {
// One day: 24 * 60 * 60 = 86400.
constexpr std::chrono::seconds SoftUpdateWaitTime(86400);

bool IsRequired(const google::protobuf::RepeatedPtrField<pb::UpdateVersion>& rules, const char* kind) {
  const Version current = Constants::GameVersion();
  // One matching rule is enough, and the search stops there, so the rules after it do not appear
  // in the log.
  return std::ranges::any_of(rules, [&](const pb::UpdateVersion& rule) {
    LogManager::LogInfo(LogTag::Device, "Current Version: {} - {} Update Version: {}", current.ToString(), kind,
                        rule.version());
    return VersionUpdateUtils::IsUpdateRequired(rule, current);
  });
}
}  // namespace

bool VersionUpdateUtils::IsUpdateRequired(const pb::UpdateVersion& rule, const Version& current) {
  const auto version = Version::Parse(rule.version());
  const bool hasThreeNumbers = version && version->Build >= 0 && version->Revision < 0;
  // With 1.2.3 in the rule, EQUAL matches only 1.2.3, while LESS_THAN matches 1.2.2 but not 1.2.3.
  switch (rule.comparator()) {
    case pb::EQUAL:
      return hasThreeNumbers && current == *version;
    case pb::LESS_THAN:
      return hasThreeNumbers && current < *version;
    default:
      // A comparator that this game does not know is logged and matches nothing, so it cannot
      // force an update.
      LogManager::LogError(LogTag::Device, "Unknown comparator: {}", int(rule.comparator()));
      return false;
  }
}

bool VersionUpdateUtils::IsForcedUpdateRequired() {
  const bool isRequired = IsRequired(GeneralDao::Instance().UpdateVersions().forcedupdateversions(), "Forced");
  LogManager::LogInfo(LogTag::Device, "Forced update is {}required!", isRequired ? "" : "not ");
  return isRequired;
}
bool VersionUpdateUtils::IsSoftUpdateRequired() {
  auto& general = GeneralDao::Instance();
  // The date counts only if a rule matches. After a dialog at 10:00, the answer is false until
  // 10:00 on the next day.
  const bool isRequired = IsRequired(general.UpdateVersions().softupdateversions(), "Soft") &&
                          Clock::Instance().UtcNow() - general.SoftUpdateDialogLastSeenDate() >= SoftUpdateWaitTime;
  LogManager::LogInfo(LogTag::Device, "Soft update is {}required", isRequired ? "" : "not ");
  return isRequired;
}

void VersionUpdateUtils::SetVersions(const pb::UpdateVersions& versions) {
  // Comes first, because IsForcedUpdateRequired reads the rules back from the dao.
  GeneralDao::Instance().SetUpdateVersions(versions);
  if (ScopeManager::Instance().IsScopeActive(ServiceScopeType::MainSceneScope) && IsForcedUpdateRequired())
    return ShowForcedUpdateDialog();
  LogManager::LogInfo(LogTag::Device, "Current game version meets required FORCED version.");
  // This loop only writes to the log; the dialog for a soft update comes from TryShowUpdateDialog.
  for (const pb::UpdateVersion& rule : versions.softupdateversions()) {
    LogManager::LogInfo(LogTag::Device, "Soft update version set as {} in database.", rule.version());
    if (IsUpdateRequired(rule, Constants::GameVersion()))
      return LogManager::LogInfo(LogTag::Device, "Current game version does not meet required SOFT version.");
  }
  LogManager::LogInfo(LogTag::Device, "Current game version meets required SOFT version.");
}
void VersionUpdateUtils::ShowForcedUpdateDialog() {
  auto& dialogs = DialogService::Instance();
  // Both SetVersions and the queued task lead here, so the dialog may already be open.
  if (!dialogs.IsDialogWithTypeActive<ForcedUpdateDialog>())
    dialogs.OpenDialog<ForcedUpdateDialog>("Dialogs/ForcedUpdateDialog");
}

void VersionUpdateUtils::TryShowUpdateDialog() {
  const auto showForcedUpdate = [] {
    LogManager::LogWarning(LogTag::Device, "Main scene initialization interrupted because of forced update.");
    ShowForcedUpdateDialog();
  };
  // The dialog of a forced update stays open, so nothing comes after it.
  if (IsForcedUpdateRequired())
    return DialogFlowTask::Register(MainSceneFlowTaskOrder::ForcedUpdate, showForcedUpdate, {.Turn = RunsAnywhere});
  if (IsSoftUpdateRequired())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::SoftUpdate, [] {
      LogManager::LogWarning(LogTag::Device, "Main scene initialization interrupted because of soft update.");
      DialogService::Instance().OpenDialog<SoftUpdateDialog>("Dialogs/SoftUpdateDialog");
      // The day of waiting starts when the dialog opens, so a task that was registered but has not
      // run does not use it up.
      GeneralDao::Instance().SetSoftUpdateDialogLastSeenDate(Clock::Instance().UtcNow());
    });
}
}  // namespace game
