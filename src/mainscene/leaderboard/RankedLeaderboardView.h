#pragma once
#include <algorithm>
#include <optional>

#include "engine/scene/Template.h"
#include "foundation/pools/PoolableObject.h"
#include "mainscene/leaderboard/LeaderboardEntryData.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
// A list in which the player, or his team, has a place among others. The score of his own record is newer than the
// server's list, so his row is moved to where that score belongs. While the row is further down, a copy of it stays at
// the lower edge.
template <class T>
class RankedLeaderboardView : public LeaderboardBaseView<T> {
 public:
  void Initialize() override {
    LeaderboardBaseView<T>::Initialize();
    _scrolled = this->Area().OnScroll.Subscribe({this, [this](float, bool) { PlaceBottomButton(); }});
  }
  void Resize(float resizeOffset) override {
    LeaderboardBaseView<T>::Resize(resizeOffset);
    if (_bottomEntry) PlaceBottomEntry();  // the page is laid out before its views are filled
  }

 protected:
  using Row = PoolableScrollEntryView<LeaderboardEntryData<T>>;

  virtual bool IsOwn(const T& record) const = 0;
  virtual int ScoreOf(const T& record) const = 0;
  // Removes the records that get no row.
  virtual void RemoveUnranked(std::vector<T>&) const {}

  // Paths of the templates for the rows of others, the player's own row, and its copy at the lower edge.
  void LoadRows(const std::string& row, const std::string& ownRow, const std::string& bottomRow) {
    _row = Template::At(row).Root->template Get<Row>();
    _ownRow = Template::At(ownRow).Root->template Get<Row>();
    _bottomEntry = &Instantiate<Row>(bottomRow, &this->Object());
    _bottomEntry->Object().SetActive(false);
  }
  // Called before the list comes. The record may belong to another player, or to a team that the player has left; it is
  // ignored then.
  void SetOwnRecord(std::optional<T> own) {
    _ownRecord = std::move(own);
    if (_ownRecord && !IsOwn(*_ownRecord)) _ownRecord.reset();
  }

  void UpdateLeaderboardList(std::vector<T> records) override {
    this->UserRank = -1;
    this->IsUserEntryPlus = PlaceOwnRecord(records);
    RemoveUnranked(records);
    LeaderboardBaseView<T>::UpdateLeaderboardList(std::move(records));
    PlaceBottomEntry();
  }
  void InitializeLeaderboardEntry(const T& record, int rank) override {
    const bool isOwn = IsOwn(record);
    const auto data = std::make_shared<LeaderboardEntryData<T>>(record, rank, isOwn, isOwn && this->IsUserEntryPlus);
    this->Content().AddChild(isOwn ? *_ownRow : *_row, data);
    if (!isOwn) return;
    this->UserRank = rank;
    _bottomEntry->Initialize(data);
  }

 private:
  // Inserts the player's own record below others with the same score. Returns true if the server's list lacks him and
  // he comes after all of it.
  bool PlaceOwnRecord(std::vector<T>& records) const {
    if (!_ownRecord || records.empty()) return false;
    const bool isListed = std::erase_if(records, [this](const T& record) { return IsOwn(record); }) > 0;
    const auto isAbove = [this](const T& record) { return ScoreOf(record) >= ScoreOf(*_ownRecord); };
    const auto place = std::find_if(records.rbegin(), records.rend(), isAbove).base();
    const bool isLast = place == records.end();
    records.insert(place, *_ownRecord);
    return isLast && !isListed;
  }

  void PlaceBottomEntry() {
    constexpr Vec3 aboveTheTab(0, 0.33f, 0);  // the tab of the page rises so far above the bar below
    this->Content().SetBottomEntry(_bottomEntry->Frame(), this->UserRank - 1, aboveTheTab);
    PlaceBottomButton();
  }
  void PlaceBottomButton() {
    this->NavigationButtons().BottomButton().Object().SetLocalPosition(
        {0, _bottomEntry->Object().IsActive() ? 2 : 0.5f, 0});
  }

  Ref<Row> _row, _ownRow, _bottomEntry;
  std::optional<T> _ownRecord;
  Subscription _scrolled;
};
}  // namespace game
