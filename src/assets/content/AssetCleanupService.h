#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Deletes downloaded bundles that no catalogue mentions any more, as those of events that are over, and versions that a
// newer one has followed.
class AssetCleanupService final : public Service<AssetCleanupService, ServiceScopeType::ApplicationScope> {
 public:
  // Only when all catalogues are there: what a missing one names would go. Slowly, so that the game does not notice.
  Routine StartNonExistentCatalogixCleanupOperation();
};
}  // namespace game
