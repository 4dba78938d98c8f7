/*
 * Builds the content of a reward tooltip as a column of frames, with the optional text above the
 * rewards, and hands it to TooltipUtils, which makes the balloon around it.
 */
#include "mainscene/rewards/RewardTooltip.h"

#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "player/RewardUtils.h"

namespace game {
// Up to three stand side by side, more in rows of nearly the same length.
static RewardRows RowsInBalloon(int count) {
  // No row gets more than five: 4 rewards make 2 rows, 10 make 5 and 5, and 11 make 4, 4 and 3.
  return EvenRows(count, count <= 3 ? 1 : std::max(2, (count + 4) / 5));
}

GenericTooltipDisplay& RewardTooltip::InitializeRewardTooltip(const TooltipRules& rules,
                                                              std::span<const RewardData> rewards,
                                                              const std::string& descriptionText) {
  constexpr int aboveBalloon = 120;
  // Rows are counted after equal types are merged, or there would be places for rewards that are
  // not listed.
  const auto listed = RewardUtils::AggregateRewardDataList(rewards);
  auto& view = Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView");
  view.Initialize(listed, RowsInBalloon(int(listed.size())), aboveBalloon, 0.85f);
  RectFrame& rows = *view.Object().Get<RectFrame>();
  std::vector<RectFrame*> column{&rows};
  if (!descriptionText.empty()) {
    RectFrame& text = TooltipUtils::CreateTextTooltipContentAddOn(descriptionText, 4.4f, {4.4f, 1});
    // The frame is cut down to the space the text really takes, plus a small margin, so that a
    // short text does not widen the balloon.
    const Rect taken = text.Object().Get<TypesetterTemplate>()->Layout().Area;  // one line, or two
    text.SetSize(Vec2(taken.Width, taken.Height) + 0.1f);
    column.insert(column.begin(), &text);
  }
  return TooltipUtils::InitializeDynamicTooltip(rules, column, {0.2f, 0.2f});
}
}  // namespace game
