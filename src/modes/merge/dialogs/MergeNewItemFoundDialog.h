#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// One of the last things of the merge event was made for the first time: it comes forward from the board, and goes back
// when the player has seen it.
class MergeNewItemFoundDialog final : public DialogBase {
 public:
  void Initialize(int itemId, Vec3 place);
  // Only a tap leads on.
  bool CloseByBackButton() override { return false; }

 protected:
  void PlayShowAnimation() override;
  void PlayCloseAnimation() override;

 private:
  Ref<SpriteRenderer> _itemSpriteRenderer;
  Ref<SceneObject> _itemParent;
  Ref<SceneObject> _titleText, _continueText;
  Ref<ActionButton> _continueButton;
  Ref<ParticleSystem> _itemParticle;
  Vec3 _from{0};
  FIELDS(DialogBase, _itemSpriteRenderer, _itemParent, _titleText, _continueText, _continueButton, _itemParticle)
};
}  // namespace game
