#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/pools/PoolableObject.h"

namespace game {
class TypesetterTemplate;

// A cheer that rises when the button has thrown something better than the smallest item.
class MergeFloatingText final : public PoolableObject {
 public:
  // `order` is the first one of the dialog.
  void PlayFloatingText(Vec3 localPosition, int order);
  void OnRecycle() override;

 private:
  Ref<TypesetterTemplate> _luckyText;
  Tween _sequence;
  FIELDS(PoolableObject, _luckyText)
};
}  // namespace game
