#include "events/duckrace/DiviVoriJoinDialog.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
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

  // Two stand side by side.
  const auto rewards = RewardUtils::AggregateRewardDataList(data.Rewards(stage));
  RewardRows rows;
  for (int rest = int(rewards.size()); rest > 0; rest -= 2) rows.push_back(std::min(rest, 2));
  if (ahead < 0 || rows.empty()) return;
  constexpr int aboveCard = 20;
  const float scales[] = {rewards.size() < 2 ? 1.f : 0.8f, 0.62f};
  _rewardView->Initialize(rewards, rows, aboveCard, rows.size() < 2 ? scales[0] : scales[1]);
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
