#include "collection/cards/CardLooks.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "social/profile/ProfilePreviewEntry.h"

namespace game {
// Shows the player with the badge that waits at the end of the present stage.
class CollectionBadgeUserPreviewEntry final : public ProfilePreviewEntry {
 public:
  void Created() override {
    Initialize(CardLooks::BadgeId(std::max(CollectionService::Instance().CurrentPrestige(), 0)));
  }
};
COMPONENT(CollectionBadgeUserPreviewEntry);
}  // namespace game
