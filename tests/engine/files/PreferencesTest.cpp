#include "engine/files/Preferences.h"

#include <gtest/gtest.h>

#include "engine/desk/DeskKeyStore.h"
#include "engine/files/Files.h"
#include "engine/files/Workers.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
TEST(Preferences, OutliveTheProcess) {
  World first;
  auto& preferences = Preferences::Instance();
  preferences.SetText("name", "Ada \"the\" Ünal");
  preferences.SetInt("big", int64_t(1) << 40);
  preferences.SetFloat("volume", 0.25f);
  preferences.SetInt("zero", 0);
  first.Frame();
  first.Frame();  // by now the background has written it, as if the process were killed here
  World second({}, {.Data = first.Folder() / "data", .Content = {}});
  const auto& again = Preferences::Instance();
  EXPECT_EQ(again.Text("name"), "Ada \"the\" Ünal");
  EXPECT_EQ(again.Int("big"), int64_t(1) << 40);
  EXPECT_EQ(again.Float("volume"), 0.25f);
  EXPECT_TRUE(again.Has("zero"));
  EXPECT_EQ(again.Int("name", 7), 7) << "another type is not the key's value";
}

TEST(Preferences, ADamagedFileIsSetAside) {
  World world;
  const auto folder = world.Folder() / "other";
  WriteFile(folder / "preferences.json", "{\"name\": \"A");
  world.ExpectError("is damaged and was set aside");
  EXPECT_EQ(Preferences(folder / "preferences.json").Text("name", "none"), "none");
  EXPECT_EQ(ReadFile(folder / "preferences.json.broken"), "{\"name\": \"A");
  std::filesystem::create_directory(folder / "unreadable.json");
  EXPECT_EQ(ReadFile(folder / "unreadable.json"), std::nullopt);
  world.ExpectError("is damaged and was set aside");
  Preferences(folder / "unreadable.json").SetInt("lives", 3);
  EXPECT_TRUE(std::filesystem::exists(folder / "unreadable.json.broken")) << "nothing is written over it";
}

TEST(Preferences, AreWrittenLaterWhereTheDiskRefuses) {
  World world;
  const auto folder = world.Folder() / "disk";
  WriteFile(folder, "no folder yet");
  Preferences preferences(folder / "preferences.json");
  preferences.SetInt("lives", 3);
  const auto step = [&](double time) {
    preferences.Step(time);
    Workers::Instance().WaitUntilIdle();
  };
  world.ExpectError("cannot write");
  step(1);
  std::filesystem::remove(folder);
  step(3);
  EXPECT_FALSE(std::filesystem::exists(folder)) << "not again and again";
  step(64);
  EXPECT_EQ(Preferences(folder / "preferences.json").Int("lives"), 3);
}

TEST(KeyStore, OpensOnlyWhatItSealed) {
  World world;
  KeyStore& store = KeyStore::Instance();
  for (const std::string secret : {"", "t", "to", "tok", "token 12345"}) {
    std::string sealed = store.Seal(secret);
    EXPECT_EQ(sealed.find("token"), sealed.npos);
    EXPECT_EQ(store.Open(sealed), secret);
    sealed[sealed.size() / 2] = sealed[sealed.size() / 2] == 'A' ? 'B' : 'A';
    EXPECT_EQ(store.Open(sealed), std::nullopt);
  }
  EXPECT_EQ(store.Open("not sealed at all"), std::nullopt);
}

TEST(KeyStore, KeepsItsKeyOnceTheDiskHasRoom) {
  World world;
  const auto folder = world.Folder() / "disk";
  WriteFile(folder, "no folder yet");
  DeskKeyStore store(folder / "key");
  world.ExpectError("cannot write");
  const std::string sealed = store.Seal("token");
  std::filesystem::remove(folder);
  EXPECT_EQ(store.Open(sealed), "token");
  EXPECT_EQ(DeskKeyStore(folder / "key").Open(sealed), "token") << "at the next start, too";
}

TEST(KeyStore, RefusesAKeyOfAnotherSize) {
  struct PocketKeyStore final : KeyStore {
    std::string Key() override { return std::string(KeySize - 1, 'k'); }
  };
  const World world;
  PocketKeyStore store;
  EXPECT_THROW(store.Seal("token"), std::exception);
  EXPECT_THROW(store.Open(DeskKeyStore(world.Folder() / "key").Seal("token")), std::exception);
}
}  // namespace
