#pragma once
#include <SupportGift/consumeSupportGiftMessage.pb.h>
#include <SupportGift/consumeSupportGiftResponseMessage.pb.h>
#include <SupportGift/getSupportGiftResponseMessage.pb.h>

#include "backend/CommandOf.h"

namespace game {
// Whether our helpers have a gift for the player.
class GetSupportGiftCommand final
    : public CommandOf<pb::GET_SUPPORT_GIFT_MSG, NoBody, pb::GetSupportGiftResponseMessage> {
 public:
  // Neither is called if the server does not answer.
  GetSupportGiftCommand(Callback<const pb::SupportGiftsMeta&> onGift, Callback<> onNothing);

 private:
  bool IsWhole(const Answer& answer) const override { return answer.status() != 0 || answer.has_supportgiftsmeta(); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}

  const Callback<const pb::SupportGiftsMeta&> _onGift;
  const Callback<> _onNothing;
};

// The player accepts the gift. The server grants it only once.
class ConsumeSupportGiftCommand final : public CommandOf<pb::CONSUME_SUPPORT_GIFT_MSG, pb::ConsumeSupportGiftMessage,
                                                         pb::ConsumeSupportGiftResponseMessage> {
 public:
  enum class Result { Granted, Refused, NoAnswer, NotAsked };
  ConsumeSupportGiftCommand(const pb::SupportGiftsMeta& gift, Callback<Result> onEnded);

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason reason) override;

  const Callback<Result> _onEnded;
};
}  // namespace game
