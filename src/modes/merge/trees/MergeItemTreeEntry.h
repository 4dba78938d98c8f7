#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace engine {
class RectFrame;
class SpriteRenderer;
}  // namespace engine

namespace game {
class TypesetterTemplate;

// One item in the list of its tree. Those that the player has never made are grey.
class MergeItemTreeEntry final : public Component {
 public:
  struct Facts {
    int ItemId;
    bool IsSelected, IsKnown;
    bool IsLast;                      // no arrow leads on from it
    std::vector<RewardData> Rewards;  // what it pays when it is opened or taken
  };
  void Initialize(const Facts& facts);
  RectFrame& Frame() const { return *_frame; }

 private:
  void ShowRewards(const std::vector<RewardData>& rewards);

  Ref<RectFrame> _frame;
  Ref<SpriteRenderer> _background, _itemSprite;
  Ref<TypesetterTemplate> _levelText;
  Ref<SceneObject> _arrow;
  OptionalRef<TypesetterTemplate> _energyText;
  OptionalRef<RectFrame> _rewards;
  FIELDS(Component, _frame, _background, _itemSprite, _levelText, _arrow, _energyText, _rewards)
};
}  // namespace game
