#pragma once
#include <Collection/collectionInfoMeta.pb.h>
#include <fmt/format.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "assets/content/AssetManagementService.h"
#include "assets/content/ContentCatalogue.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionAnswers.h"
#include "collection/season/CollectionService.h"
#include "player/InventoryService.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
inline CollectionService& Season() {
  return CollectionService::Instance();
}
inline CollectionCardService& Cards() {
  return CollectionCardService::Instance();
}

// A player in a season of the card collection, with the rules of the stand-in server. All sets have the same cards:
//   CollectionWorld world({.Cards = {{101, 2}}, .HasSeenStartDialog = true});
struct CollectionWorld : ServiceWorld {
  static constexpr int Id = 41;

  explicit CollectionWorld(const CollectionAlbum& album = {.HasSeenStartDialog = true}, int level = 40)
      : ServiceWorld(
            {{"Groups/Collection3.json", R"({"AssetGroup": [{"Key": "cards", "AssetReference": "Test/Cards"}]})"},
             {"Test/Cards.json", ManySets()},
             {"Test/Set.json", R"({"Cards": [{"Ducks": 1}, {"Ducks": 1}, {"Ducks": 2}, {"Ducks": 2}, {"Ducks": 3},
                        {"Ducks": 3}, {"Ducks": 4}, {"Ducks": 5}, {"Ducks": 5, "Rarity": "Golden"}]})"}}) {
    auto catalogue = std::make_shared<ContentCatalogue>();
    catalogue->Bundles.push_back({"Collection3", "", "Collection3", "", 0, {}});
    catalogue->Assets = {{"Collection3", "Collection3"}, {"Test/Cards", "Collection3"}};
    AssetManagementService::Instance().InitializeCatalog(DLCCatalogType::Feature, catalogue);
    InventoryService::Instance().SetCurrentLevel(level);
    Season().Initialize();
    Arrive();
    Answer(CollectionResponseStatus::Joined, album, 1);
    for (int i = 0; i < 20 && !Cards().IsInitialized(); ++i) Frame();
  }

  static std::string ManySets() {
    std::string sets;
    for (int i = 0; i < SetId::Count; ++i) sets += i ? R"(, "Test/Set")" : R"("Test/Set")";
    return R"({"Sets": [)" + sets + "]}";
  }
  static std::string Data() {
    std::ifstream file(std::string(CONTENT_SOURCES) + "/../tools/live/answers/collection.json");
    return nlohmann::json::parse(file)
        .at(nlohmann::json::json_pointer(
            "/answers/GET_AB_AND_SEGMENT_RELATED_DATA_MSG/GetAbAndSegmentRelatedDataResponseMessage/events/0/data"))
        .get<std::string>();
  }
  static void Arrive(int id = Id, const std::string& data = Data(), int secondsLeft = 10000) {
    LiveEvent{
        .Type = EventType::Collection, .Data = data, .Id = id, .SecondsLeft = secondsLeft, .DlcKey = "Collection3"}
        .Arrive();
  }
  static void Answer(CollectionResponseStatus status, const CollectionAlbum& album, int syncId, int id = Id) {
    const auto info = InfoOf(album, id);
    Season().OnAnswer(status, &info, syncId);
  }
  // The album as the server tells it.
  static pb::CollectionInfoMeta InfoOf(const CollectionAlbum& album, int id = Id) {
    const auto state = StateOf(id, album);
    pb::CollectionInfoMeta info;
    info.set_collectionid(id);
    info.set_cards(state.cards());
    info.set_remainingcardsendlimit(state.remainingcardsendlimit());
    info.set_cardsendlimitwindowstartedat(state.cardsendlimitwindowstartedat());
    info.set_pitypackcounter(state.pitypackcounter());
    info.set_iswaitingfortutorial(state.iswaitingfortutorial());
    info.set_prestigecounter(state.prestigecounter());
    info.set_zombieduckcounter(state.zombieduckcounter());
    info.set_iscollectioncompleted(state.iscollectioncompleted());
    info.set_isfinished(state.isfinished());
    info.set_hasseenstartdialog(state.hasseenstartdialog());
    return info;
  }

  // The first `count` sets, with `amount` of each card, but without some of the cards.
  static std::map<int, int> Sets(int count, std::initializer_list<int> without = {}, int amount = 1) {
    std::map<int, int> cards;
    for (SetId set(1); set.Number <= count; ++set.Number)
      for (int place = 1; place <= SetId::Cards; ++place) cards[set.CardId(place)] = amount;
    for (const int card : without) cards.erase(card);
    return cards;
  }
};
}  // namespace game
