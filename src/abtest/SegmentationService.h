#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class SegmentationResult;
}

namespace game {
// The groups of players into which the server has put this one.
class SegmentationService final : public Service<SegmentationService, ServiceScopeType::ApplicationScope> {
 public:
  // `segments` are all groups of the player. He has left any others.
  void OnSegmentationListReceived(const google::protobuf::RepeatedPtrField<pb::SegmentationResult>& segments);

  std::vector<std::string> GetAllSegmentationNames() const;
  // The player's groups whose names are in the list, for customer support.
  std::vector<std::string> GetSegmentationsWithFilter(const std::vector<std::string>& names) const;
  bool DoesSegmentationExist(const std::string& name) const;

  // The names of the groups that the player has left; perhaps none.
  Event<const std::vector<std::string>&> OnSegmentationsTerminated;
  Event<> OnSegmentationsConsumed;
};
}  // namespace game
