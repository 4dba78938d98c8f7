#include "social/profile/ProfileService.h"

#include <Profile/setProfileInfoMessage.pb.h>
#include <gmock/gmock.h>
#include <syncFullResponseMessage.pb.h>

#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "player/InventoryService.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileItemData.h"
#include "social/profile/ProfileRandomUtil.h"
#include "tests/backend/BackendWorld.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

class ProfileServiceTest : public testing::Test {
 protected:
  void Begin(int64_t userId, ProfileViewModel look = {3, 1, 0}) {
    World.emplace(userId);
    ProfileDao::Instance().ProfileAvatarId.Set(look.AvatarId);
    ProfileDao::Instance().ProfileFrameId.Set(look.FrameId);
    Profile().Initialize();
    _changes = Profile().OnModelChange.Subscribe(
        {&Profile(), [this](const ProfileViewModel& changed) { _seen.push_back(changed.ToString()); }});
  }
  static ProfileService& Profile() { return ProfileService::Instance(); }
  std::vector<std::string> WhatViewsSaw() { return std::exchange(_seen, {}); }
  // How many messages of this type the server has got since the last call.
  int HeardOf(pb::MessageTypes type) {
    int count = 0;
    for (const auto& request : std::exchange(World->Server().Heard, {}))
      count += int(std::ranges::count(request, type));
    return count;
  }

  std::optional<BackendWorld> World;

 private:
  std::vector<std::string> _seen;
  Subscription _changes;
};

TEST_F(ProfileServiceTest, ANewcomerGetsAPictureAndTheServerHearsOfIt) {
  Begin(0, {});
  const ProfileViewModel look = Profile().PlayerProfileViewModel();
  EXPECT_THAT(look.AvatarId, testing::AllOf(testing::Ge(1), testing::Le(15)));
  EXPECT_EQ(look.FrameId, 1);
  EXPECT_EQ(ProfileDao::Instance().ProfileAvatarId(), look.AvatarId);
  EXPECT_TRUE(ProfileDao::Instance().ProfileDataSyncNeeded());
}

TEST_F(ProfileServiceTest, TheServerHearsOfAChangeUntilItHasIt) {
  Begin(57);
  Profile().SetAvatar(4, true);
  EXPECT_TRUE(ProfileDao::Instance().ProfileDataSyncNeeded()) << "the game may end before the answer";
  Profile().SetAvatar(5, false);
  World->AnswerAll();
  EXPECT_TRUE(ProfileDao::Instance().ProfileDataSyncNeeded()) << "it has taken the one before";
  Profile().OnMainSceneInitialize();
  World->Frame();
  ASSERT_FALSE(World->Server().Waiting.empty());
  pb::SetProfileInfoMessage told;
  told.ParseFromString(World->Server().Waiting.front().Request.messages(0).data());
  EXPECT_EQ(told.avatarid(), 5);
  World->AnswerAll();
  EXPECT_FALSE(ProfileDao::Instance().ProfileDataSyncNeeded());
}

// The server's state comes because he has played on his tablet, and has chosen picture 4 there.
TEST_F(ProfileServiceTest, OnlyAPictureThatWasChosenOfflineOutlastsAFullSync) {
  const struct {
    bool IsNewPhone, IsChosen;
    int Avatar;
  } cases[] = {{false, true, 7}, {true, true, 4}, {false, false, 4}};
  for (const auto& [isNewPhone, isChosen, avatar] : cases) {
    Begin(57);
    UserPropertiesDao::Instance().SyncId.Set(isNewPhone ? 0 : 7);
    DeskDevice::Instance().SetNetwork(Reachability::None);
    if (isChosen) Profile().SetAvatar(7, false);
    Profile().SendSetProfileDataCommand(Profile().PlayerProfileViewModel());  // as when he closes his profile
    DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
    GameBackendService::Instance().RequestFullSync();
    pb::SyncFullResponseMessage state;
    state.mutable_inventory()->set_level(5);
    state.set_avatarid(4);
    state.set_frameid(1);
    auto response = FakeServer::ReplyTo(World->Server().Waiting.front().Request);
    response.mutable_messages(0)->set_data(state.SerializeAsString());
    World->Server().Answer(response);
    EXPECT_EQ(ProfileDao::Instance().ProfileAvatarId(), avatar);
    EXPECT_EQ(ProfileDao::Instance().ProfileDataSyncNeeded(), avatar == 7) << "the home screen tells it";
  }
}

