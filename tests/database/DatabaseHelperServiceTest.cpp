/*
 * Follows the databases of one device through starts, sign-ins, full disks and damaged files, and
 * checks who is taken to play and what he still has. Start opens the general database first and
 * then the one of the user whose id is stored there. Quit drops the scopes but leaves the files,
 * so Quit and then Start is a restart. Helper and Player look up their instance at each call,
 * because another open user database means another set of values.
 */
#include "database/DatabaseHelperService.h"

#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/files/Files.h"
#include "foundation/scopes/ScopeManager.h"
#include "tests/support/FullDisk.h"
#include "tests/support/World.h"

using namespace game;
using enum ServiceScopeType;

namespace {
// A game that can be started again with the same files.
struct DatabaseHelperServiceTest : testing::Test {
  // Opens the databases as a start of the game does.
  void Start() {
    Scopes.emplace();
    Scopes->CreateScope(ApplicationScope);
    Helper().Initialize();
    Helper().OpenUserDatabase(GeneralDao::Instance().CurrentUserId());
  }
  void Quit() { Scopes.reset(); }
  DatabaseHelperService& Helper() { return DatabaseHelperService::Instance(); }
  UserPropertiesDao& Player() { return UserPropertiesDao::Instance(); }
  std::filesystem::path File(const char* name) { return DatabaseHelperService::GetDatabasePath(name); }

