#pragma once
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "ui/InnerView.h"
#include "ui/scroll/LabeledSnappingScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"
#include "ui/scroll/VerticalScrollableNavigationButtonsController.h"

namespace game {
// A view of the leaderboard page: a list, or what is shown while there is none.
class LeaderboardInnerView : public InnerView {
 public:
  void Initialize() override {}
  void Resize(float) override {}
  virtual bool IsLocal() const { return false; }
  // The player's place, as it is sent to analytics.
  virtual std::string GetStanding() const { return {}; }
  virtual void HideScrollButtons() = 0;
};

// A ranked list, whatever its rows show. It stands above the position of its object. Two buttons lead to the player's
// own row, and then to the ends of the list.
class LeaderboardListView : public LeaderboardInnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;
  std::string GetStanding() const override;
  void HideScrollButtons() override;

 protected:
  void ShowInternal(bool show) override;
  // Subscribes to the lists that come from the server.
  virtual void RegisterLeaderboardDataUpdate() = 0;
  virtual void LoadProtoforms() = 0;

  LabeledSnappingScrollContent& Content() const { return *_scrollContent; }
  VerticalScrollableArea& Area() const { return *_verticalScrollableArea; }
  VerticalScrollableNavigationButtonsController& NavigationButtons() const { return *_navigationButtons; }
  // Does nothing while the list is hidden. It gets its rows when it is shown.
  void ScrollToStart() const;

  int UserRank = -1;             // of the player's row, from 1; -1 when he has none
  bool IsUserEntryPlus = false;  // he is further down than the server's list goes
  int LeaderboardSize = 0;

 private:
  Ref<BoxCollider> _scrollPane;
  Ref<VerticalScrollableArea> _verticalScrollableArea;
  Ref<LabeledSnappingScrollContent> _scrollContent;
  Ref<VerticalScrollableNavigationButtonsController> _navigationButtons;
  Subscription _instantScrolled;
  FIELDS(LeaderboardInnerView, _scrollPane, _verticalScrollableArea, _scrollContent, _navigationButtons)
};

// The same with a record of the server's list for each row.
template <class T>
class LeaderboardBaseView : public LeaderboardListView {
 protected:
  // Adds the row of this record to the content.
  virtual void InitializeLeaderboardEntry(const T& data, int rank) = 0;
  virtual void UpdateLeaderboardList(std::vector<T> data) {
    Content().RemoveAllChildren();
    for (size_t i = 0; i < data.size(); ++i) InitializeLeaderboardEntry(data[i], int(i) + 1);
    LeaderboardSize = int(data.size());
    ScrollToStart();
  }
};
}  // namespace game
