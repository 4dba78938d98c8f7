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
  // Null where no home screen is open.
  static SocialPage* Find() { return ScopeManager::FindService<SocialPage>(ServiceScopeType::MainSceneScope); }
  void Created() override;
  void Initialize() override;
  void Resize() override;

  SocialPageViewType CurrentView() const { return _currentViewType; }
  void SetPageView(SocialPageViewType type);
  // Where the player's team is shown, its view begins anew.
  void ReloadTeamPage();
  // For a command that changes the player's team: shows a wheel until the server has answered, and then what has come
  // of it. `onRefused` hears why the server does not want it.
  Callback<int> WaitForOutcome(Callback<int> onRefused = {});

  // Lays the members of a team over the page, whoever's team it is. What is not known of it yet is asked.
  void ShowTeam(const pb::TeamMetaData& team, bool returnToLeaderboard = false);
  void ShowTeam(int64_t teamId, bool returnToLeaderboard = false);
  // False where none was open.
  bool TryCloseTeam();

  // From where the player has come to the team that he looks at: a PageTriggerSourceType.
  int TeamInfoTriggerReason() const { return _teamInfoTriggerReason; }
  // The player has found a team in a list of this page. It does not count where something else had led him here.
  void SetFoundIn(int triggerReason);

  // The page's counter of coins slides in, they fly to it from there, and it goes when the last one has arrived. They
  // are granted already, and their counters show them as they land.
  void ShowCoinPanel(Vec3 coinsFrom, int coins);

 private:
  void RefreshTeamPage();

  std::vector<Ref<InnerView>> _views;  // by their types
  Ref<ActionButton> _closeButton;
  Ref<TypesetterTemplate> _titleText;
  Ref<SceneObject> _contentContainer;
  Ref<SocialCoinPanel> _coinPanel;
  float _viewHeight = 0;  // for which the views were made, or laid out last

  SocialPageViewType _currentViewType = SocialPageViewType::None;
  int _pageTriggerReason = -1, _teamInfoTriggerReason = -1;
  Ref<TeamInfoMainSceneView> _team;
  std::vector<Subscription> _subscriptions;
  FIELDS(MenuPageWithTitle, _views, _closeButton, _titleText, _contentContainer, _coinPanel, _viewHeight)
};
}  // namespace game
