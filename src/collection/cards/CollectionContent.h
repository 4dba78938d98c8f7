#pragma once
#include "assets/content/FeatureContent.h"
#include "collection/cards/CardCatalogue.h"

namespace game {
// Downloads the cards and pictures of a season, in a group with the season's key for a name. The cards stay in memory
// as long as the season is played, whatever scene is open.
class CollectionContent final : public Service<CollectionContent, ServiceScopeType::ApplicationScope>,
                                public FeatureContent {
 public:
  CollectionContent();

  // Downloads and loads the content of the season that is played now. To be called on each home screen, because earlier
  // tries may have failed.
  void Bring(const std::string& season);
  void Drop();
  // Null before they are loaded.
  const std::shared_ptr<CardCatalogue>& Cards() const { return _cards; }
  Event<> OnLoaded;

 private:
  void LoadCards();

  std::string _season;
  std::shared_ptr<CardCatalogue> _cards;
  std::unique_ptr<LoadAssetTaskManager<CardCatalogue>> _load;
  Subscription _ready;
};
}  // namespace game
