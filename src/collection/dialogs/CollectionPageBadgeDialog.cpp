/*
 * Shows the badge, name and background that fit the player's present stage. Initialize reads the
 * stage from CollectionService once and derives all else from it, so a dialog that is already open
 * does not follow a later change.
 */
#include "collection/dialogs/CollectionPageBadgeDialog.h"

#include "collection/cards/CardLooks.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionPageBadgeDialog);

void CollectionPageBadgeDialog::Open() {
  DialogService::Instance().OpenDialogAbove<CollectionPageBadgeDialog>("Dialogs/Collection/CollectionPageBadgeDialog");
}
void CollectionPageBadgeDialog::Initialize() {
  using enum CollectionLocalizationKey;
  const auto& season = CollectionService::Instance();
  // A negative prestige counts as the first stage: -1 gives 0, which keeps the index within the 0
  // or 1 that Badge takes.
  const int stage = std::max(season.CurrentPrestige(), 0);
  const bool isElite = stage > 0 && season.IsCollectionEligibleForEliteRound();
  const std::string name = CardLooks::Text(stage > 0 ? CollectionNameGold : CollectionNameFull);
  _defaultBackground->SetActive(!isElite);
  _eliteBackground->SetActive(isElite);
  _titleText->SetText(name);
  // Without a badge for the season the dialog still opens, with its texts alone.
  if (SceneObject* const badge = CardLooks::Badge(stage, *_badge)) {
    SortingExtensions::SetSortingLayer(*badge, SortingLayer::Dialog);
    SortingExtensions::AddSortingOffset(*badge, 3);
  }
  _badgeNameText->SetText(CardLooks::Text(stage > 0 ? BadgeNameSecondStage : BadgeName));
  _badgeNameText->SetColour(isElite ? _eliteColor : _defaultColor);
  _infoText->SetText(FastLocalize::Get("collection_badge_info", name));
  _infoText->Object().SetActive(season.IsPlaying());
  _touchButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
