/*
 * Connects rescue levels to the server with two commands. One hands the configuration it receives
 * straight to RescueFeatureService, and the other knows nothing of its user and reports through
 * two callbacks.
 */
#pragma once
#include <RescueLevel/getRescueLevelConfigMessage.pb.h>
#include <RescueLevel/getRescueLevelConfigResponseMessage.pb.h>
#include <RescueLevel/getRescueLevelUpdatesMessage.pb.h>
#include <RescueLevel/getRescueLevelUpdatesResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "modes/rescue/feature/RescueFeatureService.h"

namespace game {
// Asks before which levels rescue levels come, and what they pay.
class GetRescueLevelConfigCommand final
    : public CommandOf<pb::GET_RESCUE_LEVEL_CONFIG_MSG, pb::GetRescueLevelConfigMessage,
                       pb::GetRescueLevelConfigResponseMessage> {
 public:
  explicit GetRescueLevelConfigCommand(int knownVersion) { _request.set_version(knownVersion); }

 private:
  void OnReply(const Answer& answer) override {
    RescueFeatureService::Instance().OnRescueFeatureDataReceived(answer.data(), answer.version());
  }
  // A failure changes nothing, so the configuration that is already there stays in use.
  void OnFailure(ReplyReason) override {}
};

// Asks which of these level files have changed.
class GetRescueLevelUpdatesCommand final
    : public CommandOf<pb::GET_RESCUE_LEVEL_UPDATES_MSG, pb::GetRescueLevelUpdatesMessage,
                       pb::GetRescueLevelUpdatesResponseMessage> {
 public:
  // `onEnd` is called in any case, after `onChanged`.
  GetRescueLevelUpdatesCommand(pb::GetRescueLevelUpdatesMessage request, Callback<const Answer&> onChanged,
                               Callback<> onEnd)
      : _onChanged(std::move(onChanged)), _onEnd(std::move(onEnd)) {
    // The request is a member of the base class, so it cannot be set in the initializer list.
    _request = std::move(request);
  }

 private:
  // The order matters to RescueLevelUpdateService: its downloads are started in the first
  // callback, before the second one allows another request.
  void OnReply(const Answer& answer) override {
    _onChanged(answer);
    _onEnd();
  }
  void OnFailure(ReplyReason) override { _onEnd(); }

  const Callback<const Answer&> _onChanged;
  const Callback<> _onEnd;
};
}  // namespace game