  // Members go in reverse order, so the scopes end while the folder of the world is still there.
  World Game;
  std::optional<ScopeManager> Scopes;
};

TEST_F(DatabaseHelperServiceTest, WhoSignsInKeepsWhatHeDidAsAGuest) {
  EXPECT_FALSE(DatabaseHelperService::IsGeneralDatabaseExist());
  Start();
  Player().WinStreak.Set(7);
  // Cut to 32 bits it would become 705032761, and the restart below would not find the same
  // player.
  constexpr int64_t id = 5'000'000'057;  // larger than 32 bits
  Helper().OpenUserDatabase(id);
  EXPECT_EQ(Player().WinStreak(), 7);
  // The guest's file has become the player's, so none is left for id 0.
  EXPECT_FALSE(Helper().IsUserDatabaseExist(0));

  Quit();
  Start();
  EXPECT_EQ(GeneralDao::Instance().CurrentUserId(), id);
  EXPECT_EQ(Player().WinStreak(), 7);

  Helper().OpenUserDatabase(0);
  EXPECT_EQ(Player().WinStreak(), 0) << "a new guest";
  Player().WinStreak.Set(1);
  // This id has a file already, so the guest's streak of 1 must not replace the 7.
  Helper().OpenUserDatabase(id);
  EXPECT_EQ(Player().WinStreak(), 7) << "an old player has his own file";
}

TEST_F(DatabaseHelperServiceTest, AFullDiskKeepsWhatTheGuestDid) {
  Start();
  Player().WinStreak.Set(7);
  {
    // The disk is full until the end of this block, so the sign-in cannot store the new id.
    const FullDisk full;
    Game.ExpectError("gd.lvl was not written");
    Helper().OpenUserDatabase(57);
  }
  EXPECT_EQ(Player().WinStreak(), 7);
}

TEST_F(DatabaseHelperServiceTest, WhereNoFolderCanBeMadeTheGameGoesOnInMemory) {
  std::filesystem::remove_all(Game.Folder() / "data");
  // A plain file now has the name of the folder, so no folder can be made there.
  WriteFile(Game.Folder() / "data", "no folder");
  for (const char* name : {"gd.lvl", "ud.lvl0"}) Game.ExpectError(std::string(name) + " cannot be written");
  Start();
  Player().WinStreak.Set(7);
  EXPECT_EQ(Player().WinStreak(), 7);
}

TEST_F(DatabaseHelperServiceTest, TheOpenDatabaseStaysOpen) {
  Start();
  // A new scope would have a new id. The same id shows that opening the current user again has not
  // thrown his scope away.
  const int before = Scopes->GetScopeId(UserDataScope);
  Helper().OpenUserDatabase(0);
  EXPECT_EQ(Scopes->GetScopeId(UserDataScope), before);
}

// The device keeps the id first, so that a process which ends just then finds the guest's file at its next start.
TEST_F(DatabaseHelperServiceTest, ASignInThatWasCutShortIsFinished) {
  Start();
  Player().WinStreak.Set(7);
  // These two lines leave the device as it is in the middle of a sign-in: the ids name player 57,
  // while the progress still lies in the guest's file.
  GeneralDao::Instance().GuestBecomes.Set(57);
  GeneralDao::Instance().CurrentUserId.Set(57);
  Quit();
  Start();
  EXPECT_EQ(Player().WinStreak(), 7);
}

TEST_F(DatabaseHelperServiceTest, WhoLosesHisFileDoesNotGetTheGuests) {
  Start();
  // Player 57 takes over the first guest's file, and the next line makes a new one for a second
  // guest. From then on both files exist, and no sign-in is unfinished when 57 loses his.
  Helper().OpenUserDatabase(57);
  Helper().OpenUserDatabase(0);
  Player().WinStreak.Set(1);
  Helper().OpenUserDatabase(57);
  Quit();
  std::filesystem::remove(File("ud.lvl57"));
  Start();
  EXPECT_EQ(Player().WinStreak(), 0);
  EXPECT_TRUE(Helper().IsUserDatabaseExist(0));
}

TEST_F(DatabaseHelperServiceTest, WhoIsAloneOnTheDeviceStaysHimselfWithoutItsFile) {
  Start();
  // In the first round ud.lvl57 is the one user file, so its name tells who played. In the second
  // round ud.lvl58 lies beside it, and the game starts as guest 0.
  for (const int64_t player : {57, 58}) {
    Helper().OpenUserDatabase(player);
    Quit();
    std::filesystem::remove(File("gd.lvl"));
    Start();
    EXPECT_EQ(GeneralDao::Instance().CurrentUserId(), player == 57 ? 57 : 0) << "nobody knows which of two it was";
  }
}

TEST_F(DatabaseHelperServiceTest, SignInsAreKeptForTheirPlayer) {
  Start();
  // The guest is playing here, so what belongs to 57 must wait for him and not show up as the
  // guest's own.
  Helper().UpdateUserPropertiesDaoForFacebook(57, "token of 57", "f57", "secret");
  Helper().UpdateUserPropertiesDaoForApple(0, "token of 0", "a0");
  EXPECT_EQ(Player().Token(), "token of 0");
  EXPECT_EQ(Player().AppleUserId(), "a0");
  Helper().OpenUserDatabase(57);
  EXPECT_EQ(Player().Token(), "token of 57");
  EXPECT_EQ(Player().FacebookToken(), "secret");
  EXPECT_EQ(Player().FacebookId(), "f57");
  Quit();
  EXPECT_EQ(ReadFile(File("ud.lvl57"))->find("token of 57"), std::string::npos) << "tokens are sealed";
}

// The inventory is gone, but not who plays.
TEST_F(DatabaseHelperServiceTest, WhatCanStillBeReadOfADamagedFileIsKept) {
  Start();
  Player().SetToken("my token");
  Player().SyncId.Set(5);
  InventoryDao::Instance().SetItemAmount(InventoryType::Coin, 777, false);
  Quit();
  std::string content = *ReadFile(File("ud.lvl0"));
  constexpr size_t page = 4096;
  // Starts at the second page, since the first holds the header and the schema of an SQLite file.
  // Of the others, the pages that mention user_token stay whole, so the token can be read again
  // while the inventory cannot.
  for (size_t from = page; from < content.size(); from += page)
    if (content.substr(from, page).find("user_token") == std::string::npos) content.replace(from, page, page, 'x');
  WriteFile(File("ud.lvl0"), content);
  Game.ExpectError("ud.lvl0 is damaged");
  Start();
  EXPECT_EQ(Player().Token(), "my token");
  EXPECT_EQ(Player().SyncId(), 0) << "the server sends everything anew";
  EXPECT_EQ(InventoryDao::Instance().GetInventoryAmount(InventoryType::Coin), 100);
}

TEST_F(DatabaseHelperServiceTest, DamagedFilesAreSetAside) {
  Start();
  Player().WinStreak.Set(7);
  Quit();
  for (const char* name : {"gd.lvl", "ud.lvl0"}) {
    // Not even the header is left, so nothing can be rescued and both databases begin empty.
    WriteFile(File(name), std::string(50000, 'x'));
    Game.ExpectError(std::string(name) + " is damaged");
  }
  Start();
  EXPECT_EQ(Player().WinStreak(), 0);
  Player().WinStreak.Set(1);
  EXPECT_TRUE(std::filesystem::exists(File("ud.lvl0.damaged")));
}
}  // namespace
