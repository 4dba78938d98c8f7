/*
 * Fetches a season's card catalogue: Bring requests the content and tries to load at once, and
 * OnReady tries again when the download comes later.
 */
#include "collection/cards/CollectionContent.h"

#include "foundation/logging/LogManager.h"

namespace game {
CollectionContent::CollectionContent() : FeatureContent(DownloadedFeature::Collection, *this) {
  _ready = OnReady.Subscribe({this, [this] { LoadCards(); }});
}

void CollectionContent::Bring(const std::string& season) {
  if (std::exchange(_season, season) != season) _cards.reset();
  Request(season);
  LoadCards();
}
void CollectionContent::Drop() {
  _season.clear();
  _cards.reset();
  _load.reset();
  Release();
}
void CollectionContent::LoadCards() {
  if (_cards || !IsReady(_season)) return;
  const auto keep = [this, season = _season](const std::shared_ptr<CardCatalogue>& cards) {
    // Bring or Drop may have changed the season while the load ran; its result then belongs to the
    // old key and is discarded.
    if (season != _season || !cards) return;
    if (!cards->IsWhole()) return LogManager::LogError(LogTag::Collection, "Cards are missing in {}", season);
    _cards = cards;
    OnLoaded();
  };
  _load = Load<CardCatalogue>("cards");
  _load->Run(ServiceScopeType::ApplicationScope, {this, keep});
}
}  // namespace game
