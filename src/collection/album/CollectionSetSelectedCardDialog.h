#pragma once
#include "collection/cards/CardCatalogue.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class CardViewBase;
class SetCardView;

// One card of the album, taken out of its place to be looked at. It goes back when the dialog closes.
class CollectionSetSelectedCardDialog final : public DialogBase {
 public:
  void Initialize(const Card& card, SetCardView& place);
  // Always over the page that it is taken from.
  void Show(bool animate = true, bool overlay = true) override;
  void Close(bool animate = true) override;
  void Destroyed() override;

 protected:
  void PlayShowAnimation() override;
  void PlayCloseAnimation() override;

 private:
  // PENDING(social): the buttons that send a second copy to the team and ask it for a missing card
  Ref<CardViewBase> _cardView;
  Ref<engine::TextRenderer> _infoText;
  Ref<ActionButton> _backgroundButton;
  float _targetCardScale = 1;

  Ref<SetCardView> _place;
  Sequence _swaying;
  FIELDS(DialogBase, _cardView, _infoText, _backgroundButton, _targetCardScale)
};
}  // namespace game
