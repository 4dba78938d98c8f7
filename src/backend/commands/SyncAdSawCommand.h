#pragma once
#include "backend/CommandOf.h"
#include "foundation/logging/LogManager.h"

namespace game {
// Tells the server that the player has seen an ad between two levels.
class SyncAdSawCommand final : public CommandOf<pb::SYNC_AD_SEEN_MSG, NoBody, NoBody> {
 public:
  explicit SyncAdSawCommand(Callback<> onSuccess = {}, Callback<> onFail = {})
      : CommandOf({.UserIdBound = true}), _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

 private:
  void OnReply(const Answer&) override {
    LogManager::LogInfo(LogTag::Ads, "Ad saw successfully synced");
    _onSuccess();
  }
  void OnFailure(ReplyReason) override { _onFail(); }

  const Callback<> _onSuccess, _onFail;
};
}  // namespace game
