#pragma once
#include <CoinFrenzy/getCoinFrenzyInfoMessage.pb.h>
#include <CoinFrenzy/getCoinFrenzyInfoResponseMessage.pb.h>
#include <CoinFrenzy/joinCoinFrenzyMessage.pb.h>
#include <CoinFrenzy/joinCoinFrenzyResponseMessage.pb.h>
#include <CoinFrenzy/setCoinFrenzyInfoMessage.pb.h>
#include <CoinFrenzy/setCoinFrenzyInfoResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// The commands of the coin frenzy. Their answers go to CoinFrenzyService.

// Makes the player take part in an offer.
class JoinCoinFrenzyCommand final
    : public CommandOf<pb::JOIN_COIN_FRENZY_MSG, pb::JoinCoinFrenzyMessage, pb::JoinCoinFrenzyResponseMessage> {
 public:
  explicit JoinCoinFrenzyCommand(int64_t offerId) { _request.set_offerid(offerId); }

 private:
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // joined with the next home screen
};

// Asks how far the player has come, on any device.
class GetCoinFrenzyInfoCommand final : public CommandOf<pb::GET_COIN_FRENZY_INFO_MSG, pb::GetCoinFrenzyInfoMessage,
                                                        pb::GetCoinFrenzyInfoResponseMessage> {
 public:
  // `onEnd` is called in any case.
  explicit GetCoinFrenzyInfoCommand(int64_t offerId, Callback<> onEnd = {}) : _onEnd(std::move(onEnd)) {
    _request.set_offerid(offerId);
  }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override { _onEnd(); }
  const Callback<> _onEnd;
};

// Tells the server how far the player has come.
class SetCoinFrenzyInfoCommand final
    : public StoredCommandOf<PriorityCommandType::SetCoinFrenzyInfoCommand, pb::SET_COIN_FRENZY_INFO_MSG,
                             pb::SetCoinFrenzyInfoMessage, pb::SetCoinFrenzyInfoResponseMessage> {
 public:
  SetCoinFrenzyInfoCommand() = default;
  explicit SetCoinFrenzyInfoCommand(const Request& state) { _request = state; }
  int64_t PayingEvent() const override { return _request.offerid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // it stays stored, and goes out again
};
}  // namespace game
