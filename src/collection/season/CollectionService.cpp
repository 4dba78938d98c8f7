#include "collection/season/CollectionService.h"

#include <algorithm>

#include "collection/cards/CollectionCardService.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionCommands.h"
#include "foundation/texts/TextForm.h"
#include "player/CardPacks.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"

namespace game {
using enum CollectionState;

// A season needs no end dialog if the player has not begun it, or has completed it.
bool CollectionService::IsOverForPlayer(const CollectionFeatureEntity& season, const CollectionMetaEntity& meta) {
  return meta.IsFinished || (season.FinishTime < TimeService::Instance().CurrentTimeInSeconds() &&
                             (meta.IsCollectionCompleted || meta.IsWaitingForTutorial || !meta.HasSeenStartDialog));
}
bool CollectionService::IsSettling() const {
  return _season && _meta && SetCollectionInfoCommand::IsInDoubt(_meta->Id);
}
CollectionState CollectionService::SeenState() const {
  if (!_season) return NotAvailable;
  if (!_meta) return WaitingForJoin;
  if (IsOverForPlayer(*_season, *_meta)) return Finished;
  const bool isOver = RemainingTime() < 0;
  if (!IsLevelRequirementHasPassed()) return WaitingForLevelRequirement;
  const auto& cards = CollectionCardService::Instance();
  if (!cards.IsInitialized()) return WaitingForDLC;
  if (isOver && (CurrentPrestige() != 1 || cards.AreThereAnyMissingCards())) return WaitingForFinish;
  if (_meta->IsWaitingForTutorial) return WaitingForTutorial;
  if (!_meta->HasSeenStartDialog) return WaitingForStart;
  return _meta->IsCollectionCompleted ? Completed : Playing;
}

bool CollectionService::CanOpenPack() const {
  const CollectionState state = State();
  return state == WaitingForStart || state == Playing;
}
bool CollectionService::CanSendCard() const {
  const CollectionState state = State();
  return state == Playing || state == Completed;
}
bool CollectionService::CanRequestCards() const {
  return IsPlaying() && CollectionCardService::Instance().AreThereAnyMissingCards();
}
bool CollectionService::CanAskForReceivedCards() const {
  const CollectionState state = State();
  return state != NotAvailable && state != Completed && state != Finished;
}
bool CollectionService::ShouldShowDuckPanelInPage() const {
  return SeenState() == Playing && CollectionCardService::Instance().AreThereAnyMissingCards();
}
bool CollectionService::ShouldShowComingSoonDialog() const {
  const CollectionState state = SeenState();
  return state == NotAvailable || state == Finished;
}
bool CollectionService::ShouldShowDownloadingCollectionPage() const {
  const CollectionState state = SeenState();
  return state == WaitingForJoin || state == WaitingForDLC || state == WaitingForStart;
}
bool CollectionService::ShouldMakeCollectionPageAvailable() const {
  const CollectionState state = SeenState();
  return state == Playing || state == Completed || state == WaitingForFinish;
}
bool CollectionService::ShouldShowLockedCollectionBadge() const {
  const CollectionState state = SeenState();
  return state == Playing || state == WaitingForFinish;
}
bool CollectionService::IsLevelRequirementHasPassed() const {
  return InventoryService::Instance().CurrentLevel() >= CurrentStartLevel();
}
bool CollectionService::IsEligibleForEliteRound(const std::string& key) {
  constexpr std::string_view name = "Collection";
  constexpr int firstElite = 3;
  return key.size() > name.size() && ParseSafe(std::string_view(key).substr(name.size()), 0) >= firstElite;
}

const CollectionFeatureData* CollectionService::CurrentCollectionData() const {
  return _season ? &_season->Data.As<CollectionFeatureData>() : nullptr;
}
int CollectionService::CurrentStartLevel() const {
  const auto* data = CurrentCollectionData();
  return data ? data->StartLevel() : CollectionFeatureData::DefaultStartLevel;
}
int CollectionService::DailyCardSendLimit() const {
  const auto* data = CurrentCollectionData();
  return data ? data->DailyCardSendLimit() : CollectionFeatureData::DefaultDailyCardSendLimit;
}
int64_t CollectionService::RemainingTime() const {
  return _season ? _season->FinishTime - TimeService::Instance().CurrentTimeInSeconds() : 0;
}
bool CollectionService::IsSurelyOver() const {
  return _season && TimeService::Instance().IsSurelyPast(_season->FinishTime);
}
int CollectionService::GetDaysPassedSinceCurrentCollectionStart() const {
  if (!_season) return 0;
  constexpr int64_t day = 24 * 60 * 60;
  return int(std::max<int64_t>(TimeService::Instance().CurrentTimeInSeconds() - _season->StartTime, 0) / day);
}
RewardData CollectionService::GetSetRewardData(SetId set) const {
  return _meta && set.IsSound() ? CurrentCollectionData()->StageAt(CurrentPrestige()).SetRewardData[size_t(set.Index())]
                                : RewardData();
}
std::vector<RewardData> CollectionService::GetPrestigeRewardData(int stage) const {
  return _season && stage >= 0 ? CurrentCollectionData()->StageAt(stage).StepRewardData : std::vector<RewardData>();
}
int CollectionService::GetCurrentPrestigeCoinReward() const {
  int coins = 0;
  for (const RewardData& reward : GetPrestigeRewardData(CurrentPrestige()))
    if (reward.RewardType == InventoryType::Coin) coins += reward.Amount;
  return coins;
}
RewardData CollectionService::TryGetCrateReward(int difficulty) const {
  const auto* data = CurrentCollectionData();
  return data && CardPacks::Instance().CanBeWon() ? data->CrateReward(difficulty) : RewardData();
}

void CollectionService::RemoveSeenNewlyAcquiredCards(const std::set<int>& cardIds) {
  for (const int card : cardIds) _newCards.erase(card);
}
void CollectionService::ForgetNewCards() {
  _newCards.clear();
  _uncountedCards = 0;
}
static bool IsNews(int lastSeenDucks) {
  const auto& ducks = DuckChestService::Instance();
  const int cost = ducks.GetDuckCost(DuckChestType::Gold);
  return lastSeenDucks < cost && ducks.GetTotalDuckCount() >= cost;
}
bool CollectionService::ShouldShowDuckPanelIndicator() const {
  return SeenState() == Playing && IsNews(_meta->LastSeenDuckChestDuckCount);
}
bool CollectionService::ShouldShowCollectionPageIndicator() const {
  return SeenState() == Playing && IsNews(_meta->LastSeenCollectionPageDuckCount);
}
void CollectionService::KeepSeen(int CollectionMetaEntity::* count) {
  const int ducks = DuckChestService::Instance().GetTotalDuckCount();
  if (!_meta || std::exchange(_meta.get()->*count, ducks) == ducks) return;
  CollectionMetaDao::Instance().InsertOrUpdateEntity(_meta);
}
void CollectionService::OnDuckChestDuckCountSeen() {
  KeepSeen(&CollectionMetaEntity::LastSeenDuckChestDuckCount);
}
void CollectionService::OnCollectionPageDuckCountSeen() {
  KeepSeen(&CollectionMetaEntity::LastSeenCollectionPageDuckCount);
}
}  // namespace game
