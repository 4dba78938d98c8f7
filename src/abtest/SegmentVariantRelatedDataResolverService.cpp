/*
 * Keeps a list of features and gives them the data that fits the player's current segments and
 * variants. Registering, a refresh and a change of segments all lead to Notify, which resolves
 * each document anew.
 */
#include "abtest/SegmentVariantRelatedDataResolverService.h"

#include <algorithm>

#include "abtest/AbTestService.h"
#include "abtest/SegmentVariantRelatedDataResolver.h"
#include "abtest/SegmentationService.h"
#include "foundation/logging/LogManager.h"

namespace game {
using Source = ISegmentVariantRelatedDataSource;

Source::~ISegmentVariantRelatedDataSource() {
  // Find may return null here, so a source can be destroyed when there is no service.
  if (auto* resolver = SegmentVariantRelatedDataResolverService::Find()) resolver->Unregister(*this);
}

void SegmentVariantRelatedDataResolverService::Initialize() {
  _segmentsChanged =
      SegmentationService::Instance().OnSegmentationsConsumed.Subscribe({this, [this] { Notify(_sources); }});
}
void SegmentVariantRelatedDataResolverService::Register(Source& source) {
  // Registering twice changes nothing, and does not tell the source its data again.
  if (std::ranges::find(_sources, &source) != _sources.end()) return;
  _sources.push_back(&source);
  Refresh(source);
}

// A source that unregisters meanwhile is skipped.
void SegmentVariantRelatedDataResolverService::Notify(std::vector<Source*> sources) {
  // Read once, so all sources in this round are judged by the same names.
  const auto segments = SegmentationService::Instance().GetAllSegmentationNames(),
             variants = AbTestService::Instance().GetAllVariantIds();
  // The loop runs over its own copy of the list, so a source may register or unregister others
  // from OnDataResolved.
  for (Source* source : sources) {
    if (std::ranges::find(_sources, source) == _sources.end()) continue;
    std::optional<std::string> data;
    try {
      data = SegmentVariantRelatedDataResolver::Resolve(source->FeatureData(), segments, variants);
    } catch (const std::exception& error) {
      // After an error `data` stays without a value. The source is still told, and the others get
      // their turn.
      LogManager::LogError(LogTag::Segmentation, "Could not resolve segment variant data: {}", error.what());
    }
    source->OnDataResolved(data);
  }
}
}  // namespace game
