#pragma once
#include <map>

#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "mainscene/pages/PageTriggerSourceType.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class HomePage;
class MenuPage;

// The pages of the home screen, side by side, which list themselves as HomePageEntry. They stand still, and the camera
// goes from one to the next.
class Pages final : public Component {
 public:
  static constexpr int PackJourneyPageIndex = -2, LeaderboardPageIndex = -1, HomePageIndex = 0, SocialPageIndex = 1,
                       CollectionPageIndex = 2;
  static constexpr int NonePageIndex = -9999;  // for callers that wait for no page in particular

  void Created() override;
  void Initialize();
  void Destroyed() override;
  // Places and fits all pages to the screen as it is now.
  void Resize();

  game::HomePage& HomePage() const;

  // Raised with the page that becomes, or has become, the current one, and with the PageTriggerSourceType. If another
  // change interrupts one, the finish of the first comes after the start of the second.
  Event<int, int> OnPageChangeStart, OnPageChangeFinish;
  // The page that is shown, or that the camera is on its way to.
  int CurrentPageIndex() const { return _current; }
  // Also while a finger drags the pages.
  bool IsInTransition() const;
  // Whether the page is the current one and the camera has arrived there.
  bool IsPageActive(int pageIndex) const { return pageIndex == _current && !IsInTransition(); }
  // Waits until the page is the current one. The camera may still be on its way then.
  Routine WaitUntilPageIsSet(int pageIndex);
  Vec3 GetCurrentPagePosition() const;

  // Called by MainSceneUI, which changes the bar of buttons as well.
  void ChangePage(int pageIndex, bool animated, int triggerReason, Callback<> onComplete);
  // Calls `action` when the camera stands still, which may be at once.
  void CallWhenStill(Callback<> action);
  void StopPageTransition() { _snap.Kill(); }
  // This page if it exists, otherwise the next one in that direction, or the last one at that end.
  int ClosestTo(int pageIndex) const;
  void Drag(float distance);

 private:
  MenuPage& At(int pageIndex) const;
  void Finish(int pageIndex, int triggerReason);

  Ref<SpriteRenderer> _separator;  // stands between two pages; the others are copies

  std::map<int, Ref<MenuPage>> _pages;
  std::vector<Ref<SpriteRenderer>> _separators;
  int _current = HomePageIndex;
  Sequence _snap;
  std::vector<Callback<>> _whenStill;
  FIELDS(Component, _separator)
};
}  // namespace game
