#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/core/Event.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class CardViewBase;
class DeactivatableActionButton;
class SetCardView;
class TypesetterTemplate;

// One card of the album, taken out of its place to be looked at. It goes back when the dialog closes.
class CollectionSetSelectedCardDialog final : public DialogBase {
 public:
  void Initialize(const Card& card, SetCardView& place);
  // Always over the page from which the card is taken.
  void Show(bool animate = true, bool overlay = true) override;
  void Close(bool animate = true) override;
  void Destroyed() override;

 protected:
  void PlayShowAnimation() override;
  // The page that it comes from may be gone by then.
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  void PlayCloseAnimation() override;

 private:
  // How many copies there are: a second one can go to a team mate, and a missing card can be asked for. Golden ones
  // stay where they are.
  void ShowTrade();
  void Trade();
  // The term that says why the trade is not possible now, or empty.
  std::string_view GetTradeObstacle() const;
  void OnAnswer(int status);
  void OnNoAnswer();
  void OnCardSent();
  void ShowMessage(std::string_view term) const;

  Ref<CardViewBase> _cardView;
  Ref<SceneObject> _duplicateAmountContainer;
  Ref<engine::TextRenderer> _infoText;
  Ref<ActionButton> _backgroundButton;
  Ref<DeactivatableActionButton> _tradeButton;
  Ref<TypesetterTemplate> _duplicateAmountText, _tradeText, _limitText;
  float _targetCardScale = 1;

  int _cardId = 0;
  bool _isAsked = false;  // a request was sent, and its answer leads away from here
  Ref<SetCardView> _place;
  std::vector<Subscription> _heard;
  Sequence _swaying;
  FIELDS(DialogBase, _cardView, _duplicateAmountContainer, _infoText, _backgroundButton, _tradeButton,
         _duplicateAmountText, _tradeText, _limitText, _targetCardScale)
};
}  // namespace game
