// What the log says of an error must lead to the place where it happened.
#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
using testing::ElementsAre;
using testing::MatchesRegex;

class Lamp : public Component {};
COMPONENT(Lamp);
class Ledger : public Service<Ledger, ServiceScopeType::UserDataScope> {};

class Clerk : public Component {
 public:
  void Started() override {
    if (StumblesAtStart) _lamp->Object();
  }
  void LookAtLamp() { _lamp->Object(); }
  void LoseLamp() {
    SceneObject& object = SceneObject::Create("lamp");
    _lamp = &object.Add<Lamp>();
    object.DestroyNow();
  }
  Routine Search() {
    co_await NextFrame();
    co_await LookCloser();
  }
  Routine LookCloser() {
    co_await NextFrame();
    _lamp->Object();
  }
  bool StumblesAtStart = false;

 private:
  Ref<Lamp> _lamp;
};
COMPONENT(Clerk);

void LookForLostLamp(Clerk& clerk) {
  clerk.LoseLamp();
  Callback<>{&clerk, [&] { clerk.LookAtLamp(); }}();
}

TEST(ErrorTextTest, NamesClassAndPlace) {
  const struct {
    void (*Fail)(Clerk& clerk);
    const char* Text;
  } cases[] = {
      {[](Clerk& clerk) { Callback<>{&clerk, [&] { clerk.LookAtLamp(); }}(); },
       "callback of Clerk at tests/foundation/ErrorTextTest.cpp:[0-9]+: a reference to Lamp is empty: .*"},
      {LookForLostLamp,
       "callback of Clerk at tests/foundation/ErrorTextTest.cpp:[0-9]+: the Lamp that was referred to is gone"},
      {[](Clerk&) { Callback<>([] { Assert(1 > 2, "one is small"); })(); },
       "callback at tests/.*: one is small \\(tests/foundation/ErrorTextTest.cpp:[0-9]+\\)"},
      {[](Clerk&) { Callback<>([] { Ledger::Instance(); })(); },
       "callback at .*: Ledger was asked for while its UserDataScope is closed \\(tests/foundation/.*:[0-9]+\\)"},
      {[](Clerk& clerk) { Tween::To(&clerk, [] { return 0; }, [&](int) { clerk.LookAtLamp(); }, 1, 1); },
       "tween of Clerk at tests/foundation/ErrorTextTest.cpp:[0-9]+: a reference to Lamp is empty: .*"},
      {[](Clerk& clerk) { clerk.StumblesAtStart = true; },
       "Clerk.Started in tests/foundation/ErrorTextTest.cpp:[0-9]+: a reference to Lamp is empty: .*"},
      // Line 34 is where the innermost routine waited last.
      {[](Clerk& clerk) { clerk.Start(clerk.Search()); },
       "routine of Clerk at tests/foundation/ErrorTextTest.cpp:34: a reference to Lamp is empty: .*"},
  };
  for (const auto& [fail, text] : cases) {
    GameWorld world({ServiceScopeType::ApplicationScope});
    world.IgnoreErrors();
    std::vector<std::string> errors;
    const auto listening = Log::Listen([&](LogKind kind, std::string_view line) {
      if (kind == LogKind::Error) errors.emplace_back(line);
    });
    fail(SceneObject::Create("clerk").Add<Clerk>());
    world.Run(0.1);
    EXPECT_THAT(errors, ElementsAre(MatchesRegex(text)));
  }
}
}  // namespace
}  // namespace game
