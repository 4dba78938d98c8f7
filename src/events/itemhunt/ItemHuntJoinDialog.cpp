#include "events/itemhunt/ItemHuntJoinDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(ItemHuntJoinDialog);

void ItemHuntJoinDialog::Initialize() {
  _joinButton->AssignAction({this, [this] { Join(); }});
  _closeButton->AssignAction({this, [this] { Close(false); }});
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::ItemHunt); }});
  _timer->Initialize([] { return ItemHuntEventService::Instance().RemainingTime(); }, {this, [this] { Close(); }});
  Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", &_prize->Object())
      .Fill(_prize->Size(), ItemHuntEventService::Instance().RankRewards(1), GetDialogSortingOrderOffset() + 5);
}
void ItemHuntJoinDialog::Join() {
  Close();
  if (!ItemHuntEventService::Instance().TryFinishUnjoined(true))
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
}
}  // namespace game
