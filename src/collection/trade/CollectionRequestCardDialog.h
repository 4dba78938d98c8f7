#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/RectFrame.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class CardViewBase;
class DeactivatableActionButton;
class GridScrollContent;
class InteractableObject;
class RewardDisplay;
class TypesetterTemplate;
class VerticalScrollableArea;

// The heading of a set, with what it brings when it is complete.
class CollectionSetTitleEntry final : public Component {
 public:
  void Initialize(SetId set, int missingCardCount);

 private:
  Ref<TypesetterTemplate> _nameText, _stateText;
  Ref<RewardDisplay> _rewardDisplay;
  Ref<SpriteRenderer> _background;
  FIELDS(Component, _nameText, _stateText, _rewardDisplay, _background)
};

// A missing card that can be chosen.
class CollectionRequestCardEntry final : public Component {
 public:
  void Initialize(int cardId, InteractableObject& list, Callback<> onSelect);
  void Select(bool isSelected) { _selection->SetActive(isSelected); }

 private:
  Ref<CardViewBase> _card;
  Ref<SceneObject> _selection;
  Ref<ActionButton> _selectButton;
  FIELDS(Component, _card, _selection, _selectButton)
};

// All cards for which the player can ask his team, by their sets. He chooses one.
class CollectionRequestCardDialog final : public DialogBase {
 public:
  // `onCancel` is called if the dialog is closed without a request.
  static void Open(Callback<> onCancel);
  void Initialize(Callback<> onCancel);
  bool CloseByBackButton() override;

 private:
  void SelectCard(int cardId, CollectionRequestCardEntry& entry);
  void SendRequest();
  void Cancel();

  Callback<> _onCancel;
  int _cardId = 0;  // 0 before he has chosen
  Ref<CollectionRequestCardEntry> _selected;
  Ref<DeactivatableActionButton> _sendButton;
  Ref<ActionButton> _closeButton;
  Ref<GridScrollContent> _grid;
  Ref<VerticalScrollableArea> _scrollableArea;
  FIELDS(DialogBase, _sendButton, _closeButton, _grid, _scrollableArea)
};
}  // namespace game
