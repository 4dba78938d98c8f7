#include "startup/gates/GateService.h"

#include <pingResponseMessage.pb.h>

#include "backend/ServerNews.h"
#include "social/account/UserLoginService.h"
#include "startup/gates/AccessUtils.h"
#include "startup/gates/TermsOfServiceUtils.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/gates/VersionUpdateUtils.h"
#include "startup/scenes/SceneManager.h"

namespace game {
namespace {
using PingAnswer = const pb::PingResponseMessage&;

void TakeTerms(PingAnswer answer) {
  TermsOfServiceUtils::OnTOSAcceptDataReceived(answer.tosacceptdata());
  TermsOfServiceUtils::OnTOSWarningDataReceived(answer.toswarningdata());
}

// After a login the home screen still shows what belongs to the previous player. A level goes on: home opens anew after
// it anyway.
Routine ReopenHome() {
  co_await Until([] { return !SceneManager::Instance().SceneChangeInProgress(); });
  if (auto& scenes = SceneManager::Instance(); scenes.ActiveSceneEnum() == SceneEnum::MainScene) scenes.OpenMainScene();
}
void OnLogin(const ServerNews::Login& login) {
  if (login.HasPlayedHere) ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, ReopenHome());
}
void OnRefused(bool hadAccount) {
  auto& login = UserLoginService::Instance();
  if (login.IsWaitingForProgress()) return;  // the previous player goes on
  if (hadAccount) login.AskToSignInAgain();
  SceneManager::Instance().OpenMainScene();
}
void OnSynced(const ServerNews::FullSync& sync) {
  if (UserLoginService::Instance().IsWaitingForProgress()) return;  // home opens for the first time
  SceneManager::Instance().OpenMainSceneAfterProgressRefresh(sync.OnScopeCreated);
}
}  // namespace

void GateService::Initialize() {
  auto& news = ServerNews::Instance();
  _news.push_back(news.PingArrived.Subscribe([](PingAnswer answer) {
    CountryRestrictionUtils::OnAnswerReceived();
    FullBanUtils::OnFullBanResponseReceived(answer.isfullbanned());
  }, PingOrder::Bans));
  _news.push_back(news.Pinged.Subscribe(
      [](PingAnswer answer) { VersionUpdateUtils::SetVersions(answer.updateversions()); }, PingOrder::Updates));
  _news.push_back(news.Pinged.Subscribe([](PingAnswer answer) { TakeTerms(answer); }, PingOrder::TermsOfService));
  _news.push_back(news.TimeHackSettled.Subscribe([] { TimeHackWarningDialog::RegisterFlowTask(); }));
  _news.push_back(
      news.CountryRestricted.Subscribe([] { CountryRestrictionUtils::OnCountryRestrictionResponseReceived(); }));
  _news.push_back(news.PlayerRefused.Subscribe([](bool hadAccount) { OnRefused(hadAccount); }));
  // A change of scenes closes all dialogs, also those that nobody may leave: they are shown again.
  _news.push_back(SceneManager::Instance().OnSceneScopeCreated.Subscribe([] {
    CountryRestrictionUtils::TryShowCountryRestrictionPopup();
    FullBanUtils::TryShowFullBanDialog();
  }));
  _news.push_back(news.LoggedIn.Subscribe([](const ServerNews::Login& login) { OnLogin(login); }, LoginOrder::Scenes));
  _news.push_back(news.Synced.Subscribe([](const ServerNews::FullSync& sync) { OnSynced(sync); }, SyncOrder::Scenes));
}
}  // namespace game
