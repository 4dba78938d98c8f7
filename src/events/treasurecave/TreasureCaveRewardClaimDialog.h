/*
 * Declares a dialog that goes once from Initialize through PlayWin to Claim, and keeps the prize,
 * the tokens and the running sequence between these steps.
 */
#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class IncrementalTextAnimation;
class TreasureCaveInfoView;
class TypesetterTemplate;
struct TreasureCaveInfoViewData;

// The player has reached the treasure, and sees with whom he shares it. The coins are his already.
class TreasureCaveRewardClaimDialog final : public DialogBase {
 public:
  // Takes the data by value, since it is passed on to _view by move.
  void Initialize(TreasureCaveInfoViewData data);
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override { return false; }
  void Destroyed() override;

 private:
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  void CreateWinnerTokens(const TreasureCaveInfoViewData& data);
  void PlayWin();
  void Claim();

  // Set by Initialize; PlayWin counts up to it, and Claim gives it to the coin panel.
  int _coinAmount = 0;
  // From left to right, at scale 0 until PlayWin lets them grow.
  std::vector<Ref<SceneObject>> _winnerTokens;
  // First PlayWin's sequence, then the closing one of Claim; Destroyed kills whichever is there.
  Sequence _animation;

  Ref<TreasureCaveInfoView> _view;
  Ref<SpriteRenderer> _winBackdrop;
  Ref<ParticleSystem> _winParticle;
  Ref<SceneObject> _winView, _tokenContainer, _coinRewardOrigin, _continueText;
  Ref<ActionButton> _touchButton;
  Ref<TypesetterTemplate> _winnerText;
  Ref<IncrementalTextAnimation> _coinAmountText;
  FIELDS(DialogBase, _view, _winBackdrop, _winParticle, _winView, _tokenContainer, _coinRewardOrigin, _continueText,
         _touchButton, _winnerText, _coinAmountText)
};
}  // namespace game
