#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// Deletes downloaded bundles that no catalogue mentions any more, such as those of past events, and versions that were
// followed by a newer one.
class AssetCleanupService final : public Service<AssetCleanupService, ServiceScopeType::ApplicationScope> {
 public:
  // Call this only when all catalogues are there: the bundles of a missing one would be deleted. It works slowly, so
  // that the game does not stutter.
  Routine StartNonExistentCatalogixCleanupOperation();
};
}  // namespace game
