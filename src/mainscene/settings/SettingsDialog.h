#pragma once
#include "analytics/GeneralPreferencesAnalytics.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class DialogToggle;
class IndicatorView;
class PreferenceToggles;
class TypesetterTemplate;

// The player's switches, his account, and the id by which support knows him.
class SettingsDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  void Close(bool animate = true) override;

 private:
  void ShowMessage(std::string_view term) const;
  void ChangeNickname();
  void SetUpTeamChat();
  void SetUpAccount();
  void SetUpLinks();
  void OnIdTouched();
  void ShowId();

  Ref<ActionButton> _closeButton, _idTextButton, _nicknameButton;
  Ref<ActionButton> _saveProgressButton, _signOutButton;  // at most one of them is shown
  Ref<ActionButton> _helpButton, _privacyButton, _accountDeletionButton;
  Ref<IndicatorView> _helpIndicator;
  Ref<TypesetterTemplate> _nicknameButtonText;
  Ref<PreferenceToggles> _toggles;
  Ref<DialogToggle> _notificationToggle, _teamChatToggle;
  Ref<SceneObject> _floatingText;  // where messages rise from
  Ref<TextRenderer> _idText;
  double _lastIdTouchTime = 0;
  int _idTouchCounter = 0;
  bool _isDebugIdShowing = false;
  GeneralPreferencesAnalytics::Switches _switches{};  // as analytics knows them
  Subscription _unreadChanged;
  FIELDS(DialogBase, _closeButton, _idTextButton, _nicknameButton, _saveProgressButton, _signOutButton, _helpButton,
         _privacyButton, _accountDeletionButton, _helpIndicator, _nicknameButtonText, _toggles, _notificationToggle,
         _teamChatToggle, _floatingText, _idText)
};
}  // namespace game
