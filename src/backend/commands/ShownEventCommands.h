#pragma once
#include <getLastShownEventsResponseMessage.pb.h>
#include <setLastShownEventMessage.pb.h>
#include <setLastShownEventResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Asks for the newest live event of each type that the player has seen, on any device.
class GetLastShownEventsCommand final
    : public CommandOf<pb::GET_LAST_SHOWN_EVENTS_MSG, NoBody, pb::GetLastShownEventsResponseMessage> {
 public:
  using ShownEvents = google::protobuf::RepeatedPtrField<pb::LastShownEventMetaData>;
  using Success = Callback<const ShownEvents&>;

  GetLastShownEventsCommand(Success onSuccess, Callback<> onFail)
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFail(); }

  const Success _onSuccess;
  const Callback<> _onFail;
};

// Tells the server that the player has just seen this live event.
class SetLastShownEventCommand final : public CommandOf<pb::SET_LAST_SHOWN_EVENT_MSG, pb::SetLastShownEventMessage,
                                                        pb::SetLastShownEventResponseMessage> {
 public:
  // `onNeedSync` is called if another device has told the server of an event that this one has not heard of.
  SetLastShownEventCommand(int eventType, int64_t eventId, Callback<> onSuccess, Callback<> onNeedSync,
                           Callback<> onFail);

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<> _onSuccess, _onNeedSync, _onFail;
};
}  // namespace game
