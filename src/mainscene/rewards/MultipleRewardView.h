#pragma once
#include <span>
#include <vector>

#include "engine/drawing/Sorting.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "mainscene/rewards/RewardRows.h"
#include "player/RewardData.h"

namespace game {
class RewardDisplay;
class TypesetterTemplate;

// Several rewards in rows, with a plus between neighbours: in a dialog, a banner or a balloon. The template is
// "UI/Shared/MultipleRewardView".
class MultipleRewardView final : public Component {
 public:
  // Also sets the RectFrame of its object to the size of all rewards together.
  void Initialize(std::span<const RewardData> rewards, const RewardRows& rows, int order, float scale = 1);
  // Arranges the rewards in the rows that show them largest in `room`.
  void Fill(Vec2 room, std::span<const RewardData> rewards, int order);
  void SetAlpha(float alpha);

 private:
  Ref<TypesetterTemplate> _plus;  // copied between neighbours; switched off in the template
  std::vector<Ref<RewardDisplay>> _rewards;
  std::vector<Ref<TypesetterTemplate>> _plusSigns;
  FIELDS(Component, _plus)
};
}  // namespace game
