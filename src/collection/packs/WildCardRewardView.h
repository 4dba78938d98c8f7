#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/tweens/Tween.h"
#include "ui/CardViewBase.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// A blank card that leafs through faces, slows down, and stops at the one that the player has got.
class WildCardRewardView final : public Component {
 public:
  void Initialize(const Card& card, bool isNew);
  Routine Appear();
  Routine Reveal();

 private:
  enum class Side { Blank, Another, Won };
  // Narrows to its edge, and shows another side.
  Sequence Turn(Side side, float seconds);
  void Show(Side side);

  Ref<CardViewBase> _view;
  Ref<SceneObject> _turned, _front, _blank, _rays;
  std::vector<Ref<SpriteRenderer>> _lightPictures;
  Ref<ParticleSystem> _sparks;
  Card _card;
  bool _isNew = false;
  int _leaf = 0;
  FIELDS(Component, _view, _turned, _front, _blank, _rays, _lightPictures, _sparks)
};
}  // namespace game
