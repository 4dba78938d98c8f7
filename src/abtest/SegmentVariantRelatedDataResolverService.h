#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
// A feature whose set-up depends on the player's segments and on the variants of his tests.
class ISegmentVariantRelatedDataSource {
 public:
  // Unregisters the source.
  virtual ~ISegmentVariantRelatedDataSource();
  // As SegmentVariantRelatedDataResolver reads it.
  virtual std::string FeatureData() const = 0;
  // `data` has no value if nothing fits the player or the document cannot be read: the built-in values hold then.
  virtual void OnDataResolved(const std::optional<std::string>& data) = 0;
};

// Tells these features what holds for this player, when they register and whenever his segments have changed.
class SegmentVariantRelatedDataResolverService final
    : public Service<SegmentVariantRelatedDataResolverService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Register(ISegmentVariantRelatedDataSource& source);
  void Unregister(ISegmentVariantRelatedDataSource& source) { std::erase(_sources, &source); }
  // Call when the source has a new document.
  void Refresh(ISegmentVariantRelatedDataSource& source) { Notify({&source}); }

 private:
  void Notify(std::vector<ISegmentVariantRelatedDataSource*> sources);

  std::vector<ISegmentVariantRelatedDataSource*> _sources;
  Subscription _segmentsChanged;
};
}  // namespace game
