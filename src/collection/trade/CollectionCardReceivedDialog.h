#pragma once
#include "collection/ducks/CardsToDucks.h"
#include "collection/trade/CollectionTradeService.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class CardViewBase;
class TypesetterTemplate;

// A card that somebody has sent, with his picture as its stamp.
class ReceivedCardView final : public Component {
 public:
  void Initialize(const ReceivedCard& card);

 private:
  Ref<CardViewBase> _card;
  Ref<TypesetterTemplate> _fromText, _nicknameText;
  Ref<SceneObject> _profileContainer;
  FIELDS(Component, _card, _fromText, _nicknameText, _profileContainer)
};

// Shows the cards that others have sent. They are in the album already.
class CollectionCardReceivedDialog final : public DialogBase {
 public:
  using Claimed = CollectionTradeService::Claimed;
  // Does nothing without cards. What the cards complete is celebrated afterwards.
  static void Open(const Claimed& claimed);
  void Initialize(const Claimed& claimed);
  void Show(bool animate = true, bool overlay = false) override;
  // Only a tap leads on.
  bool CloseByBackButton() override { return false; }

 protected:
  void PlayShowAnimation() override;

 private:
  void Arrange() const;
  void Add(SceneObject& tile, int ducks);
  // The cards leave the screen, second copies as ducks.
  Routine Collect();

  Ref<SceneObject> _cards;
  Ref<TypesetterTemplate> _titleText;
  Ref<ActionButton> _touchButton;
  std::vector<ShownCard> _tiles;
  Claimed _claimed;
  DelayedRewardHold _otherDucks;  // of cards that have no tile of their own
  FIELDS(DialogBase, _cards, _titleText, _touchButton)
};
}  // namespace game
