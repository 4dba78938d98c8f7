/*
 * Shows the results of opened card packs one at a time and gives each second copy its worth in
 * ducks. Initialize stores the packs together with a hold on their ducks, and Play then walks
 * through them by index, so it has to run later. An ordinary pack gets a pouch and a grid of
 * cards, a wild card gets a view of its own. Both ways end in Clear, which splits the pack's ducks
 * among the cards before these leave. The views are made below the dialog and destroyed by the
 * routine that made them.
 */
#include "collection/packs/DirectPackClaimDialog.h"

#include <algorithm>

#include "collection/cards/CollectionCardService.h"
#include "collection/ducks/CardsToDucks.h"
#include "collection/packs/CardRewardView.h"
#include "collection/packs/CollectionPackageView.h"
#include "collection/packs/WildCardRewardView.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DirectPackClaimDialog);

namespace {
struct Layout {
  float Scale;
  std::vector<Vec3> Places;
};
// Where the cards of a pack land, by their number.
const Layout& LayoutFor(size_t count) {
  // Must stay sorted by the number of places, because the first layout with enough of them is
  // taken. Three cards get the second one; five get the last one and leave its sixth place empty.
  static const Layout layouts[] = {
      {1.03f, {{-1.56f, -0.13f, 0}, {1.56f, -0.13f, 0}}},
      {1.03f, {{-1.56f, 2, 0}, {1.56f, 2, 0}, {0, -2.3f, 0}}},
      {1.03f, {{-1.57f, 2, 0}, {1.57f, 2, 0}, {-1.57f, -2.3f, 0}, {1.57f, -2.3f, 0}}},
      {1.01f,
       {{-3.06f, 1.98f, 0}, {0, 1.98f, 0}, {3.06f, 1.98f, 0}, {-3.06f, -2.2f, 0}, {0, -2.2f, 0}, {3.06f, -2.2f, 0}}}};
  const auto found =
      std::ranges::find_if(layouts, [count](const auto& layout) { return layout.Places.size() >= count; });
  // More than six cards get the largest layout too, and MakeCards leaves out those that find no
  // place.
  return found == std::end(layouts) ? layouts[3] : *found;
}
constexpr float PouchHeight = 4.8f;
constexpr Vec3 FromTheRight{10, -10, 0};
}  // namespace

void DirectPackClaimDialog::Initialize(CardPacks::Results packs, Vec3 from, float height) {
  Prepare();
  for (auto& result : packs) {
    // New cards and cards that the season does not know add nothing.
    int ducks = 0;
    for (const auto& card : result.Cards)
      if (const Card* known = CollectionCardService::Instance().GetCardDatumById(card.Id); known && !card.IsNew)
        ducks += known->DuckValue();
    // The result is moved only here, after the loop has read its cards.
    _packs.push_back({std::move(result), DelayedRewardService::Instance().TakeOver(InventoryType::Duck, ducks)});
  }
  _from = from;
  _height = height;
}

template <class T>
T& DirectPackClaimDialog::Make(const char* path) {
  T& made = Instantiate<T>(path, &Object());
  SortingExtensions::AddSortingOffset(made.Object(), GetDialogSortingOrderOffset());
  return made;
}

Routine DirectPackClaimDialog::Play() {
  for (size_t i = 0; i < _packs.size(); ++i)
    if (_packs[i].Result.Pack == InventoryType::WildCard)
      co_await ShowWildCard(i);
    else
      co_await ShowPack(i);
}

std::vector<Ref<CardRewardView>> DirectPackClaimDialog::MakeCards(const CollectionPackOpeningResult& pack) {
  std::vector<Ref<CardRewardView>> cards;
  const Layout& layout = LayoutFor(pack.Cards.size());
  for (const auto& [id, isNew] : pack.Cards) {
    const Card* card = CollectionCardService::Instance().GetCardDatumById(id);
    // The place follows from the cards made so far and not from the position in the pack, so an
    // unknown card leaves no gap in between. If the second of three is unknown, the third takes
    // the second place.
    if (!card || cards.size() == layout.Places.size()) continue;
    auto& view = Make<CardRewardView>("Collection/CardRewardView");
    view.Initialize(*card, isNew);
    view.SetPlace(layout.Places[cards.size()], layout.Scale);
    cards.push_back(&view);
  }
  return cards;
}

