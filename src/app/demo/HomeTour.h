#pragma once
#include <functional>
#include <vector>

#include "app/demo/Demo.h"

namespace game {
struct RewardData;
}

// Visits the home screen, and every page and dialog that it leads to, as a player would.
class HomeTour : public Demo {
 public:
  HomeTour(engine::Engine& engine, const Options& options) : Demo(engine, options) {}
  void Visit();

 private:
  void ShowPages();
  void OpenInbox();
  void WinLevel();
  void ShowRewards(const char* name, const char* dialog, const std::vector<game::RewardData>& rewards);
  void OpenGifts();
  void LookAtCrown();
  void OpenTiles();
  // Opens each of these dialogs for a picture of that name.
  void ShowEach(const std::vector<std::pair<const char*, std::function<void()>>>& dialogs);
  void ShowSettings();
  void ShowProfile();

  // ShopTour.cpp
  void GoShopping();
  void FinishPurchase(const char* name);
  void ShowCoinMachine();
  void ShowSeasonPass();

  // CardTour.cpp
  void ShowAlbum();
  void OpenCardPacks();

  // TeamTour.cpp
  void VisitTeams();
  void TalkToTeam();
  void ShowTeamEvents();

  // EventTour.cpp
  void ShowSuperBall();
  void ShowSpaceTrip();
  void ShowMerge();

  // MessageTour.cpp
  void ShowMessages();
  void LoseLevel();
};
