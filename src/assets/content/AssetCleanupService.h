#pragma once
#include <set>
#include <string>

#include "player/TimeService.h"

namespace game {
// Deletes downloaded bundles that nobody needs any more.
class AssetCleanupService final : public Service<AssetCleanupService, ServiceScopeType::ApplicationScope> {
 public:
  // Deletes those that no catalogue mentions, and versions that were followed by a newer one. Call this only when all
  // catalogues are there: the bundles of a missing one would be deleted. It works slowly, so that the game does not
  // stutter.
  Routine StartNonExistentCatalogixCleanupOperation();

  // Deletes the groups of those events that are surely over, but not what groups share. `events` are all of a feature,
  // and `family` is how the names of its groups begin, in lower case. The current event keeps its group even when its
  // time is up, because its end may still have to be shown.
  template <class Events>
  static void DeletePastGroups(std::string_view family, const Events& events, int currentId) {
    std::set<std::string> past, needed;
    for (const auto& event : events) {
      const bool isPast = event->Id != currentId && TimeService::Instance().IsSurelyPast(event->FinishTime);
      (isPast ? past : needed).insert(event->DlcKey);
    }
    for (const std::string& group : needed) past.erase(group);
    DeleteGroups(family, past);
  }

 private:
  static void DeleteGroups(std::string_view family, const std::set<std::string>& groups);
};
}  // namespace game
