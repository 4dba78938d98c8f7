/*
 * Decides which stage each place of the invitation shows, and fills its card. The dialog maps
 * places to stages, hides those past the event's last stage and picks one time format for all
 * cards. Each card then compares its stage with the current one to set its look and its chest.
 */
#include "events/ririduda/RiriDudaJoinDialog.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "foundation/visuals/RecolorController.h"
#include "mainscene/rewards/EventStageChestReward.h"

namespace game {
COMPONENT(RiriDudaJoinDialogStage);
COMPONENT(RiriDudaJoinDialog);

void RiriDudaJoinDialogStage::Initialize(int look, int stage, const std::string& duration) {
  const auto& race = RiriDudaEventService::Instance();
  const int ahead = stage - race.CurrentStage();
  Show(look, duration, ahead);
  // A stage already behind the player shows no chest: at current stage 2, the card of stage 1 gets
  // -1 here.
  _eventStageChestReward->Object().SetActive(ahead >= 0);
  _eventStageChestReward->Object().Get<RecolorController>()->ApplyColor(look);
  _eventStageChestReward->Initialize(race.CurrentEventData()->Rewards(stage), Direction::Up);
}

void RiriDudaJoinDialog::Initialize() {
  const auto& race = RiriDudaEventService::Instance();
  const auto& data = *race.CurrentEventData();
  // The last place stands for all later stages. An event with fewer stages leaves places empty.
  const int last = int(_ririDudaStages.size()) - 1;
  // With three places and current stage 1 the cards show stages 0, 1 and 2; at current stage 5
  // they show 0, 1 and 5.
  const auto stageAt = [&](int look) { return look < last ? look : std::max(race.CurrentStage(), last); };
  int longOnes = 0;
  // Needs a pass of its own, since the format depends on all shown stages and must be known before
  // the first card is filled.
  for (int look = 0; look <= last; ++look)
    if (const int stage = stageAt(look); stage <= data.LastStage()) longOnes += data.DurationInSeconds(stage) >= 3600;
  for (int look = 0; look <= last; ++look) {
    const int stage = stageAt(look);
    auto& place = *_ririDudaStages[size_t(look)];
    place.Object().SetActive(stage <= data.LastStage());
    if (stage > data.LastStage()) continue;
    const int64_t seconds = data.DurationInSeconds(stage);
    place.Initialize(
        look, stage,
        longOnes > 1 ? TimeUtils::ToShortTimeFormat(seconds) : TimeUtils::ToShortTimeFormatMinutes(seconds));
  }

  Invite(race.IsEligibleForFirstEnterReward(), [] { return RiriDudaEventService::Instance().RemainingTime(); },
         &RiriDudaDialogs::JoinStage);
}
}  // namespace game
