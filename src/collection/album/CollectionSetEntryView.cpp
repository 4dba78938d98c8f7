/*
 * One set in the grid of the album: its picture, progress, reward and the number of new cards.
 * Initialize sets what stays the same, and Refresh reads again what changes with the cards. The
 * count of new cards is kept here in _newCards, apart from the progress.
 */
#include "collection/album/CollectionSetEntryView.h"

#include "collection/album/CollectionSetDialog.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/drawing/Material.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionSetEntryView);

void CollectionSetEntryView::Initialize(SetId set) {
  _set = set;
  const SetLook look = CardLooks::Set(set);
  _setNameText->SetText(look.Name);
  _setIllustration->SetSprite(look.Picture);
  if (look.Colors)
    for (const auto& background : _setEntryBackgrounds) background->SetColour(look.Colors->SetBackgroundGradientTop);
  // Adds to what _newCards already holds, so the count is right only if it starts at zero.
  for (int place = 1; place <= SetId::Cards; ++place)
    _newCards += CollectionService::Instance().IsCardNewlyAcquired(set.CardId(place));
  _actionButton->AssignAction({this, [this] {
    HideNewCards();
    SetEntryPressed();
    CollectionSetDialog::Open(_set);
  }});
  ShowNewCards();
  Refresh();
}

void CollectionSetEntryView::Refresh() {
  // The service tells how many cards are missing: with nine to a set and two missing, seven are
  // owned.
  const int owned = SetId::Cards - CollectionCardService::Instance().GetNumberOfCardsNeededForSetCompletion(_set);
  ShowProgress(float(owned));
  ShowCompleted(owned == SetId::Cards);
  // A set without cards is grey.
  _setIllustration->SetSharedMaterial(owned > 0 ? nullptr
                                                : Resources::Instance().Load<Material>("Materials/GrayScaleMaterial"));
  _rewardDisplay->SetRewardData(CollectionService::Instance().GetSetRewardData(_set));
}
void CollectionSetEntryView::ShowProgress(float cards) {
  _progressText->SetText(fmt::format("{}/{}", int(cards), SetId::Cards));
  // Leaves a visible gap for the last card.
  const float share = cards == SetId::Cards - 1 ? 0.845f : cards / SetId::Cards;
  // With nine cards, eight would fill 0.89 of the bar, but 0.845 is drawn.
  _progressBarFill->SetSize({share * _fullBarWidth, _progressBarFill->Size().y});
}
void CollectionSetEntryView::ShowCompleted(bool isCompleted) {
  _completedIcon->SetActive(isCompleted);
  _progressBarContainer->SetActive(!isCompleted);
}

void CollectionSetEntryView::OnNewCardAdded() {
  ++_newCards;
  // Otherwise leaving the page would clear this card too, since OnPageDeselected hides the count
  // once it has been seen.
  _isSeen = false;
  ShowNewCards();
  Refresh();
}
void CollectionSetEntryView::HideNewCards() {
  _newCards = 0;
  ShowNewCards();
}
void CollectionSetEntryView::OnPageDeselected() {
  if (_isSeen) HideNewCards();
}
void CollectionSetEntryView::ShowNewCards() {
  _newCardIndicator->SetIndicatorState({.Count = _newCards, .Enabled = _newCards > 0});
}

void CollectionSetEntryView::SetTouchArea(InteractableObject* area) {
  _actionButton->SetTargetMask(area);
}
}  // namespace game
