#pragma once
#include "database/dao/events/RivetPassMetaDao.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
class ActionButton;
class ScrollableArea;
class StickerRewardDisplay;
class TypesetterTemplate;

// One reward of the season pass, on its side of the strap. Once it is reached, it can be claimed. Before that, a tap
// tells what is missing.
class RivetPassRewardDisplay final : public Component {
 public:
  void Initialize(PassPathType path, int index, ScrollableArea& list);
  void Destroyed() override;

  // Shows the reward as it is when `steps` of the whole road are reached. If it can be claimed, it gets its button.
  void SetReachedSteps(int steps, bool animate);
  // Premium rewards are locked until the pass is bought. Right after that, the locks spring open.
  void PlayUnlockAnimation();

  Event<> OnTouched, OnClaimed;

 private:
  bool IsReached() const;
  bool IsLocked() const;
  bool IsClaimable() const;
  void OnTouch();
  void Claim();
  void ShakeLock();
  void Refresh();

  Ref<ActionButton> _button, _claimButton;
  Ref<SceneObject> _content;  // makes room for the claim button
  Ref<StickerRewardDisplay> _reward;
  Ref<SpriteRenderer> _chest;
  std::vector<std::shared_ptr<Sprite>> _chestImages;  // by the type of the chest; the last one for all others
  Ref<SceneObject> _tick;
  OptionalRef<SceneObject> _lock;
  OptionalRef<SceneObject> _gifts;           // stand in the place of the first premium reward
  OptionalRef<TypesetterTemplate> _ownName;  // in gold, on the gifts

  PassPathType _path{};
  int _index = 0, _reachedSteps = 0;
  Sequence _appear, _shake;
  FIELDS(Component, _button, _claimButton, _content, _reward, _chest, _chestImages, _tick, _lock, _gifts, _ownName)
};
}  // namespace game