TEST_F(ProfileServiceTest, OnlyABadgeCanBeTakenOff) {
  Begin(57);
  Profile().SetBadge(2, false, false);
  World->ExpectError("AvatarId cannot be 0.");
  Profile().SetAvatar(0, false);
  World->ExpectError("FrameId cannot be 0.");
  Profile().SetFrame(0, false, {}, false);
  Profile().SetBadge(0, false, false);
  EXPECT_THAT(WhatViewsSaw(), ElementsAre("3 - 1 - 2", "3 - 1 - 0"));
}

TEST_F(ProfileServiceTest, APlayerWithoutAPictureOnTheServerAlwaysGetsTheSameOne) {
  Begin(57);
  ProfileDao::Instance().ProfileAvatarId.Set(0);
  World->ExpectError("AvatarId is 0");
  Profile().OnFullSync();
  EXPECT_EQ(Profile().PlayerProfileViewModel().AvatarId, ProfileRandomUtil::GetRandomAvatarIdForSeed(57));
}

TEST_F(ProfileServiceTest, AFrameIsSeenWhenItHasLanded) {
  Begin(57);
  bool hasLanded = false;
  Profile().SetFrame(2, false, [&hasLanded] { return hasLanded; }, true);
  Profile().SetAvatar(9, false);
  World->Run(0.5);
  EXPECT_THAT(WhatViewsSaw(), IsEmpty());
  hasLanded = true;
  World->Run(0.1);
  EXPECT_THAT(WhatViewsSaw(), ElementsAre("9 - 2 - 0"));
}

TEST_F(ProfileServiceTest, AWonFrameIsMarkedUntilItsTabWasSeen) {
  Begin(57);
  const auto& frame = MilestoneFrames[1];
  InventoryService::Instance().SetCurrentLevel(frame.UnlockLevel);
  Profile().OnFrameClaimed();
  EXPECT_FALSE(Profile().ShouldShowPanelIndicator()) << "it is still on its way to him";
  Profile().OnFrameClaimedNotEquipped();
  Profile().ClearDelayedFrame();
  EXPECT_TRUE(Profile().ShouldShowPanelIndicator());
  EXPECT_TRUE(Profile().ShouldShowNewBadgeForFrameEntry(frame));
  EXPECT_EQ(Profile().GetLastNotEquippedProfileTabToOpen(), ProfileTabType::Frame);
  Profile().OnFrameTabShown(false);
  EXPECT_FALSE(Profile().ShouldShowPanelIndicator());
  EXPECT_FALSE(Profile().ShouldShowNewBadgeForFrameEntry(frame));
  EXPECT_EQ(Profile().GetLastNotEquippedProfileTabToOpen(), ProfileTabType::None);
}

TEST_F(ProfileServiceTest, AWonBadgeIsToldToTheServerOnceAndSurvivesAKill) {
  Begin(57);
  Profile().TryUnlockBadge(4);
  Profile().TryUnlockBadge(4);
  Profile().TryUnlockBadge(2);
  World->KillAndStart();
  Profile().Initialize();
  EXPECT_THAT(Profile().GetUnlockedBadges(), ElementsAre(4, 2));
  EXPECT_TRUE(Profile().IsBadgeNewlyUnlocked(4));
  BadgeDataService::Instance().OnNewDataReceived({7, 2});
  EXPECT_THAT(Profile().GetUnlockedBadges(), ElementsAre(7, 2, 4)) << "the server has not heard of badge 4 yet";
  HeardOf(pb::CLAIM_PROFILE_ITEM_MSG);
  Profile().SetAvatar(6, true);  // whatever is said next takes them along
  World->AnswerAll();
  EXPECT_EQ(HeardOf(pb::CLAIM_PROFILE_ITEM_MSG), 2);

  auto& badges = BadgeDataService::Instance();
  badges.SetBadgeShown(4);
  EXPECT_FALSE(badges.IsBadgeNew(4));
  EXPECT_TRUE(badges.AreThereAnyNewBadges());
  badges.MarkAllBadgesAsSeen();
  EXPECT_FALSE(badges.AreThereAnyNewBadges());
  badges.OnNewDataReceived({});
  EXPECT_EQ(ProfileDao::Instance().ClaimedBadges(), "");
}

TEST_F(ProfileServiceTest, ThatTheLessonWasSeenIsToldUntilTheServerKnows) {
  Begin(57);
  ProfileDao::Instance().ProfileTutorialDataSyncNeeded.Set(true);
  HeardOf(pb::SET_PROFILE_TUTORIAL_AS_SEEN_MSG);
  Profile().Initialize();
  World->AnswerAll();
  EXPECT_EQ(HeardOf(pb::SET_PROFILE_TUTORIAL_AS_SEEN_MSG), 1);
  EXPECT_FALSE(ProfileDao::Instance().ProfileTutorialDataSyncNeeded());
}
}  // namespace
}  // namespace game
