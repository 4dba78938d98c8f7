#include "events/duckrace/DiviVoriJoinDialog.h"

#include <algorithm>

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
  const int ahead = look - race.CurrentMeta()->Stage;
  Show(look, FastLocalize::Get("mine_dash_levels", data.LevelCount(stage)), ahead);

  // As large as there is room for: a stage that is still locked has its lock beside them.
  const auto rewards = RewardUtils::AggregateRewardDataList(data.Rewards(stage));
  const int mostInRow = ahead > 0 ? 2 : 3;
  RewardRows rows;
  for (int rest = int(rewards.size()); rest > 0; rest -= mostInRow) rows.push_back(std::min(rest, mostInRow));
  if (ahead < 0 || rows.empty()) return;
  constexpr int aboveCard = 20;
  constexpr float fullHeight = 1.3f, rightEdge = 3.65f;
  const float fullWidth = ahead > 0 ? 1.6f : 2.1f;
  _rewardView->Initialize(rewards, rows, aboveCard,
                          std::min(fullWidth / float(rows[0]), fullHeight / float(rows.size())));
  SceneObject& view = _rewardView->Object();
  view.SetLocalPosition({rightEdge - view.Get<RectFrame>()->Size().x / 2, view.LocalPosition().y, 0});
  if (ahead > 0) _rewardView->SetAlpha(0.5f);
}

void DiviVoriJoinDialog::Initialize() {
  const auto& race = DuckRaceEventService::Instance();
  // The last place stands for all later stages: each win there pays what comes next.
  const int last = int(_diviVoriStages.size()) - 1;
  for (int look = 0; look <= last; ++look)
    _diviVoriStages[size_t(look)]->Initialize(look, look < last ? look : std::max(last, race.CurrentMeta()->WinCount));
  Invite(
      race.IsPlayerEligibleForUnlimitedLifeGift(), [] { return DuckRaceEventService::Instance().RemainingTime(); },
      &DuckRaceDialogs::JoinRace);
}
}  // namespace game
