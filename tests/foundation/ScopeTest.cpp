/*
 * Checks the life of scopes: the services, tasks and objects they hold, their ids, and the order
 * in which all of it ends. Services, listeners and a log hook write a line with Say when something
 * happens to them, and Told hands over the collected lines and empties the list. Expected lists
 * are thus the order of events since the last Told. Some services throw on purpose, to show that
 * one failure does not stop the rest.
 */
#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/scopes/Service.h"
#include "tests/support/GameWorld.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using enum ServiceScopeType;
using testing::ElementsAre;

// Destroy tells its line before it throws, so the story shows that it was reached and the error
// log shows that it failed.
class Purse : public Service<Purse, ApplicationScope> {
 public:
  void Reset() override { Say("purse reset"); }
  void Destroy() override {
    Say("purse closed");
    throw std::runtime_error("the clasp is stuck");
  }
  int Coins = 5;
};

// This service lives on a scene object and cannot be had before an object carries it. Destroy
// comes while the object still exists, Destroyed when the object itself goes. The failing Reset
// must not keep other services from theirs.
class Ticker : public ComponentService<Ticker, ApplicationScope> {
 public:
  void Registered() override { Say("ticker registered"); }
  void Reset() override { throw std::runtime_error("the spring is broken"); }
  void Destroy() override { Say("ticker closed"); }
  void Destroyed() override { Say("ticker's object gone"); }
};
COMPONENT(Ticker);

// A service for any scope, which tells when it ends.
class Witness : public Service<Witness, None> {
 public:
  explicit Witness(std::string name) : _name(std::move(name)) {}
  void Destroy() override { Say(_name + " service"); }

 private:
  const std::string _name;
};

// It never ends by itself, so its task can end by being killed and in no other way.
Routine Sleep() {
  co_await Until([] { return false; });
}

class Scopes : public testing::Test {
 protected:
  void SetUp() override { story.clear(); }
  // The object hangs under the scope's own object, so that it goes when the scope does.
  void CarryTicker() { SceneObject::Create("ticker", &Scope(ApplicationScope).ScopeObject()).Add<Ticker>(); }
  ServiceScope& Scope(ServiceScopeType type) { return *scopes.GetServiceScope(type); }

  GameWorld world{{GeneralApplicationScope, ApplicationScope}};
  ScopeManager& scopes = world.Scopes;
};

TEST_F(Scopes, HoldOneServiceOfAKindWhileTheyAreOpen) {
  EXPECT_EQ(Purse::Find(), nullptr) << "finding never makes one";
  Purse::Instance().Coins = 7;
  EXPECT_EQ(Purse::Find()->Coins, 7);
  // A second service of the same kind is refused while the first is registered.
  EXPECT_THROW(Scope(ApplicationScope).RegisterService(std::make_unique<Purse>()), std::logic_error);

  EXPECT_THROW(Ticker::Instance(), std::logic_error) << "no object carries it yet";
  CarryTicker();
  EXPECT_EQ(&Ticker::Instance(), Ticker::Find());
  // The service must leave the scope together with its object and at once, or the next CarryTicker
  // would meet the old one.
  Ticker::Instance().Object().DestroyNow();
  EXPECT_EQ(Ticker::Find(), nullptr);
  CarryTicker();
  EXPECT_NE(Ticker::Find(), nullptr) << "a new object takes the place of the old one";

  // The reference becomes empty with the service, which proves that it is freed although its
  // Destroy throws.
  const Ref<Purse> purse = &Purse::Instance();
  world.ExpectError("Exception occured on Purse destroy! Exception: the clasp is stuck");
  scopes.DestroyScope(ApplicationScope);
  EXPECT_FALSE(purse);
  EXPECT_EQ(Purse::Find(), nullptr);
  // With the scope closed, asking for the service throws and does not open the scope again.
  EXPECT_THROW(Purse::Instance(), std::logic_error);
}

TEST_F(Scopes, AreKnownByIdsThatNeverReturn) {
  // No scope at all and a scope that is not open have different ids.
  EXPECT_EQ(scopes.GetScopeId(None), ScopeManager::ScopeIdNone);
  EXPECT_EQ(scopes.GetScopeId(MainSceneScope), ScopeManager::ScopeIdNotExist);
  const int before = scopes.GetScopeId(ApplicationScope);
  scopes.DestroyScope(ApplicationScope);
  scopes.CreateScope(ApplicationScope);
  // A reopened scope gets a higher id, so an id remembered from the old one cannot match it.
  EXPECT_GT(scopes.GetScopeId(ApplicationScope), before);
  // Asking for None opens nothing, as the list below shows.
  scopes.CreateScope(None);
  scopes.CreateScope(MainSceneScope);
  EXPECT_THAT(scopes.GetActiveScopeTypes(), ElementsAre(GeneralApplicationScope, ApplicationScope, MainSceneScope));
}

