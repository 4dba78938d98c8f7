#include "mainscene/leaderboard/ViewTeamButton.h"

#include <teamMetaData.pb.h>

#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "social/teams/SocialPage.h"
#include "system/CameraService.h"
#include "system/DeviceUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
static void OpenTeam(const SceneObject& row, const pb::TeamMetaData& team) {
  auto& home = MainSceneUI::Instance();
  if (!NetworkUtils::IsThereConnection())
    return home.ShowFloatingMessageAtPosition(FastLocalize::Get("internet_connection_required"),
                                              {CameraService::Instance().CameraX(), row.Position().y, 0});
  SocialPage::Find()->ShowTeam(team, true);
  home.ChangePage(Pages::SocialPageIndex, true, PageTriggerSourceType::Leaderboard);
}

std::vector<TooltipButton> ViewTeamButton::Make(SceneObject& row, const pb::TeamMetaData& team) {
  if (team.teamid() <= 0) return {};
  return {{"view_team", {&row, [&row, team] { OpenTeam(row, team); }}}};
}
void ViewTeamButton::Toggle(ActionButton& openingButton, const pb::TeamMetaData& team) {
  SceneObject& row = openingButton.Object();
  const std::vector<TooltipButton> buttons = Make(row, team);
  if (buttons.empty()) return;
  auto& bubble = TooltipUtils::InitializeButtonTooltip(
      {.SourceInteractable = &openingButton, .Parent = &row, .TargetPoint = row.Position()}, buttons);
  constexpr int aboveTheList = 100;
  bubble.SetSorting(SortingLayer::UI, aboveTheList);
  bubble.Show(false);
}
}  // namespace game