Routine DirectPackClaimDialog::ShowPack(size_t index) {
  const auto cards = MakeCards(_packs[index].Result);
  // If no card is known, the sum of ducks in Initialize was 0 as well, so nothing is left waiting
  // when Clear is passed over.
  if (cards.empty()) co_return;
  const Ref pouch = &Make<CollectionPackageView>("Collection/CollectionPackage");
  pouch->Initialize(_packs[index].Result.Pack, cards);
  const bool isSeen = index == 0;
  SceneObject& object = pouch->Object();
  if (isSeen) {
    object.SetPosition({_from.x, _from.y, Object().Position().z});
    // PouchHeight is the height at scale 1, so the pouch starts as high as the picture that it
    // replaces: 1.25 gives a scale of about 0.26.
    object.SetLocalScale(_height / PouchHeight);
  } else {
    object.SetLocalPosition(FromTheRight);
    object.SetLocalRotation(FromEuler({0, 0, -35}));
  }

  // Runs as a task of its own, so that this routine can watch for taps meanwhile and stop it.
  Task opening = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, pouch->Open(isSeen));
  // Nobody skips the opening of his first pack, because he has to learn what a pack is.
  const bool isFirst = _packs[index].Result.Pack == InventoryType::TutorialPack;
  co_await Until([this, opening, pouch, isFirst] {
    // Asked at each check, even while skipping is not allowed. Within the condition below,
    // short-circuiting would sometimes leave the call out.
    const bool isTapped = TakeTap();
    return !opening.IsRunning() || (isTapped && !isFirst && pouch->CanSkip());
  });
  // Still running means that a tap ended the wait. The task has to stop before Skip starts, or
  // both would move the same pouch.
  if (opening.IsRunning()) {
    opening.Destroy();
    co_await pouch->Skip();
  }
  co_await AskForTap();
  std::vector<ShownCard> shown;
  for (const auto& card : cards) {
    card->Rest();
    shown.push_back({&card->Object(), card->IsNew() ? 0 : card->DuckValue()});
  }
  co_await Clear(index, std::move(shown));
  // Not before Clear is through, because the shown cards refer to these objects.
  for (const auto& card : cards) card->Object().Destroy();
  pouch->Object().Destroy();
}

// The player does not choose what the wild card becomes: it is the best card that he lacks.
Routine DirectPackClaimDialog::ShowWildCard(size_t index) {
  const auto& cards = _packs[index].Result.Cards;
  const Card* card = cards.empty() ? nullptr : CollectionCardService::Instance().GetCardDatumById(cards[0].Id);
  if (!card) co_return;
  const bool isNew = cards[0].IsNew;
  const Ref view = &Make<WildCardRewardView>("Collection/WildCardRewardView");
  view->Initialize(*card, isNew);
  co_await view->Appear();
  co_await AskForTap("tap_to_continue");
  co_await view->Reveal();
  co_await AskForTap();
  std::vector<ShownCard> shown;
  shown.push_back({&view->Object(), isNew ? 0 : card->DuckValue()});
  co_await Clear(index, std::move(shown));
  view->Object().Destroy();
}

// Distributes the pack's delayed ducks among its cards, so that each duck carries its own share.
Routine DirectPackClaimDialog::Clear(size_t index, std::vector<ShownCard> cards) {
  // The shares are taken while the pack's own hold still stands, so the ducks are held without a
  // break. Second copies worth 3 and 5 were held as 8 and now get 3 and 5; a new card has 0 and
  // gets no share.
  for (ShownCard& card : cards)
    if (card.Ducks) card.Share = DelayedRewardService::Instance().TakeOver(InventoryType::Duck, card.Ducks);
  _packs[index].Ducks.HandOver();
  co_await ClearCards(&Object(), std::move(cards));
}
}  // namespace game
