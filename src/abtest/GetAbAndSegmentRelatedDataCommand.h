#pragma once
#include <AbAndSegment/getAbAndSegmentRelatedDataMessage.pb.h>
#include <AbAndSegment/getAbAndSegmentRelatedDataResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Asks for everything that the server decides for this player: tests, segments, live events, and how some features are
// set up. The answer names only what is newer than what the device has.
class GetAbAndSegmentRelatedDataCommand final
    : public CommandOf<pb::GET_AB_AND_SEGMENT_RELATED_DATA_MSG, pb::GetAbAndSegmentRelatedDataMessage,
                       pb::GetAbAndSegmentRelatedDataResponseMessage> {
 public:
  // With `force` the server looks for new tests and segments; otherwise it may leave them out.
  GetAbAndSegmentRelatedDataCommand(const std::string& platform, bool force, Callback<> onSuccess,
                                    Callback<> onFailure);

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFailure(); }

  const Callback<> _onSuccess, _onFailure;
};
}  // namespace game
