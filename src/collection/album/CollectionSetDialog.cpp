/*
 * Shows the album one set at a time and lets the player swipe between sets. The dialog counts its
 * pages from 0 while SetId starts at 1, so each crossing between the two adds 1. SetViewData fills
 * a page through ShowSet, and the same page object can be filled again for another set. A set
 * counts as seen as soon as its page is turned to, but its badges stay until the player leaves
 * that page or closes the dialog.
 */
#include "collection/album/CollectionSetDialog.h"

#include <algorithm>

#include "collection/album/SetCardView.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(CollectionSetDialogView);
COMPONENT(CollectionSetDialog);

// Colours pale pictures, whose material is FillBarRecolor.
static void Paint(const std::vector<Ref<SpriteRenderer>>& pictures, Colour top, Colour bottom) {
  MaterialValues colours;
  colours.Set("_ColorUp", top);
  colours.Set("_ColorDown", bottom);
  for (const auto& picture : pictures) picture->SetOverrides(colours);
}

void CollectionSetDialogView::ShowSet(SetId set) {
  _set = set;
  const SetLook look = CardLooks::Set(set);
  _titleText->SetText(look.Name);
  if (look.Colors) {
    Paint(_frames, look.Colors->SetForegroundColor, look.Colors->SetBackgroundGradientTop);
    Paint(_ribbons, look.Colors->SetBackgroundGradientTop, look.Colors->SetBackgroundGradientBottom);
  }
  int owned = 0;
  for (int place = 1; place <= SetId::Cards; ++place) {
    // A place without a card in the catalogue hides its view. Places start at 1 and _cards at 0,
    // so there must be a view for each place, or at() throws.
    const Card* const card = CollectionCardService::GetCardDatumById(set.CardId(place));
    SetCardView& view = *_cards.at(size_t(place - 1));
    view.Object().SetActive(card);
    if (card) view.Show(*card);
    owned += CollectionCardService::Instance().IsCardOwned(set.CardId(place));
  }
  _completedContainer->SetActive(owned == SetId::Cards);
  _progressBarContainer->SetActive(owned < SetId::Cards);
  _progressText->SetText(fmt::format("{} / {}", owned, SetId::Cards));
  // With nine cards to a set and the default width of 4, three owned cards give 4 * 3 / 9 = 1.33.
  _barFill->SetSize({_maxBarWidth * float(owned) / SetId::Cards, _barFill->Size().y});
  _rewardDisplay->SetRewardData(CollectionService::Instance().GetSetRewardData(set));
  _rewardButton->AssignAction({this, [this] { ShowTooltip(_rewardButton, "collection_complete_this_set"); }});
  _progressBarButton->AssignAction(
      {this, [this] { ShowTooltip(_progressBarButton, "collection_collect_all_to_complete_set"); }});
}
void CollectionSetDialogView::HideNewBadges() {
  for (const auto& card : _cards) card->HideNewBadge();
}
void CollectionSetDialogView::ShowTooltip(const Ref<ActionButton>& source, const char* term) {
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip({.SourceInteractable = source.Get(),
                                                                  .Parent = &Object(),
                                                                  .TargetPoint = source->Object().Position(),
                                                                  .ArrowPointOffset = {0, 0.6f}},
                                                                 FastLocalize::Get(term),
                                                                 {.Size = {5.6f, 1.8f}, .Padding = {0.3f, 0.2f}});
  tooltip.SetSorting(SortingLayer::Dialog, 800);
  tooltip.Show(true);
}

void CollectionSetDialog::Open(SetId set) {
  DialogService::Instance().OpenDialog<CollectionSetDialog>("Dialogs/Collection/CollectionSetDialog", set);
}
void CollectionSetDialog::Initialize(SetId set) {
  ScrollableDialogBase::Initialize(set.Index());
  const auto see = [](int index) { CollectionService::Instance().SetNewCardsSeenForSet(SetId(index + 1)); };
  // The set that the dialog opens with is marked here, because the subscription below is made only
  // afterwards and reports later changes.
  see(set.Index());
  _viewChanged = OnViewChanged.Subscribe({this, [this, see](int now, int before) {
    see(now);
    // The page that was left may hold another set by now; then ViewOf gives null and there is
    // nothing to hide.
    if (auto* const view = ViewOf(before)) view->HideNewBadges();
  }});
}
void CollectionSetDialog::SetViewData(SceneObject& view, int index) {
  auto& page = *view.Get<CollectionSetDialogView>();
  // Each page is remembered and its close button connected only the first time it comes; after
  // that just its set changes.
  if (std::ranges::find(_pages, &page, &Ref<CollectionSetDialogView>::Get) == _pages.end()) {
    _pages.push_back(&page);
    page.CloseButton()->AssignAction({this, [this, &page] {
      page.HideNewBadges();
      Close();
    }});
  }
  page.ShowSet(SetId(index + 1));
}
CollectionSetDialogView* CollectionSetDialog::ViewOf(int index) {
  // Looks for the set that a page shows now, not for its position in _pages, which says nothing
  // about the index.
  const auto found = std::ranges::find(_pages, SetId(index + 1), [](const auto& page) { return page->Set(); });
  return found == _pages.end() ? nullptr : found->Get();
}
}  // namespace game
