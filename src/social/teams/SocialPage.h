#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"
#include "mainscene/pages/MenuPage.h"
#include "protocol/Messages.h"
#include "social/teams/SocialPageViewType.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;
class InnerView;
class SocialCoinPanel;
class TeamInfoMainSceneView;
class TypesetterTemplate;

// The page of the teams: the player's own, or those that he could join. Shows one view at a time, and over it whichever
// team the player looks at.
class SocialPage final : public MenuPageWithTitle, public IService {
 public:
  // Null when no home screen is open.
  static SocialPage* Find() { return ScopeManager::FindService<SocialPage>(ServiceScopeType::MainSceneScope); }
  void Created() override;
  void Initialize() override;
  void Resize() override;

  SocialPageViewType CurrentView() const { return _currentViewType; }
  void SetPageView(SocialPageViewType type);
  // Rebuilds the view of the player's team, if it is shown.
  void ReloadTeamPage();
  // For a command that changes the player's team: shows a loading wheel until the server has answered, and then the
  // view that fits the result. `onRefused` gets the status with which the server has refused.
  Callback<int> WaitForOutcome(Callback<int> onRefused = {});

  // Shows any team with its members on top of the page. What `team` does not tell is requested from the server.
  void ShowTeam(const pb::TeamMetaData& team, bool returnToLeaderboard = false);
  void ShowTeam(int64_t teamId);
  // False if none was open.
  bool TryCloseTeam();

  // How the player got to the team that he looks at: a PageTriggerSourceType.
  int TeamInfoTriggerReason() const { return _teamInfoTriggerReason; }
  // The player has found a team in a list of this page. Ignored if something else had led him to the page.
  void SetFoundIn(int triggerReason);

  // Slides in the page's coin panel, lets the coins fly to it from `coinsFrom`, and hides it after the last one. The
  // coins are granted already; counters only show them as they land.
  void ShowCoinPanel(Vec3 coinsFrom, int coins);

 private:
  void RefreshTeamPage();
  Routine WaitForAnswer();

  std::vector<Ref<InnerView>> _views;  // indexed by SocialPageViewType
  Ref<ActionButton> _closeButton;
  Ref<TypesetterTemplate> _titleText;
  Ref<SceneObject> _contentContainer;
  Ref<SocialCoinPanel> _coinPanel;
  float _viewHeight = 0;  // the height for which the views were laid out last

  SocialPageViewType _currentViewType = SocialPageViewType::None;
  RoutineHandle _loadingTimeout;
  int _pageTriggerReason = -1, _teamInfoTriggerReason = -1;
  Ref<TeamInfoMainSceneView> _team;
  std::vector<Subscription> _subscriptions;
  FIELDS(MenuPageWithTitle, _views, _closeButton, _titleText, _contentContainer, _coinPanel, _viewHeight)
};
}  // namespace game
