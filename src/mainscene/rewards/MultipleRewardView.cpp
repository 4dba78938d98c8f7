#include "mainscene/rewards/MultipleRewardView.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "mainscene/rewards/RewardRows.h"
#include "player/RewardUtils.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(MultipleRewardView);

static constexpr Vec2 Cell{1.6f, 1.4f};

void MultipleRewardView::Initialize(std::span<const RewardData> rewards, int order, float scale) {
  const auto shown = RewardUtils::AggregateRewardDataList(rewards);
  const RewardRows& rows = RowsFor(shown.size());
  Object().GetOrAdd<RectFrame>().SetSize(Cell * scale * Vec2(float(rows[0]), float(rows.size())));
  for (size_t i = 0; i < shown.size(); ++i) {
    const RewardPlace place = PlaceInRows(rows, i);
    const Vec3 at = Vec3(Cell.x * place.X, Cell.y * place.Y + 0.1f, 0) * scale;  // the amount hangs below the picture
    auto& reward = Instantiate<RewardDisplay>("Dialogs/RewardDisplay", &Object());
    reward.SetRewardData(shown[i], RewardDisplay::VisualStyle::Tooltip);
    reward.SetSorting(SortingLayer::Dialog, order);
    reward.Object().SetLocalPosition(at);
    reward.Object().SetLocalScale(scale);
    _rewards.push_back(&reward);
    if (place.Column + 1 == place.InRow || i + 1 == shown.size()) continue;
    auto& plus = Instantiate(*_plus, &Object());
    plus.Object().SetActive(true);
    plus.Object().SetLocalPosition(at + Vec3(Cell.x / 2 * scale, 0, 0));
    plus.Object().SetLocalScale(scale);
    plus.SetOrder(order + 4);
    _plusSigns.push_back(&plus);
  }
}
void MultipleRewardView::SetAlpha(float alpha) {
  for (const auto& reward : _rewards) reward->SetAlpha(alpha);
  for (const auto& plus : _plusSigns) plus->SetAlpha(alpha);
}

GenericTooltipDisplay& MultipleRewardView::InitializeRewardsTooltip(const TooltipRules& rules,
                                                                    std::span<const RewardData> rewards) {
  auto& view = Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", rules.Parent);
  view.Initialize(rewards, 120, 0.85f);
  return TooltipUtils::InitializeDynamicTooltip(rules, {view.Object().Get<RectFrame>()}, Vec2(0.2f));
}
}  // namespace game
