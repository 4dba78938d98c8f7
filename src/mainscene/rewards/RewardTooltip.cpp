#include "mainscene/rewards/RewardTooltip.h"

#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
constexpr Vec2 Step(1.35f, 1.25f);
constexpr float Middle = 0.08f;  // above that of the picture, because the amount stands below it
constexpr float Scale = 0.85f;
constexpr int AboveBalloon = 120;

void AddPlus(SceneObject& parent, Vec2 at) {
  SceneObject& plus = Instantiate("GenericTooltip/Helpers/PlusSign", &parent);
  plus.SetLocalPosition(Vec3(at, 0));
}
// Up to three stand side by side, more in rows of nearly the same length.
RectFrame& CreateRows(const std::vector<RewardData>& rewards) {
  const int count = int(rewards.size()), rows = count <= 3 ? 1 : std::max(2, (count + 4) / 5);
  const int longest = (count + rows - 1) / rows;
  auto& all = SceneObject::Create("RewardsContainer").Add<RectFrame>();
  all.SetSize(Step * Vec2(longest, rows));
  for (int i = 0, row = 0; row < rows; ++row) {
    const int length = (count - i + rows - row - 1) / (rows - row);
    for (int column = 0; column < length; ++column, ++i) {
      const Vec2 at =
          Step * Vec2(float(column) - float(length - 1) / 2, float(rows - 1) / 2 - float(row)) + Vec2(0, Middle);
      auto& display = Instantiate<RewardDisplay>("Dialogs/RewardDisplay", &all.Object());
      display.Object().SetLocalPosition(Vec3(at, 0));
      display.Object().SetLocalScale(Scale);
      display.SetRewardData(rewards[size_t(i)], RewardDisplay::VisualStyle::Tooltip);
      SortingExtensions::AddSortingOffset(display.Object(), AboveBalloon);
      if (column + 1 < length) AddPlus(all.Object(), at + Vec2(Step.x / 2, 0));
    }
  }
  return all;
}
}  // namespace

GenericTooltipDisplay& RewardTooltip::InitializeRewardTooltip(const TooltipRules& rules,
                                                              std::span<const RewardData> rewards,
                                                              const std::string& descriptionText) {
  RectFrame& rows = CreateRows(RewardUtils::AggregateRewardDataList(rewards));
  std::vector<RectFrame*> column{&rows};
  if (!descriptionText.empty())
    column.insert(column.begin(), &TooltipUtils::CreateTextTooltipContentAddOn(descriptionText, 4.4f,
                                                                               {std::max(rows.Size().x, 3.f), 0.6f}));
  return TooltipUtils::InitializeDynamicTooltip(rules, column, {0.2f, 0.2f});
}
}  // namespace game
