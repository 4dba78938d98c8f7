#pragma once
#include <teamData.pb.h>

#include "engine/core/Event.h"
#include "mainscene/pages/MenuPage.h"
#include "protocol/Messages.h"

namespace game {
class ActionButton;
class DeactivatableActionButton;
class LoadingAnimationContainer;
class PoolableScrollContent;
class PoolableScrollEntryViewBase;
class TeamBadgeView;
class TypesetterTemplate;
class VerticalScrollableArea;

// One team with its members, on top of SocialPage. Others can join, members can leave, its leader can edit it and kick.
class TeamInfoMainSceneView final : public MenuPageWithTitle {
 public:
  void Initialize(const pb::TeamMetaData& team, bool returnsToLeaderboard);
  void Initialize() override {}
  void Resize() override;

 private:
  void Close();
  void OnTeamDataReceive(int status, const pb::TeamData& team);
  void ShowTexts();
  void ShowMembers();

  // Why the player cannot join, as a text for him. Empty if he can, as long as the team is not closed.
  std::string GetObstacle() const;
  void OnJoinButtonTouch();
  void JoinTeam();
  void LeaveTeam();
  void ShowKickConfirmDialog(int64_t userId);
  void Kick(int64_t userId);
  void OnKicked(int status, int64_t userId);
  void SetBusy(bool isBusy);

  Ref<SceneObject> _header, _contentContainer;
  Ref<TypesetterTemplate> _titleText;
  Ref<RectFrame> _scrollPane;
  Ref<VerticalScrollableArea> _verticalScrollableArea;
  Ref<PoolableScrollContent> _scrollContent;
  Ref<LoadingAnimationContainer> _loadingAnimation;
  Ref<DeactivatableActionButton> _joinButton;
  Ref<ActionButton> _leaveButton, _editButton, _closeButton;
  Ref<TypesetterTemplate> _teamName, _description, _memberCount, _teamScore, _weeklyHelps, _requiredLevel, _teamType;
  Ref<TeamBadgeView> _teamBadge;

  pb::TeamData _teamData;
  Subscription _helped, _sentAway;
  bool _returnsToLeaderboard = false;
  FIELDS(MenuPageWithTitle, _titleText, _header, _contentContainer, _scrollPane, _verticalScrollableArea,
         _scrollContent, _loadingAnimation, _joinButton, _leaveButton, _editButton, _closeButton, _teamName,
         _description, _memberCount, _teamScore, _weeklyHelps, _requiredLevel, _teamType, _teamBadge)
};
}  // namespace game
