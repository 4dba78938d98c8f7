// Which season the player is in, and how its album is changed.
#include "assets/content/AssetCleanupService.h"
#include "assets/content/AssetManagementService.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/cards/CollectionContent.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/packs/CollectionPackOpeningService.h"
#include "collection/season/CollectionCommands.h"
#include "collection/season/CollectionService.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "player/CardPacks.h"
#include "player/TimeService.h"

namespace game {
using enum CollectionState;

void CollectionService::Initialize() {
  ControllerInjectorBase::Initialize();
  CardPacks::Instance().SetOpener({this, [](auto packs, const auto& reason, CardPacks::Results& results) {
    CollectionPackOpeningService::Instance().Open(packs, reason, results);
  }});
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { Refresh(); }});
  _contentReady = CollectionContent::Instance().OnLoaded.Subscribe({this, [this] { Refresh(); }});
  ChooseSeason();
}
void CollectionService::OnMainSceneInitialize() {
  SettleLostSeason();
  ChooseSeason();
  GrantLateBadges();
  if (_meta && State() != Finished) GetInfo();
  auto& seasons = CollectionFeatureDao::Instance();
  if (const Season next = seasons.GetNextEntry(CurrentCollectionId()))
    CollectionContent::Instance().RequestEarly(next->DlcKey);
  AssetCleanupService::DeletePastGroups("collection", seasons.GetAllEntries(), CurrentCollectionId());
}

bool CollectionService::IsUsable(const Season& season) {
  const auto& data = season->Data.As<CollectionFeatureData>();
  if (data.IsUsable() && !season->DlcKey.empty()) return true;
  LogManager::LogError(LogTag::Collection, "Could not parse Collection feature json data: {} Exception: {}", season->Id,
                       data.IsUsable() ? "nobody knows its cards" : data.Fault());
  return false;
}
void CollectionService::ChooseSeason() {
  auto& seasons = CollectionFeatureDao::Instance();
  auto& metas = CollectionMetaDao::Instance();
  if (const Meta joined = metas.GetLatestJoinedEntry()) {
    const Season season = seasons.FindByPrimaryKey(joined->Id);
    if (!season) {
      LogManager::LogWarning(LogTag::Collection,
                             "Collection feature entry for latest joined meta entry is null! Collection id: {0}",
                             joined->Id);
      metas.RemoveEntry(joined->Id);
    } else if (IsUsable(season)) {
      if (SetCollectionInfoCommand::IsInDoubt(season->Id) || !IsOverForPlayer(*season, *joined))
        return Take(season, joined);
    }
  }
  const Season active = seasons.GetActiveEntry();
  if (!active) LogManager::LogInfo(LogTag::Collection, "There is no active Collection.");
  if (!active || metas.GetMetaEntity(active->Id) || !IsUsable(active)) return Take(nullptr, nullptr);
  Take(active, nullptr);
  Join();
}
void CollectionService::Take(Season season, Meta meta) {
  const bool isOther =
      bool(season) != bool(_season) || (season && season->Id != _season->Id) || bool(meta) != bool(_meta);
  const bool isChanged = isOther || (season && !season->Equals(*_season));
  _season = std::move(season);
  _meta = std::move(meta);
  if (isOther) ForgetNewCards();
  const CollectionState state = State();
  auto& content = CollectionContent::Instance();
  if (state == NotAvailable || state == Finished)
    content.Drop();
  else
    content.Bring(_season->DlcKey);
  Refresh();
  if (isChanged) OnCurrentFeatureChanged();
}

// Ends a season that is over and whose pictures are gone. Its end can never be shown, and no later season would begin.
void CollectionService::SettleLostSeason() {
  const auto& content = AssetManagementService::Instance();
  if (State() != WaitingForDLC || RemainingTime() >= 0 || !content.IsCatalogInitialized(DLCCatalogType::Feature))
    return;
  const bool isNextThere = bool(CollectionFeatureDao::Instance().GetActiveEntry());
  const std::string group = GetCollectionKeyName();
  if (content.IsAssetDownloaded(group) || (!content.GetDependencies(group).empty() && !isNextThere)) return;
  FinishCurrentCollection();
}

void CollectionService::Refresh() {
  if (_changes > 0) return;
  const CollectionState state = State(), before = std::exchange(_state, state);
  CardPacks::Season packs{.CanBeWon = state == Playing};
  if (_meta && state != Finished)
    for (const InventoryType pack : CollectionPackOpeningService::Packs)
      packs.CardsIn[pack] = CurrentCollectionData()->CardsIn(pack, CurrentPrestige());
  if (!IsSettling()) CardPacks::Instance().SetSeason(std::move(packs));
  if (state == before) return;
  LogManager::LogInfo(LogTag::Collection, "Collection state changed from {0} to {1}!", EnumName(before),
                      EnumName(state));
  StateChanged();
}

void CollectionService::Change(const std::function<void(CollectionMetaEntity&)>& change) {
  struct Depth {
    explicit Depth(int& changes) : Changes(++changes) {}
    ~Depth() { --Changes; }
    int& Changes;
  };
  const int ducks = DuckChestService::Instance().GetTotalDuckCount();
  {
    const Depth depth(_changes);
    CollectionMetaDao::Instance().Write([&] {
      change(*_meta);
      if (_changes > 1) return;
      CollectionMetaDao::Instance().InsertOrUpdateEntity(_meta);
      SendState();
    });
  }
  if (_changes > 0) return;
  // An album that opens with what follows counts its new cards itself.
  if (const auto cards = std::exchange(_news.Cards, {}); !cards.empty())
    CollectionCardService::Instance().OnNewCardsAdded(cards);
  Refresh();
  TellNews();
  if (DuckChestService::Instance().GetTotalDuckCount() != ducks) DuckChestService::Instance().OnDuckAmountChanged();
}
void CollectionService::OnNewCardAcquired(int cardId) {
  _newCards.insert(cardId);
  ++_uncountedCards;
  _news.Cards.push_back(cardId);
}
void CollectionService::TellNews() {
  const News news = std::exchange(_news, {});
  if (news.IsFirstStageOver) OnFirstStageCompleted();
  for (const SetId set : news.Sets) OnSetCompletedEvent(set);
}
}  // namespace game
