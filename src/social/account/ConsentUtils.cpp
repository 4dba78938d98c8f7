/*
 * Keeps a record of which version of the legal texts the player has accepted, and asks him in a
 * dialog when that record is absent or too old. TryShowConsentPopup asks NeedConsent, shows the
 * dialog and waits until it is gone; the dialog's callbacks store the acceptance and count the
 * taps on links. All this state lives in Preferences, so it survives a restart between the
 * acceptance and its report. TrySendConsentEvents later turns the stored numbers into analytics
 * events and deletes them.
 */
#include "social/account/ConsentUtils.h"

#include "analytics/GameAnalytics.h"
#include "engine/files/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/Settings.h"
#include "foundation/app/Version.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "publisher/HelvixAnalyticsService.h"
#include "ui/dialogs/system/AcceptDialog.h"

namespace game {
namespace {
// Raising this asks everybody again: a player who has stored 0.0.1 is asked as soon as this says
// 0.0.2.
constexpr Version PrivacyPolicyVersion{0, 0, 1};
constexpr float PopupDelay = 0.5f;

constexpr auto ShownVersionKey = "LastConsentPopupShownVersion";
// What is still to be reported, since analytics begin only after the acceptance.
constexpr auto UnsentAcceptanceKey = "ConsentSendEvt", PrivacyClicksKey = "ConsentPrivacyClickCount",
               TermsClicksKey = "ConsentTermsClickCount";

struct LegalSettings : Record {
  std::string TermsUrl, PrivacyUrl;          // behind the links of our texts
  std::string TermsPageUrl, PrivacyPageUrl;  // to read them at length
  FIELDS(Record, TermsUrl, PrivacyUrl, TermsPageUrl, PrivacyPageUrl)
};
LegalSettings Legal() {
  return Settings::Section<LegalSettings>("Legal");
}
// The address in the tag has to be the very string from the settings, because OnLinkClicked finds
// out by comparison which text was opened.
std::string Link(const std::string& url, std::string_view term) {
  return "<tarvo-link=\"" + url + "\"><color=#1B5FA6>" + FastLocalize::Get(term) + "</color></tarvo-link>";
}

void ClearConsentKeys() {
  auto& preferences = Preferences::Instance();
  KeyPrefsUtils::ConsentTimestamp.Delete();
  for (const auto* key : {UnsentAcceptanceKey, PrivacyClicksKey, TermsClicksKey}) preferences.Delete(key);
  preferences.Save();
}
}  // namespace

// More than a question: if the answer is yes, the timestamp and the unsent numbers of an earlier
// acceptance are deleted. A stored text that gives no version counts as no acceptance, and a
// version higher than ours counts as one.
bool ConsentUtils::NeedConsent() {
  const auto accepted = Version::Parse(Preferences::Instance().Text(ShownVersionKey));
  if (accepted && *accepted >= PrivacyPolicyVersion) return false;
  ClearConsentKeys();
  return true;
}

Routine ConsentUtils::TryShowConsentPopup() {
  if (!NeedConsent()) co_return;
  // Set before the delay, so that it already holds during the half second in which the popup is
  // not yet there.
  Scenes::Instance().SetAnyStartupPopupShown();
  co_await Seconds(PopupDelay);
  HelvixAnalyticsService::Instance().SendTermsOfServiceViewEvent();
  LogManager::LogInfo(LogTag::Native, "Showing consent popup.");
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::ApplicationScope);
  auto& dialog = Instantiate<AcceptDialog>("Dialogs/ConsentDialog", &scope.ScopeObject());
  const LegalSettings legal = Legal();
  const std::string text =
      FastLocalize::Get("consent_content", FastLocalize::Get("consent_accept"), Link(legal.TermsUrl, "consent_terms"),
                        Link(legal.PrivacyUrl, "consent_privacy"));
  const auto accept = [] {
    OnConsentAccepted();
    HelvixAnalyticsService::Instance().SendTermsOfServiceAcceptEvent();
  };
  dialog.Initialize(text, accept, [](const std::string& url) { OnLinkClicked(url); });
  // The reference turns false once the dialog is gone, and that ends the wait below.
  const Ref<AcceptDialog> shown = &dialog;
  co_await Until([shown] { return !shown; });
}

void ConsentUtils::OnConsentAccepted() {
  LogManager::LogInfo(LogTag::Native, "Consent accepted.");
  auto& preferences = Preferences::Instance();
  const int64_t now = TimeUtils::CurrentUtcTimeInMilliseconds();
  // Read as a count by TrySendConsentEvents, so 1 makes one event. It is set and not added to, so
  // a repeated call does not make two.
  preferences.SetInt(UnsentAcceptanceKey, 1);
  preferences.SetText(ShownVersionKey, PrivacyPolicyVersion.ToString());
  KeyPrefsUtils::ConsentTimestamp.Set(std::to_string(now));
  preferences.Save();
  LogManager::LogInfo(LogTag::User, "Consent timestamp set as {}.", now);
}
void ConsentUtils::OnLinkClicked(const std::string& url) {
  LogManager::LogInfo(LogTag::Native, "Tap on consent url: {}", url);
  const LegalSettings legal = Legal();
  auto& preferences = Preferences::Instance();
  for (const auto& [address, key] : {std::pair{legal.PrivacyUrl, PrivacyClicksKey}, {legal.TermsUrl, TermsClicksKey}})
    if (url == address) preferences.SetInt(key, preferences.Int(key) + 1);
  preferences.Save();
}

void ConsentUtils::ClearConsentData() {
  // Goes first, because ClearConsentKeys saves the preferences and so writes this deletion too.
  Preferences::Instance().Delete(ShownVersionKey);
  ClearConsentKeys();
}

void ConsentUtils::TrySendConsentEvents() {
  auto& preferences = Preferences::Instance();
  constexpr std::pair<const char*, const char*> counts[] = {
      {UnsentAcceptanceKey, "0"}, {PrivacyClicksKey, "1"}, {TermsClicksKey, "2"}};
  // Sends one event for each counted tap. An acceptance with two taps on the privacy policy and
  // none on the terms gives the texts "0", "1", "1". Deleting the key afterwards keeps the next
  // call from sending them again.
  for (const auto& [key, click] : counts) {
    for (int64_t i = preferences.Int(key); i > 0; --i)
      GameAnalytics::Send({.Name = "ConsentPopup", .Text1 = click, .Data = JsonBaseData()});
    preferences.Delete(key);
  }
  preferences.Save();
}

std::string ConsentUtils::TermsPageUrl() {
  return Legal().TermsPageUrl;
}
std::string ConsentUtils::PrivacyPageUrl() {
  return Legal().PrivacyPageUrl;
}
std::string ConsentUtils::GetLegalText(std::string_view term) {
  const LegalSettings legal = Legal();
  return FastLocalize::Get(term, legal.TermsUrl, legal.PrivacyUrl, FastLocalize::Get("accept"));
}
}  // namespace game
