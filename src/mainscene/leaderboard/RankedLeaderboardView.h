#pragma once
#include <algorithm>
#include <optional>

#include "engine/scene/Template.h"
#include "foundation/pools/PoolableObject.h"
#include "mainscene/leaderboard/LeaderboardEntryData.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
// A list in which the player, or his team, has a place among others. The score of his own record is newer than that of
// the server's list, so he is put where it belongs. A copy of his row stays at the lower edge while he is further down.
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
  // Takes out who is not worth a row.
  virtual void RemoveUnranked(std::vector<T>&) const {}

  // Paths of the templates: anybody's row, the player's, and that which stays in sight.
  void LoadRows(const std::string& row, const std::string& ownRow, const std::string& bottomRow) {
    _row = Template::At(row).Root->template Get<Row>();
    _ownRow = Template::At(ownRow).Root->template Get<Row>();
    _bottomEntry = &Instantiate<Row>(bottomRow, &this->Object());
    _bottomEntry->Object().SetActive(false);
  }
  // Heard before the list. Records of another player, or of a team that he has left, are none of his.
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
  // Others with the same score stay above him. True where the server's list lacks him and he comes after all of it.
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
    constexpr Vec3 aboveTheTab(0, 0.33f, 0);  // that of the page, which rises over the bar below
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
