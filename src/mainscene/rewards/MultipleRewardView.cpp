#include "mainscene/rewards/MultipleRewardView.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplay.h"

namespace game {
COMPONENT(MultipleRewardView);

static constexpr Vec2 Cell{1.6f, 1.45f};

void MultipleRewardView::Initialize(std::span<const RewardData> rewards, const RewardRows& rows, int order,
                                    float scale) {
  Object().GetOrAdd<RectFrame>().SetSize(Cell * scale * Vec2(float(rows[0]), float(rows.size())));
  for (size_t i = 0; i < rewards.size(); ++i) {
    const RewardPlace place = PlaceInRows(rows, i);
    const Vec3 at = Vec3(Cell.x * place.X, Cell.y * place.Y + 0.1f, 0) * scale;  // the amount hangs below the picture
    auto& reward = Instantiate<RewardDisplay>("Dialogs/RewardDisplay", &Object());
    reward.SetRewardData(rewards[i], RewardDisplay::VisualStyle::Tooltip);
    reward.SetSorting(SortingLayer::Dialog, order);
    reward.Object().SetLocalPosition(at);
    reward.Object().SetLocalScale(scale);
    _rewards.push_back(&reward);
    if (place.Column + 1 == place.InRow || i + 1 == rewards.size()) continue;
    auto& plus = Instantiate(*_plus, &Object());
    plus.Object().SetActive(true);
    plus.Object().SetLocalPosition(at + Vec3(Cell.x / 2 * scale, 0, 0));
    plus.Object().SetLocalScale(scale);
    plus.SetOrder(order + 4);
    _plusSigns.push_back(&plus);
  }
}
void MultipleRewardView::Fill(Vec2 room, std::span<const RewardData> rewards, int order) {
  RewardRows best;
  float bestScale = 0;
  for (int count = 1; count <= int(rewards.size()); ++count) {
    const RewardRows rows = EvenRows(int(rewards.size()), count);
    const Vec2 fitting = room / (Cell * Vec2(float(rows[0]), float(count)));
    const float scale = std::min(fitting.x, fitting.y);
    if (scale <= bestScale) continue;
    best = rows;
    bestScale = scale;
  }
  if (!best.empty()) Initialize(rewards, best, order, bestScale);
}
void MultipleRewardView::SetAlpha(float alpha) {
  for (const auto& reward : _rewards) reward->SetAlpha(alpha);
  for (const auto& plus : _plusSigns) plus->SetAlpha(alpha);
}
}  // namespace game
