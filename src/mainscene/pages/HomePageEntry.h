#pragma once
#include "foundation/containers/Listed.h"
#include "mainscene/pages/Pages.h"

namespace game {
struct IndicatorData;

// A page of the home screen and its button on the bar below. The page lists itself in its source file:
//   static const Listed<HomePageEntry> Entry{{.At = Pages::LeaderboardPageIndex,
//                                             .Template = "UI/MainScene/Page/LeaderboardPage",
//                                             .Icon = "Kit/NavLeaderboard",
//                                             .Term = "page_leaderboard"}};
struct HomePageEntry {
  int At;                // its index, from left to right; home is 0
  const char* Template;  // with a MenuPage
  const char* Icon;      // the picture on the button
  const char* Term;      // the text below it

  // The badge on the button, for what waits on the page. Code that changes it calls MainSceneBottomPanel::UpdateMarks.
  IndicatorData (*Mark)() = nullptr;
  // What the button and a swipe do instead of opening the page, if the page's lesson begins there.
  void (*Press)() = nullptr;
  // Whether the button works although pages are locked, because a lesson points at it.
  bool (*IsFree)() = nullptr;
};
}  // namespace game
