// Which content there is, and how the game learns of more.
#include <gmock/gmock.h>
#include <minizip/zip.h>

#include "engine/desk/DeskDevice.h"
#include "engine/files/Files.h"
#include "system/DeviceUtils.h"
#include "tests/assets/content/Downloads.h"
#include "tests/support/FreshFolder.h"

namespace game {
namespace {
namespace fs = std::filesystem;
auto& Assets() {
  return AssetManagementService::Instance();
}

// Puts a newer catalogue on the server, with one more asset and what `change` does to its text.
void ShowNewerCatalogue(ContentServer& server, bool isWhole = true,
                        const std::function<void(std::string&)>& change = [](std::string&) {}) {
  std::string text =
      ReadFile(std::string(CONTENT_MADE) + "/../online/server/android/catalogs/v1/catalog_main.json").value();
  const std::string assets = "\"Assets\":{";
  text.insert(text.find(assets) + assets.size(), R"("New":"itempack00",)");
  change(text);
  server.ShowPage("/android/catalogs/v1/catalog_main.hash", {.Body = MD5Utils::Md5Sum(text)});
  server.ShowPage("/android/catalogs/v1/catalog_main.json", {.Body = isWhole ? text : text.substr(0, 500)});
}

TEST(Catalogues, ANewerOneCountsFromTheNextStart) {
  ContentServer server;
  const FreshFolder data;
  const auto startAndCheck = [&] {
    DownloadWorld world(server, data);
    const bool isKnown = !Assets().GetDependencies("New").empty();
    AssetCatalogService::Instance().CheckCatalogUpdates();
    world.Run(0.5);
    EXPECT_EQ(!Assets().GetDependencies("New").empty(), isKnown) << "never while the game runs";
    return isKnown;
  };
  ShowNewerCatalogue(server, false);
  EXPECT_FALSE(startAndCheck());
  EXPECT_FALSE(startAndCheck()) << "it had come in part only";
  ShowNewerCatalogue(server);
  EXPECT_FALSE(startAndCheck());
  server.AskedPages();
  EXPECT_TRUE(startAndCheck());
  EXPECT_THAT(server.AskedPages(), testing::Not(testing::Contains(testing::EndsWith("main.json"))));

  WriteFile(data / "Catalogues/catalog_main.json", "{");  // the stored catalogue is damaged
  const DownloadWorld world(server, data, "content catalogue");
  EXPECT_TRUE(Assets().IsCatalogInitialized(DLCCatalogType::ItemPack)) << "the shipped one is there";
}

TEST(Catalogues, WithoutANetworkOnlyWhatIsShippedIsKnown) {
  ContentServer server;
  DownloadWorld world(server);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  world.Run(1);
  EXPECT_TRUE(Assets().IsCatalogInitialized(DLCCatalogType::ItemPack));
  EXPECT_FALSE(Assets().IsCatalogInitialized(DLCCatalogType::Feature));
  EXPECT_EQ(Assets().GetDownloadErrorReason("ItemPack00"), 1);
  EXPECT_EQ(Assets().GetDownloadErrorReason("ProfileAssetBundleInfo"), 0);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  AssetCatalogService::Instance().CheckCatalogUpdates();
  world.Run(0.5);
  EXPECT_TRUE(Assets().AreAllCatalogsInitialized());
}

TEST(Catalogues, BundlesThatNoneNamesAreDeleted) {
  ContentServer server;
  DownloadWorld world(server);
  const fs::path cache = AssetManagementUtils::CacheFolderPath();
  for (const char* bundle : {"oldhunt", "itempack00"}) WriteFile(cache / bundle / "1f" / "__data", "x");
  world.Run(1);
  EXPECT_FALSE(fs::exists(cache / "oldhunt"));
  EXPECT_TRUE(fs::exists(cache / "itempack00" / "1f"));
  const auto& answers = world.Download("ItemPack00");
  world.RunUntil([&] { return !answers.empty(); });
  EXPECT_THAT(answers, testing::ElementsAre(true));
  AssetCatalogService::Instance().Initialize();  // as the next start does
  world.Run(1);
  EXPECT_FALSE(fs::exists(cache / "itempack00" / "1f")) << "a newer version has taken its place";
}

TEST(Catalogues, APackStaysInUseUntilItsNewVersionIsHere) {
  ContentServer server;
  const FreshFolder data;
  const std::string pack = "what is new in it", hash = MD5Utils::Md5Sum(pack);
  const std::string old = ContentServer::PathOf("itempack00"), file = fs::path(old).filename();
  const std::string oldHash = file.substr(file.find('_') + 1, hash.size());
  const auto size = fs::file_size(std::string(CONTENT_MADE) + "/../online/server" + old);
  ShowNewerCatalogue(server, true, [&](std::string& text) {
    for (size_t at = 0; (at = text.find(oldHash)) != text.npos;) text.replace(at, hash.size(), hash);
    const std::string number = std::to_string(size);
    text.replace(text.find(number), number.size(), std::to_string(pack.size()));
  });
  {
    DownloadWorld world(server, data);
    world.Run(1);  // the game knows the newer catalogue before the pack comes
    const auto& answers = world.Download("ItemPack00");
    world.RunUntil([&] { return !answers.empty(); });
  }
  const auto versionAtStart = [&](std::string expectedError) {
    DownloadWorld world(server, data, std::move(expectedError));
    EXPECT_TRUE(world.Group("ItemPack00").IsAssetBundleDownloaded());
    AssetCatalogService::Instance().CheckCatalogUpdates();
    world.Run(2);
    EXPECT_TRUE(world.Group("ItemPack00").IsAssetBundleDownloaded());
    return Assets().GetDependencies("New").empty() ? oldHash : hash;
  };
  EXPECT_EQ(versionAtStart("Can't get checksum"), oldHash);
  EXPECT_EQ(versionAtStart("Can't get checksum"), oldHash) << "the new one cannot be had";
  server.ShowPage(fs::path(old).parent_path() / ("itempack00_" + hash + ".bundle"), {.Body = pack});
  EXPECT_EQ(versionAtStart(""), oldHash);
  EXPECT_EQ(versionAtStart(""), hash);
}

// Whoever controls a catalogue or a bundle must not write anywhere else.
TEST(Catalogues, NamesNeverLeaveTheirFolder) {
  World world;
  const auto parse = [](const std::string& name, const std::string& hash) {
    return ContentCatalogue::Parse(R"({"Assets": {}, "Bundles": [{"PrimaryKey": "x", "InternalId": "x", "BundleSize": 1,
                                       "Dependencies": [], "BundleName": ")" +
                                       name + R"(", "Hash": ")" + hash + "\"}]}",
                                   "https://example.org");
  };
  EXPECT_TRUE(parse("hunt", "1f"));
  world.IgnoreErrors();
  for (const char* name : {"", "..", ".", "../x", "a/b", "/etc", R"(a\\b)"}) {
    EXPECT_FALSE(parse(name, "1f")) << name;
    EXPECT_FALSE(parse("hunt", name)) << name;
  }
  for (const char* name : {"../evil", "/tmp/gearloom-evil", "a/../../evil"}) {
    const fs::path file = world.Folder() / "bundle";
    const zipFile zip = zipOpen(file.c_str(), APPEND_STATUS_CREATE);
    zipOpenNewFileInZip(zip, name, nullptr, nullptr, 0, nullptr, 0, nullptr, 0, 0);
    zipWriteInFileInZip(zip, "x", 1);
    zipCloseFileInZip(zip);
    zipClose(zip, nullptr);
    EXPECT_FALSE(AssetManagementUtils::Unpack(file, world.Folder() / "out" / "content")) << name;
    EXPECT_FALSE(fs::exists(world.Folder() / "out" / "evil"));
    EXPECT_FALSE(fs::exists("/tmp/gearloom-evil"));
  }
}
}  // namespace
}  // namespace game
