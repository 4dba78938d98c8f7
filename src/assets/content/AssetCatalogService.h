#pragma once
#include <span>

#include "assets/content/DLCCatalogType.h"
#include "foundation/scopes/Service.h"

namespace game {
// Finds the catalogues when the game starts: the newest one that was downloaded, or the one that was shipped. Later it
// asks the content server for newer ones, which come into use at the next start. A newer catalogue of the packs of
// things waits until all packs on the device have come in their new versions, because levels are made of them. Without
// an address in content/Settings/Content.json, all content is shipped and nobody is asked.
class AssetCatalogService final : public Service<AssetCatalogService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  // Called whenever the home screen opens.
  void CheckCatalogUpdates();
  // Call this before Initialize when the game has another version, so that it begins with the catalogues that it ships.
  static void DeleteDownloadedCatalogues();

 private:
  struct Catalogue {
    DLCCatalogType Type;
    const char* Name;
  };
  static std::span<const Catalogue> All();
  void Initialize(const Catalogue& catalogue);
  bool TryUse(DLCCatalogType type, const std::string& text) const;
  Routine CheckAll();
  Routine Check(Catalogue catalogue);

  Task _catalogCheckTask;
};
}  // namespace game
