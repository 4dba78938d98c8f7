#pragma once
#include <vector>

#include "collection/cards/CardCatalogue.h"
#include "collection/dialogs/CollectionShowDialog.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class CardViewBase;
class GenericModalDialogTitleController;
class RewardDisplay;
class TypesetterTemplate;

// The page of a set that has got its last card: the new ones are pressed into their places, the page gets its seal, and
// the reward comes. A tap leads on.
class CollectionSetCompletedDialog final : public CollectionShowDialog {
 public:
  // The player had `cardsBefore` cards of the set before. The reward belongs to the caller, who lets it fly afterwards.
  void Initialize(SetId set, int cardsBefore, Ref<RewardDisplay> reward);

 private:
  Routine Play() override;
  void PlayCloseAnimation() override;
  Routine FillIn();
  void ShowReward();

  Ref<GenericModalDialogTitleController> _title;
  Ref<SceneObject> _page, _bar, _seal, _rewardPlace;
  Ref<TypesetterTemplate> _name;
  Ref<engine::TextRenderer> _countText, _infoText;
  Ref<engine::SpriteRenderer> _fill;
  Ref<engine::ParticleSystem> _confetti;
  std::vector<Ref<CardViewBase>> _cards;

  SetId _set{1};
  std::vector<int> _missing;  // their places, from 1
  Ref<RewardDisplay> _reward;
  FIELDS(CollectionShowDialog, _title, _page, _bar, _seal, _rewardPlace, _name, _countText, _infoText, _fill, _confetti,
         _cards)
};
}  // namespace game
