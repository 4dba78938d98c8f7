#pragma once
#include <vector>

#include "collection/cards/CardCatalogue.h"
#include "engine/tweens/Tween.h"
#include "ui/CardViewBase.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// A card that flies out of a pack. It turns on its way; one that the player did not have waits face down until all have
// landed.
class CardRewardView final : public Component {
 public:
  void Initialize(const Card& card, bool isNew);
  bool IsNew() const { return _isNew; }
  int DuckValue() const { return _view->GetDuckCount(); }
  // Where the card lands, relative to its parent.
  void SetPlace(Vec3 place, float scale);

  // Draws the face while nobody sees it, because a picture that is drawn for the first time holds up the frame.
  void ShowFaceUnseen(bool isShown) { _front->SetActive(isShown); }

  void SetOrder(int order) { _view->SetSortingOrder(order); }
  // Flies out of the pack, as the card with this index.
  void PlayOpenAnimation(int index);
  // Turns a new card, which has waited for that. A second copy of a golden card only shines.
  void TryPlayNewOpenAnimation();
  // Puts the card at its place, open, as if it had flown there.
  void SkipOpenAnimation();
  // Must be called before the card is taken off the screen.
  void Rest();

 private:
  bool IsGolden() const { return _rarity == CardRarity::Golden; }
  Sequence Turn(float seconds);
  void ShowFront();
  void Celebrate();

  Ref<CardViewBase> _view;
  Ref<SceneObject> _front, _back, _rays;
  Ref<SpriteRenderer> _backPicture;
  std::shared_ptr<Sprite> _goldenBack;
  std::vector<Ref<SpriteRenderer>> _lightPictures;
  Ref<ParticleSystem> _newCardParticle;

  CardRarity _rarity{};
  bool _isNew = false;
  Vec3 _place{0};
  float _scale = 1;
  Sequence _flight, _turning;
  FIELDS(Component, _view, _front, _back, _rays, _backPicture, _goldenBack, _lightPictures, _newCardParticle)
};
}  // namespace game
