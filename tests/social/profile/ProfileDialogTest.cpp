#include "social/profile/ProfileDialog.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "database/dao/ProfileDao.h"
#include "engine/drawing/Screen.h"
#include "foundation/pools/PoolableObject.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "player/UserService.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileEntries.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/assets/content/Downloads.h"
#include "tests/support/HeadlessGame.h"
#include "ui/tutorials/TutorialBubble.h"

namespace game {
namespace {
const ProfileViewModel& Look() {
  return ProfileService::Instance().PlayerProfileViewModel();
}

TEST(ProfileDialogTest, ThePlayerDressesAsHeLikes) {
  HeadlessGame game({.Level = 120});
  ProfileService::Instance().SetAvatar(1, false);
  ProfileService::Instance().SetFrame(1, false, {}, false);
  game.ExpectError("ClaimProfileItemCommand failed");  // there is no server
  ProfileService::Instance().TryUnlockBadge(1);
  const auto& panel = MainSceneUI::Instance().TopPanel().Profile();
  game.Tap(panel.Object());
  ASSERT_TRUE(game.TopDialog<ProfileDialog>());
  const auto tapEntry = [&](const char* tab, int id) {
    game.TapInDialog(fmt::format("Content/{}/Tab", tab));
    for (const auto* entry : game.TopDialog<ProfileDialog>()->Object().GetAllInTree<ProfileEntry>(false))
      if (entry->Id() == id) {
        game.Tap(entry->Object());
        return &entry->Object();
      }
    throw std::runtime_error(fmt::format("{} lack {}", tab, id));
  };
  SceneObject& badge = *tapEntry("Badges", 1);
  game.TapInDialog("Content/Wear");
  EXPECT_EQ(Look().BadgeId, 1);
  EXPECT_FALSE(badge.Find("New")->IsActive()) << "he has seen it";

  tapEntry("Avatars", 2);
  EXPECT_EQ(Look().AvatarId, 2);
  EXPECT_TRUE(panel.ActiveProfileView().IsSameModel({2, 1, 1}));

  tapEntry("Frames", 2);
  EXPECT_EQ(Look().FrameId, 2);
  tapEntry("Frames", 3);
  EXPECT_EQ(Look().FrameId, 2) << "that one comes at level 300";
  game.TapInDialog("Content/Badges/Tab");
  game.TapInDialog("Content/Close");
  EXPECT_FALSE(game.TopDialog<ProfileDialog>());
}

// This phone has not heard of the new picture.
TEST(ProfileDialogTest, WhoOnlyLooksKeepsThePictureFromAnotherPhone) {
  GameServer server;
  HeadlessGame game({.Level = 120, .Files = server.Settings()});
  game.RunUntil([] { return !ProfileDao::Instance().ProfileDataSyncNeeded(); });
  game.Run(2);  // his first picture was told more than once
  server.Visit([](LiveWorld& world) { world.Player(GameServer::FirstPlayer).State.set_avatarid(99); });
  DialogService::Instance().OpenDialog<ProfileDialog>("Dialogs/Profile/ProfileDialog", false);
  game.TapInDialog("Content/Close");
  game.Run(1);
  EXPECT_EQ(server.Known().State.avatarid(), 99);
}

TEST(ProfileDialogTest, NobodyIsShownWithTheAvatarOfAnother) {
  HeadlessGame game({.Level = 20});
  auto& view = ProfileAssetProvider::Instance().GetProfileViewWithoutBadge({1, 1}, game.Root());
  const auto& avatar = view.Object().Find("Avatar")->Get<SpriteRenderer>();
  EXPECT_TRUE(avatar->Sprite());
  view.Show({9999, 1});  // which is not downloaded
  EXPECT_FALSE(avatar->Sprite());
}

TEST(ProfileDialogTest, WhoHadNoProfileBeforeIsShownItAfterALevel) {
  HeadlessGame game({.Level = 120, .Width = 900, .Height = 1000});
  auto& profile = ProfileDao::Instance();
  profile.NeedToShowProfileTutorial.Set(true);
  profile.ProfileWaitingForTutorial.Set(true);
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] {
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelWon(3, 1);
  }});
  game.RunUntilSceneIsOpen();
  const auto isTeaching = [] { return MainSceneTutorialService::Instance().IsTutorialActive(); };
  game.RunUntil(isTeaching);
  game.Run(2);
  Screen::Instance().SetSize(400, 1000);  // the phone is folded
  game.Run(0.1);
  const float bubble = game.Root().GetInTree<TutorialBubble>()->Position().x;
  EXPECT_LT(std::abs(bubble) + 6.85f / 2, CameraService::Instance().ScreenWidth() / 2) << "its text is cut off";
  game.Tap(Vec3(0, -6, 0));
  EXPECT_FALSE(profile.HasSeenProfileTutorial()) << "only the picture can be touched";
  game.Tap(MainSceneUI::Instance().TopPanel().Profile().Object());
  ASSERT_TRUE(game.TopDialog<ProfileDialog>());
  EXPECT_TRUE(profile.HasSeenProfileTutorial());
  game.TapInDialog("Content/Close");
  game.Run(1);
  EXPECT_FALSE(isTeaching());
}

TEST(ProfileDialogTest, TheServerHearsOfTheLessonAlsoWhenTheGameEndsBeforeItsAnswer) {
  GameServer server;
  HeadlessGame game({.Level = 120, .Files = server.Settings()});
  const auto& profile = ProfileDao::Instance();
  profile.NeedToShowProfileTutorial.Set(true);
  ProfileService::Instance().ProfilePanelClicked();
  EXPECT_TRUE(profile.ProfileTutorialDataSyncNeeded()) << "it would be told at the next start";
  game.Run(1);
  EXPECT_FALSE(profile.ProfileTutorialDataSyncNeeded());
}

TEST(ProfileDialogTest, BadgesAreSeenWhenTheyHaveBeenDownloaded) {
  ContentServer server;
  HeadlessGame game({.Level = 20, .Files = server.Files(), .HasDownloads = true});
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  AssetCatalogService::Instance().CheckCatalogUpdates();
  const auto& view = ProfileAssetProvider::Instance().GetProfileViewWithBadge({1, 1, 2}, game.Root());
  game.RunUntil([&] {
    const auto parts = view.Object().GetAllInTree<PoolableObject>();
    return std::ranges::any_of(parts,
                               [](const auto* part) { return part->Object().Name().starts_with("HarbourGoldSmall"); });
  });
}

TEST(ProfileDialogTest, EveryAvatarAndFrameIsThere) {
  HeadlessGame game({.Level = 20});
  const auto& settings = ProfileAssetManagementService::Instance().Settings();
  EXPECT_EQ(settings.AvatarSpriteDictionary.size(), 15);
  ASSERT_EQ(settings.FrameSpriteDictionary.size(), std::size(MilestoneFrames));
  for (size_t i = 0; i < std::size(MilestoneFrames); ++i) {
    EXPECT_EQ(settings.FrameSpriteDictionary[i].Id, MilestoneFrames[i].Id);
    EXPECT_EQ(settings.FrameSpriteDictionary[i].UnlockLevel, MilestoneFrames[i].UnlockLevel);
    ProfileAssetProvider::Instance().GetFrame(MilestoneFrames[i].Id).Recycle();
  }
  EXPECT_EQ(ProfileAssetProvider::Instance().GetFrame(99).Object().Name(), "Pine(Pooled)");
}
}  // namespace
}  // namespace game
