#pragma once
#include <Collection/getCollectionInfoMessage.pb.h>
#include <Collection/getCollectionInfoResponseMessage.pb.h>
#include <Collection/joinCollectionInfoMessage.pb.h>
#include <Collection/joinCollectionInfoResponseMessage.pb.h>
#include <Collection/setCollectionInfoMessage.pb.h>
#include <Collection/setCollectionInfoResponseMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
// Lets the player take part in a season.
class JoinCollectionInfoCommand final : public CommandOf<pb::JOIN_COLLECTION_INFO_MSG, pb::JoinCollectionInfoMessage,
                                                         pb::JoinCollectionInfoResponseMessage> {
 public:
  explicit JoinCollectionInfoCommand(int64_t collectionId) { _request.set_collectionid(collectionId); }

 private:
  bool IsWhole(const Answer& answer) const override { return answer.has_infometa(); }
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // sent again with the next home screen
};

// Asks the server how far the player is, on any device.
class GetCollectionInfoCommand final : public CommandOf<pb::GET_COLLECTION_INFO_MSG, pb::GetCollectionInfoMessage,
                                                        pb::GetCollectionInfoResponseMessage> {
 public:
  explicit GetCollectionInfoCommand(int64_t collectionId) { _request.set_collectionid(collectionId); }

 private:
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}  // sent again with the next home screen
};

// Tells the server the whole state of the player's album.
class SetCollectionInfoCommand final
    : public StoredCommandOf<PriorityCommandType::SetCollectionInfoCommand, pb::SET_COLLECTION_INFO_MSG,
                             pb::SetCollectionInfoMessage, pb::SetCollectionInfoResponseMessage> {
 public:
  SetCollectionInfoCommand() = default;
  explicit SetCollectionInfoCommand(const Request& state) { _request = state; }
  const Request& State() const { return _request; }
  int64_t PayingEvent() const override { return _request.collectionid(); }

 private:
  std::span<const StoredField> Fields() const override;
  void FillLate(Request& request) const override;
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override {}
};
}  // namespace game
