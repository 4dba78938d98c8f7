#pragma once
#include <string>

#include "foundation/scopes/Service.h"
#include "system/FocusService.h"

namespace game {
// Letters between the player and our helpers. The helpers also learn who he is and get the log of his game.
class HelpshiftService final : public Service<HelpshiftService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Destroy() override;
  // If it is not, the game offers no help.
  bool IsHelpshiftInstalled() const;
  void ShowHelpshift();

  // Answers that the player has not read.
  int HelpshiftUnreadMessageCount() const { return _unreadMessageCount; }
  Event<int> OnUnreadMessageCountChange;
  void OnMainSceneInitialize() { RequestUnreadMessageCount(); }

  // The token with which the phone is notified of an answer. It is never logged, because players send us their logs.
  void RegisterPushTokenToHelpshift(const std::string& token);

 private:
  void Login();
  void RequestUnreadMessageCount();
  void OnConversationStarted();

  int _unreadMessageCount = 0;
  Subscription _unreadChanged, _conversationStarted, _loggedIn, _refused;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
