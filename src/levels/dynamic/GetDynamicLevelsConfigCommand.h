#pragma once
#include <getDynamicLevelsMessage.pb.h>
#include <getDynamicLevelsResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Asks which downloaded levels the player should have, and begins to download them.
class GetDynamicLevelsConfigCommand final
    : public CommandOf<pb::GET_DYNAMIC_LEVELS_MSG, pb::GetDynamicLevelsMessage, pb::GetDynamicLevelsResponseMessage> {
 public:
  GetDynamicLevelsConfigCommand(int levelIndex, const std::string& levelName, int itemPackId, int introProgress,
                                std::string_view triggerReason);

  void OnBeforeSend() override;

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason reason) override;
  const double _created = Clock::Instance().RealTime();
};
}  // namespace game