TEST_F(Scopes, CloseOnceWhoeverAsksMeanwhile) {
  int told = 0;
  // The listener asks for the same closing from inside it. That inner call must do nothing, or the
  // two would call each other without end.
  const Subscription notice = scopes.OnScopeDestroyed.Subscribe({&world.Root(), [&](ServiceScopeType type) {
    ++told;
    scopes.DestroyScope(type);
  }});
  const Ref<ServiceScope> first = &Scope(ApplicationScope);
  scopes.CreateScope(ApplicationScope);  // in place of the one that is still open
  world.Frame();
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(first);
  EXPECT_TRUE(scopes.IsScopeActive(ApplicationScope));
}

// What a restart closes, and in which order, whatever fails on the way; then what is left for the end of the process.
TEST_F(Scopes, CloseInTheirOrder) {
  for (const auto type : {GeneralDataScope, UserDataScope, GameplayScope, LevelSessionScope}) scopes.CreateScope(type);
  // Ticker is registered before Purse, and the expected story closes them in the same order.
  CarryTicker();
  Purse::Instance();
  scopes.CreateTask(ApplicationScope, Sleep(), {.OnKill = [] { Say("first task killed"); }});
  scopes.CreateTask(ApplicationScope, Sleep(), {.OnKill = [] { Say("second task killed"); }});
  const Subscription action = Scope(ApplicationScope).OnDestroy.Subscribe([] { Say("application action"); });
  for (const auto type : {GeneralApplicationScope, GeneralDataScope, UserDataScope, GameplayScope, LevelSessionScope})
    Scope(type).RegisterService(std::make_unique<Witness>(EnumText(type)));
  const Subscription notice = scopes.OnScopeDestroyed.Subscribe([](ServiceScopeType type) { Say(EnumText(type)); });
  // The log line at the end of a closing becomes a "--", so the story shows what happened before a
  // scope was fully gone.
  const auto lines = Log::Listen([](LogKind, std::string_view line) {
    if (line.ends_with("destroyed! ---")) Say("--");
  });
  // Drops what was told during the preparations, such as "ticker registered".
  Told();

  world.ExpectError("the spring is broken");
  world.ExpectError("the clasp is stuck");
  scopes.ResetAllScopes();
  // Services are reset first; then the scopes close one by one from the level session back to the
  // application. Within the application scope the order is the notice, the OnDestroy action, the
  // tasks, the services and last the objects. The general application scope stays open.
  EXPECT_THAT(Told(), ElementsAre("purse reset",                                                  //
                                  "LevelSessionScope", "LevelSessionScope service", "--",         //
                                  "GameplayScope", "GameplayScope service", "--",                 //
                                  "UserDataScope", "UserDataScope service", "--",                 //
                                  "GeneralDataScope", "GeneralDataScope service", "--",           //
                                  "ApplicationScope", "application action", "first task killed",  //
                                  "second task killed", "ticker closed", "purse closed",          //
                                  "ticker's object gone", "--"));
  // The mark is lifted after a restart, while after OnQuit it stays set.
  EXPECT_FALSE(scopes.AreScopesClosing());
  EXPECT_TRUE(scopes.IsScopeActive(GeneralApplicationScope));

  // The new scope starts empty: the action, tasks and services of the closed one do not come back,
  // so the story has no more than its name.
  scopes.CreateScope(ApplicationScope);
  scopes.OnQuit();
  EXPECT_THAT(Told(), ElementsAre("--", "--", "ApplicationScope", "--",  //
                                  "GeneralApplicationScope", "GeneralApplicationScope service", "--"));
  EXPECT_TRUE(scopes.AreScopesClosing());
}

TEST_F(Scopes, LeaveTheirObjectsForTheRestOfTheFrameWhenAloneTheyClose) {
  CarryTicker();
  const Ref<Ticker> ticker = Ticker::Find();
  scopes.DestroyScope(ApplicationScope);
  // When one scope closes alone, its objects last until the next frame. In the full reset above,
  // the ticker's object was gone before the scope's "--".
  EXPECT_TRUE(ticker);
  world.Frame();
  EXPECT_FALSE(ticker);
}
}  // namespace
}  // namespace game
