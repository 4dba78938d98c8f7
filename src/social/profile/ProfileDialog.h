#pragma once
#include "engine/core/Event.h"
#include "social/profile/ProfileViewModel.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class LoadingAnimationContainer;
class ProfileTabBase;
class ProfileView;
class TeamBadgeView;

// Shows the player as others see him, and lets him choose his avatar, frame and badge. A choice counts at once; the
// server is told when the dialog closes.
class ProfileDialog final : public DialogBase {
 public:
  void Initialize(bool fromTutorial);
  void Close(bool animate = true) override;

 private:
  void ShowHeader();
  void ShowNickname();
  void ShowTeam();
  void ChangeNickname();
  void SetActiveTab(ProfileTabType type);
  ProfileTabType InitialTab() const;
  ProfileTabBase& TabOf(ProfileTabType type) const;

  bool _fromTutorial = false;
  ProfileTabType _activeTab = ProfileTabType::None;
  ProfileViewModel _lookBefore;
  Subscription _modelChanged, _teamChanged;

  std::vector<Ref<ProfileTabBase>> _tabs;  // in the order of ProfileTabType, from Avatar on
  Ref<ActionButton> _closeButton, _nicknameChangeButton;
  Ref<TextRenderer> _nicknameText, _levelText, _teamText;
  Ref<TeamBadgeView> _teamBadge;
  Ref<LoadingAnimationContainer> _teamLoading;  // shown until the team's data has come
  Ref<SceneObject> _profileViewContainer;
  FIELDS(DialogBase, _tabs, _closeButton, _nicknameChangeButton, _nicknameText, _levelText, _teamText, _teamBadge,
         _teamLoading, _profileViewContainer)
};
}  // namespace game
