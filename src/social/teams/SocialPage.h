#pragma once
#include "foundation/scopes/Service.h"
#include "mainscene/pages/MenuPage.h"
#include "social/teams/SocialPageViewType.h"

namespace game {
// The page of the teams: the player's own, or those that he could join. Shows one view at a time.
class SocialPage final : public MenuPageWithTitle, public IService {
 public:
  // Null where no home screen is open.
  static SocialPage* Find() { return ScopeManager::FindService<SocialPage>(ServiceScopeType::MainSceneScope); }
  void Created() override;
  void Initialize() override {}
  void Resize() override {}

  void SetPageView(SocialPageViewType type);
  // Lays the members of a team over the page, whoever's team it is.
  void ShowTeam(int64_t teamId, bool returnToLeaderboard = false);

  // The page's counter of coins slides in, they fly to it from there, and it goes when the last one has arrived. They
  // are granted already, and their counters show them as they land.
  void ShowCoinPanel(Vec3 coinsFrom, int coins);
};
}  // namespace game
