#include "ui/NetworkSearch.h"

#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
// A view that vanishes as soon as a server is found.
struct SearchingView : ServiceWorld {
  SearchingView() {
    View.SetActive(false);
    View.Add<NetworkSearch>().Initialize(LogTag::Social, [this] {
      ++Tries;
      if (IsThereServer) View.SetActive(false);
      return IsThereServer;
    });
  }
  // Shows the view, and returns how many seconds pass until it tries.
  double Wait() {
    View.SetActive(true);
    const double start = Clock::Instance().RealTime();
    RunUntil([this, before = Tries] { return Tries > before; }, 120);
    return Clock::Instance().RealTime() - start;
  }
  SceneObject& View = SceneObject::Create("View");
  bool IsThereServer = true;
  int Tries = 0;
};

TEST(NetworkSearch, AServerThatIsFoundAndFailsIsLeftAloneLongerAndLonger) {
  SearchingView view;
  for (const double wait : {5, 10, 20, 40, 80, 80}) {
    EXPECT_NEAR(view.Wait(), wait, wait / 4 + 0.1);
    view.Run(10);  // until the server has failed
  }
  view.Run(60);
  EXPECT_NEAR(view.Wait(), 5, 1.35) << "it has worked for a while";
}

TEST(NetworkSearch, WithoutAServerItEndsUntilThePlayerComesBack) {
  SearchingView view;
  view.IsThereServer = false;
  view.Wait();
  view.Run(300);
  EXPECT_EQ(view.Tries, 10);
  view.Engine().NotifyPause(true);
  view.Frame();
  view.Engine().NotifyPause(false);
  view.Frame();
  EXPECT_EQ(view.Tries, 11);
  view.Run(7);
  EXPECT_EQ(view.Tries, 12);
}
}  // namespace
}  // namespace game
