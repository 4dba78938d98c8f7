/*
 * Reports the switches of the settings, one event for each: all of them for the first report,
 * later those that differ from an earlier snapshot. A caller takes GetSwitches before a change and
 * hands the result to SendChanges afterwards.
 */
#include "analytics/GeneralPreferencesAnalytics.h"

#include "analytics/GameAnalytics.h"
#include "database/dao/GeneralDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "player/UserService.h"

namespace game {
static void Send(size_t index, bool isOn, bool isInitial) {
  // Only the index links a name to its switch, so this order must be the one in GetSwitches.
  constexpr const char* names[] = {"HintStatusChanged",  "VibrationStatusChanged", "MusicStatusChanged",
                                   "SoundStatusChanged", "TeamChatStatusChanged",  "NotificationStatusChanged"};
  GameAnalytics::Send({.Name = names[index], .Text1 = isOn, .Text2 = isInitial, .Data = JsonBaseWithLevelInfoData()});
}

GeneralPreferencesAnalytics::Switches GeneralPreferencesAnalytics::GetSwitches() {
  using Settings = GeneralPreferences;
  return {Settings::HintEnabled(), Settings::HapticEnabled(),   Settings::MusicEnabled(),
          Settings::SfxEnabled(),  Settings::TeamChatEnabled(), Settings::NotificationsEnabled()};
}
void GeneralPreferencesAnalytics::SendChanges(const Switches& before) {
  const Switches now = GetSwitches();
  for (size_t i = 0; i < now.size(); ++i)
    if (now[i] != before[i]) Send(i, now[i], false);
}

void GeneralPreferencesAnalytics::TrySendInitialPreferenceAnalytics() {
  const KeyPreference<std::string> sent("HasSentGeneralPreferenceEvt");
  // Leaving here does not set the key, so a later call tries again once there is a user id.
  if (sent.IsSet() || UserService::Instance().UserId() == 0) return;
  const Switches now = GetSwitches();
  for (size_t i = 0; i < now.size(); ++i) Send(i, now[i], true);
  sent.Set("");
}
}  // namespace game
