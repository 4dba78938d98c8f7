#pragma once
#include <Segmentation/getUserSegmentationInfoResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// What the server has calculated about the player.
class GetUserSegmentationInfoCommand final
    : public CommandOf<pb::GET_USER_SEGMENTATION_INFO_MSG, NoBody, pb::GetUserSegmentationInfoResponseMessage> {
 public:
  // Null if the server says nothing.
  using Success = Callback<const pb::UserSegmentationData*>;
  explicit GetUserSegmentationInfoCommand(Success onSuccess) : _onSuccess(std::move(onSuccess)) {}

 private:
  void OnReply(const Answer& answer) override {
    _onSuccess(answer.has_segmentationdata() ? &answer.segmentationdata() : nullptr);
  }
  void OnFailure(ReplyReason) override {}

  const Success _onSuccess;
};
}  // namespace game
