/*
 * Fills the cards of the dialog that invites to a race. The dialog gives each card its place and
 * the stage whose numbers it shows, and the card compares its place with the player's current
 * stage to choose its look. Both read the current event and its meta from the service, so these
 * must exist when the dialog opens.
 */
#include "events/duckrace/DiviVoriJoinDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "events/duckrace/DuckRaceDialogs.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "player/RewardUtils.h"

namespace game {
COMPONENT(DiviVoriJoinDialogStage);
COMPONENT(DiviVoriJoinDialog);

void DiviVoriJoinDialogStage::Initialize(int look, int stage) {
  const auto& race = DuckRaceEventService::Instance();
  const auto& data = *race.CurrentEventData();
  // Negative for a stage that is already won, 0 for the one to play next, positive for a later
  // one.
  const int ahead = look - race.CurrentMeta()->Stage;
  Show(look, FastLocalize::Get("mine_dash_levels", data.LevelCount(stage)), ahead);

  const auto rewards = RewardUtils::AggregateRewardDataList(data.Rewards(stage));
  if (ahead < 0 || rewards.empty()) return;
  constexpr int aboveCard = 20;
  constexpr float height = 1.9f, rightEdge = 3.65f;
  const float width = ahead > 0 ? 2.55f : 3.35f;  // leaves room for the lock of a later stage
  _rewardView->Fill({width, height}, rewards, aboveCard);
  SceneObject& view = _rewardView->Object();
  // Size is read after Fill, and half of it is taken off the right edge: a frame 3.35 wide lands
  // at 1.975.
  view.SetLocalPosition({rightEdge - view.Get<RectFrame>()->Size().x / 2, view.LocalPosition().y, 0});
  if (ahead > 0) _rewardView->SetAlpha(0.5f);
}

void DiviVoriJoinDialog::Initialize() {
  const auto& race = DuckRaceEventService::Instance();
  // The last card stands for all later stages, and shows what the next win there pays.
  const int last = int(_diviVoriStages.size()) - 1;
  // With three cards, one win still gives the last card stage 2, while five wins give it stage 5,
  // which the event data limits to its own last stage.
  for (int look = 0; look <= last; ++look)
    _diviVoriStages[size_t(look)]->Initialize(look, look < last ? look : std::max(last, race.CurrentMeta()->WinCount));
  Invite(race.IsPlayerEligibleForUnlimitedLifeGift(), [] { return DuckRaceEventService::Instance().RemainingTime(); },
         &DuckRaceDialogs::JoinRace);
}
}  // namespace game
