#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "player/InventoryType.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class CardRewardView;
class RecolorController;

// A card pack: a pouch that comes heavily, opens, drops to the lower edge of the screen and throws its cards out.
class CollectionPackageView final : public Component {
 public:
  using Cards = std::vector<Ref<CardRewardView>>;
  void Initialize(InventoryType pack, Cards cards);

  // Ends when all cards lie open. With `isInMiddle` the pouch hops from where it is to the middle, otherwise it swings
  // in from the right. Stop the routine and call Skip when the player does not want to wait.
  Routine Open(bool isInMiddle);
  bool CanSkip() const { return _canSkip; }
  Routine Skip();

 private:
  void Come(bool isInMiddle);
  void Untie();
  void Drop();
  void Throw(size_t index);
  void Leave();
  void Squash(float strength, float seconds);
  void Move(const Sequence& sequence);
  void MoveCards(float height, Ease ease);

  Ref<SceneObject> _bag, _cards;
  Ref<SpriteRenderer> _closed;
  std::vector<Ref<SceneObject>> _open;
  Ref<ParticleSystem> _puff;
  Ref<RecolorController> _look;
  Cards _content;
  bool _canSkip = false;
  Sequence _moving, _squashing, _peeping;
  FIELDS(Component, _bag, _cards, _closed, _open, _puff, _look)
};
}  // namespace game
