// Content that is downloaded, with a real server and the bundles of this build.
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>

#include <fstream>

#include "engine/desk/DeskDevice.h"
#include "engine/files/Files.h"
#include "gameplay/items/MatchItemData.h"
#include "tests/assets/content/Downloads.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"

namespace game {
namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
namespace fs = std::filesystem;

std::shared_ptr<MatchItemData> Load(DownloadWorld& world, const std::string& group, const std::string& key) {
  const auto load = world.Group(group).GetLoadAssetTaskManager<MatchItemData>(key);
  load->Run(ServiceScopeType::ApplicationScope, {});
  world.RunUntil([&] { return !load->IsRunning(); });
  return load->Result().Result();
}

TEST(Downloads, AGroupComesFromTheServerOnceAndStays) {
  ContentServer server;
  DownloadWorld world(server);
  EXPECT_FALSE(world.Group("ItemPack00").IsAssetBundleDownloaded());
  EXPECT_FALSE(Resources::Instance().Load<MatchItemData>("ItemData/Whale"));
  const auto& answers = world.Download("ItemPack00");
  world.RunUntil([&] { return !answers.empty(); });
  EXPECT_THAT(answers, ElementsAre(true));
  ASSERT_TRUE(Load(world, "ItemPack00", "Whale"));
  EXPECT_TRUE(Load(world, "ItemPack00", "Whale")->RenderMesh);
  EXPECT_FALSE(Load(world, "ItemPack00", "Unicorn"));

  // While a group is released, its files cannot be loaded; it is ready again without a request to the server.
  world.Group("ItemPack00").Release();
  Resources::Instance().ReleaseUnused();
  EXPECT_FALSE(Resources::Instance().Load<MatchItemData>("ItemData/Whale"));
  server.AskedPages();
  world.Download("ItemPack00");
  world.Run(0.1);
  EXPECT_THAT(answers, ElementsAre(true, true));
  EXPECT_THAT(server.AskedPages(), ElementsAre());
}

TEST(Downloads, AnUnpackedCopyThatHasLostAFileIsMadeAnew) {
  ContentServer server;
  const FreshFolder data;
  const auto answers = [&](std::string expectedError) {
    DownloadWorld world(server, data, std::move(expectedError));
    world.Download("ItemPack00");
    world.Run(2);
    return world.Download("ItemPack00");
  };
  EXPECT_THAT(answers({}), ElementsAre(true, true));
  server.AskedPages();
  size_t lost = 0;
  for (const auto& file : fs::recursive_directory_iterator(data))
    if (file.path().filename() == "ItemPack00.json") lost += fs::remove(file.path());
  ASSERT_EQ(lost, 1u);
  EXPECT_THAT(answers("nothing at ItemPack00"), ElementsAre(false, true, true));
  EXPECT_THAT(server.AskedPages(), testing::Not(testing::Contains(HasSubstr("itempack00"))));
}

// A phone ends a game whenever it likes.
TEST(Downloads, AKilledGameGoesOnWhereItWas) {
  const std::string bundle = ContentServer::PathOf("itempack00");
  ContentServer server;
  server.SetBytesPerSecond(40'000);
  const FreshFolder data;
  const pid_t game = fork();
  if (game == 0) {
    DownloadWorld world(server, data);
    world.Download("ItemPack00");
    world.Run(60);
    _exit(1);
  }
  fs::path partial;
  for (int i = 0; i < 2000 && partial.empty(); ++i) {
    usleep(5000);
    std::error_code ignored;
    for (fs::recursive_directory_iterator file(data, ignored), end; file != end; file.increment(ignored))
      if (file->path().extension() == ".partial" && file->file_size(ignored) > 5000) partial = file->path();
  }
  ::kill(game, SIGKILL);
  waitpid(game, nullptr, 0);
  ASSERT_FALSE(partial.empty());
  const auto size = fs::file_size(partial);

  server.SetBytesPerSecond(0);
  server.AskedPages();
  DownloadWorld world(server, data);
  const auto& answers = world.Download("ItemPack00");
  world.RunUntil([&] { return !answers.empty(); });
  EXPECT_THAT(answers, ElementsAre(true));
  EXPECT_THAT(server.AskedPages(), testing::Contains(fmt::format("GET {} bytes={}-", bundle, size)));
  EXPECT_TRUE(Load(world, "ItemPack00", "Whale"));
}

TEST(Downloads, ADamagedFileIsThrownAwayAndFetchedAgain) {
  const std::string path = ContentServer::PathOf("itempack00");
  ContentServer server;
  const std::string sound = ReadFile(std::string(CONTENT_MADE) + "/../online/server" + path).value();
  std::string damaged = sound;
  damaged[damaged.size() / 2] ^= 1;
  server.ShowPage(path, {.Body = damaged});
  DownloadWorld world(server);
  world.ExpectError("Checksum verification failed");
  const auto& answers = world.Download("ItemPack00");
  world.Run(0.5);
  EXPECT_THAT(answers, ElementsAre(false));
  server.ShowPage(path, {.Body = sound});
  world.Run(1);
  EXPECT_THAT(answers, ElementsAre(false, true));

  // The same for a bundle that was stored, but has lost the end of its file since.
  const BundleLocation bundle = AssetManagementService::Instance().GetDependencies("ItemPack00").front();
  world.Group("ItemPack00").Release();
  fs::resize_file(AssetManagementUtils::GetCachePath(bundle), 100);
  world.ExpectError("Corrupt cached bundle");
  EXPECT_FALSE(world.Group("ItemPack00").IsAssetBundleDownloaded());
  world.Download("ItemPack00");
  world.Run(0.5);
  EXPECT_THAT(answers, ElementsAre(false, true, true));
}

TEST(Downloads, WithoutSpaceOrNetworkItWaitsForBetterTimes) {
  ContentServer server(false);
  DownloadWorld world(server);
  DeskDevice::Instance().SetFreeDiskSpace(int64_t(512) << 20);
  world.ExpectError("Not enough space to download. 512");
  const auto& answers = world.Download("ItemPack00");
  world.Run(0.5);
  EXPECT_THAT(answers, ElementsAre(false));
  world.Run(5);
  EXPECT_THAT(answers, ElementsAre(false)) << "no try is wasted while there is no space";
  DeskDevice::Instance().SetFreeDiskSpace(int64_t(513) << 20);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  world.Run(5);
  EXPECT_THAT(answers, ElementsAre(false)) << "nobody is asked without a network";
  world.ExpectError("Can't get checksum from header");
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  world.Run(1);
  EXPECT_THAT(answers, ElementsAre(false, false));
  server.Start();
  world.Run(3);
  EXPECT_THAT(answers, ElementsAre(false, false, true));
}

TEST(Downloads, AreNotDeletedWhereTheDiskHasNoRoomToUnpackThem) {
  ContentServer server;
  const FreshFolder data;
  {
    DownloadWorld world(server, data);
    world.Download("ItemPack00");
    world.Run(1);
  }
  DownloadWorld world(server, data);
  const BundleLocation bundle = AssetManagementService::Instance().GetDependencies("ItemPack00").front();
  fs::remove_all(AssetManagementUtils::GetUnpackedPath(bundle));
  server.AskedPages();
  world.IgnoreErrors();
  DeskDevice::Instance().SetFreeDiskSpace(1 << 20);
  const auto& answers = world.Download("ItemPack00");
  {
    const NoRoomForFiles full;
    world.Run(2);
  }
  EXPECT_THAT(answers, ElementsAre(false));
  EXPECT_FALSE(world.Group("ItemPack00").IsAssetBundleDownloaded()) << "no level may count on it";

  DeskDevice::Instance().SetFreeDiskSpace(int64_t(513) << 20);
  world.Run(2);
  EXPECT_THAT(answers, ElementsAre(false, true));
  EXPECT_THAT(server.AskedPages(), testing::Not(testing::Contains(HasSubstr("itempack00"))));
}

TEST(Downloads, PauseWhileAnotherSceneIsOpen) {
  ContentServer server;
  DownloadWorld world(server);
  world.Scopes.CreateScope(ServiceScopeType::GameplayScope);
  const auto& answers = world.Download("ItemPack00", {.Boundaries = {ServiceScopeType::MainSceneScope}});
  world.Run(1);
  EXPECT_THAT(answers, ElementsAre());
  world.Scopes.DestroyScope(ServiceScopeType::GameplayScope);
  world.Scopes.CreateScope(ServiceScopeType::MainSceneScope);
  world.Run(1);
  EXPECT_THAT(answers, ElementsAre(true));
}
}  // namespace
}  // namespace game
