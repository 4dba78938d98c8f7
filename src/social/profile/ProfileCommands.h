#pragma once
#include <Profile/claimProfileItemMessage.pb.h>
#include <Profile/getProfileTutorialInfoResponseMessage.pb.h>
#include <Profile/setProfileInfoMessage.pb.h>

#include "backend/StoredCommandOf.h"

namespace game {
struct ProfileViewModel;

// Tells the server how the player looks. ProfileDao::ProfileDataSyncNeeded stays set until the server has answered.
class SetProfileInfoCommand final : public CommandOf<pb::SET_PROFILE_INFO_MSG, pb::SetProfileInfoMessage, NoBody> {
 public:
  explicit SetProfileInfoCommand(const ProfileViewModel& look);

 private:
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason) override {}  // ProfileDataSyncNeeded is still set, so a change is sent again
};

// Tells the server of an avatar or badge that the player has won.
class ClaimProfileItemCommand final
    : public StoredCommandOf<PriorityCommandType::ClaimProfileItemCommand, pb::CLAIM_PROFILE_ITEM_MSG,
                             pb::ClaimProfileItemMessage, NoBody> {
 public:
  ClaimProfileItemCommand() = default;
  ClaimProfileItemCommand(int itemId, pb::ProfileItemType type);
  // The items of that type of which the server has not heard yet.
  static std::vector<int> ItemsToClaim(pb::ProfileItemType type);

 private:
  std::span<const StoredField> Fields() const override;
  void OnReply(const Answer&) override {}
  void OnFailure(ReplyReason) override;
};

// Asks whether the player has been shown his profile on another device.
class GetProfileTutorialInfoCommand final
    : public CommandOf<pb::GET_PROFILE_TUTORIAL_INFO_MSG, NoBody, pb::GetProfileTutorialInfoResponseMessage> {
  void OnReply(const Answer& answer) override;
  void OnFailure(ReplyReason) override;
};

// Tells the server that the player has been shown his profile on this device.
class SetProfileTutorialAsSeenCommand final : public CommandOf<pb::SET_PROFILE_TUTORIAL_AS_SEEN_MSG, NoBody, NoBody> {
  void OnReply(const Answer&) override;
  void OnFailure(ReplyReason) override;
};
}  // namespace game
