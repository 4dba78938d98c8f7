/*
 * Decides at which levels players without a team are shown the team dialog, and wires its two
 * buttons.
 */
#include "mainscene/tutorials/TeamTutorialDialog.h"

#include <algorithm>

#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "system/DeviceUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamTutorialDialog);

bool TeamTutorialDialog::ShouldShow(int currentLevel) {
  static constexpr int levels[] = {19, 40, 70, 120, 170, 220};
  if (!NetworkUtils::IsThereConnection() || UserPropertiesDao::Instance().TeamId() != 0) return false;
  // After the listed levels it goes on every hundred: the last entry is 220, so 320 and 420 match,
  // while 120 does so only through the list.
  return std::ranges::find(levels, currentLevel) != std::end(levels) ||
         (currentLevel > std::end(levels)[-1] && currentLevel % 100 == 20);
}

void TeamTutorialDialog::Initialize() {
  _joinButton->AssignAction({this, [this] {
    // The page change is asked for before closing, because TeamTutorialFlowTask looks for a
    // running transition as soon as no dialog is open.
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true, PageTriggerSourceType::Tutorial);
    Close();
  }});
  _closeButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
