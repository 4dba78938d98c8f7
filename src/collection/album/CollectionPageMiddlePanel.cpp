/*
 * Fills the panel with the name, badge, prizes and timer of the current stage, and shows how many
 * cards the player owns. Fill rebuilds all of it and ends with ShowProgress, which can also be
 * called alone when only the number of cards has changed. The rewards that Fill stores are the
 * ones the tooltip lists later, so Fill has to run before a tap can show them. _counting holds the
 * running animation of the bar, and whatever sets the bar anew stops it first.
 */
#include "collection/album/CollectionPageMiddlePanel.h"

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/dialogs/CollectionPageBadgeDialog.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "ui/TickingFill.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionPageMiddlePanel);

namespace {
constexpr int AllCards = SetId::Count * SetId::Cards;
constexpr int BadgeOrder = 846, TooltipOrder = 900;  // over the parts of this panel
constexpr float BadgeScale = 0.44f, CountingSeconds = 1.75f;
}  // namespace

void CollectionPageMiddlePanel::Fill() {
  Clear();
  auto& season = CollectionService::Instance();
  // A prestige below zero counts as stage 0, since the stage is also the index of the chest
  // picture; at() throws if there is no picture for a stage.
  const int stage = std::max(0, season.CurrentPrestige());
  _eliteBadgeContainer->SetActive(stage > 0 && season.IsCollectionEligibleForEliteRound());
  _titleText->SetText(CardLooks::Text(stage > 0 ? CollectionLocalizationKey::CollectionNameGold
                                                : CollectionLocalizationKey::CollectionNameFull));
  if (SceneObject* const badge = CardLooks::Badge(stage, *_badgePlace)) {
    badge->SetLocalScale(Vec3(BadgeScale));
    SortingExtensions::SetSortingLayer(*badge, SortingLayer::UI);
    // Moves the whole badge so that its lowest part lands on 846 and its parts keep their order:
    // with a lowest order of 10 the offset is 836.
    SortingExtensions::AddSortingOffset(*badge, BadgeOrder - SortingExtensions::GetMinSortingOrder(*badge));
  }

  _grandPrizeChest->SetSprite(_grandPrizeChests.at(size_t(stage)));
  _grandPrizeRewards = season.GetPrestigeRewardData(stage);
  // Coins are shown by themselves, all other rewards as one average amount: three kinds of 5 each
  // give 15 / 3 = 5. The division drops any fraction, and max keeps it from dividing by zero when
  // there are only coins.
  int coins = 0, others = 0, kinds = 0;
  for (const RewardData& reward : _grandPrizeRewards)
    if (reward.RewardType == InventoryType::Coin)
      coins = reward.Amount;
    else
      others += reward.Amount, ++kinds;
  _coinAmountText->SetText(LocalizationUtils::ToGroupedString(coins));
  _boosterAmountText->SetText(LocalizationUtils::GetLocalizedAmountText(others / std::max(1, kinds)));

  _grandPrizeChestButton->AssignAction({this, [this] { ShowGrandPrize(_grandPrizeChestButton); }});
  _progressBarButton->AssignAction({this, [this] { ShowGrandPrize(_progressBarButton); }});
  _cardsButton->AssignAction({this, [this] { ShowAllCardsTooltip(); }});
  _badgeButton->AssignAction([] { CollectionPageBadgeDialog::Open(); });
  _collectionTimer->Initialize([] { return CollectionService::Instance().RemainingTime(); }, {});
  ShowProgress(false);
}
void CollectionPageMiddlePanel::Clear() {
  _counting.Kill();
  _collectionTimer->Dispose();
  while (!_badgePlace->Children().empty()) _badgePlace->Children().front()->DestroyNow();
}

void CollectionPageMiddlePanel::ShowProgress(bool isWatched) {
  auto& season = CollectionService::Instance();
  const int owned = int(CollectionCardService::GetAllOwnedCards().size());
  // With 40 cards owned and 3 of them uncounted the bar starts at 37. A completed collection shows
  // all owned cards at once.
  const int shown = season.State() == CollectionState::Completed ? owned : owned - season.UncountedCards();
  _counting.Kill();
  ShowCards(float(shown));
  ShowCompleted(shown == AllCards);
  if (!isWatched) return;
  // Comes after `shown` has been worked out, because that needs the number of uncounted cards.
  // From 37 the bar then ticks to 40 in 1.75 seconds, and the mark for a full collection waits
  // until the end.
  season.OnCardsCounted();
  if (shown == owned) return;
  const TickingFill fill{.From = float(shown), .To = float(owned), .Seconds = CountingSeconds, .Whole = AllCards};
  const auto show = [this](float cards) { ShowCards(cards); };
  _counting = FillWithTicks(*this, fill, show).OnComplete({this, [this, owned] { ShowCompleted(owned == AllCards); }});
}
// Gets fractions while the bar is counting: the text rounds them, so 37.4 reads as 37, while the
// bar grows smoothly.
void CollectionPageMiddlePanel::ShowCards(float cards) {
  _progressText->SetText(fmt::format("{} / {}", std::lround(cards), AllCards));
  _barFill->SetSize({_fullBarWidth * cards / AllCards, _barFill->Size().y});
}
void CollectionPageMiddlePanel::ShowCompleted(bool isCompleted) {
  _completedIconContainer->SetActive(isCompleted);
  _progressBarContainer->SetActive(!isCompleted);
}

void CollectionPageMiddlePanel::SetWidth(float width) {
  for (const auto& background : _middleContainerBackgrounds) background->SetSize({width, background->Size().y});
}

void CollectionPageMiddlePanel::ShowGrandPrize(const Ref<ActionButton>& source) {
  // Both the chest and the progress bar open this tooltip, and it points at the chest either way;
  // `source` only says which button was tapped.
  auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = source.Get(),
                                                          .Parent = &Object(),
                                                          .TargetPoint = _grandPrizeChest->Object().Position(),
                                                          .ArrowPositionAnchor = TooltipArrowAnchorType::Right,
                                                          .ArrowPosition = -1.5f,
                                                          .ArrowPointOffset = {0, 0.67f}},
                                                         _grandPrizeRewards);
  tooltip.SetSorting(SortingLayer::UI, TooltipOrder);
  tooltip.Show(true);
}
void CollectionPageMiddlePanel::ShowAllCardsTooltip() {
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = _cardsButton.Get(),
       .Parent = &Object(),
       .TargetPoint = _cardsButton->Object().Position(),
       .ArrowPointOffset = {0, 0.67f}},
      FastLocalize::Get("collection_tooltip_collect_all_cards"),
      {.Size = {8.58f, 1.56f}, .Padding = {0.45f, 0.26f}, .MaxFontSize = 4.45f});
  tooltip.SetSorting(SortingLayer::UI, TooltipOrder);
  tooltip.Show(true);
}
}  // namespace game
