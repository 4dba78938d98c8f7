#include "ui/scroll/LeaderboardBaseView.h"

#include "engine/scene/SceneObject.h"
#include "system/CameraService.h"

namespace game {
void LeaderboardListView::Initialize() {
  RegisterLeaderboardDataUpdate();
  constexpr float lineOfOwnRow = -1;
  _navigationButtons->Initialize(Area(), Content(), [this] { return Content().EntryCount() - UserRank; }, lineOfOwnRow);
  _instantScrolled = Area().OnInstantScrolled.Subscribe({this, [this] { HideScrollButtons(); }});
  LoadProtoforms();
}

void LeaderboardListView::Resize(float resizeOffset) {
  SceneObject& pane = _scrollPane->Object();
  const float height = _scrollPane->Size().y - resizeOffset;
  pane.Get<RectFrame>()->SetSize({CameraService::Instance().ScreenWidth(), height});
  pane.SetLocalPosition({0, height / 2, 0});
  _navigationButtons->TopButton().Object().SetLocalPosition({0, height - 0.5f, 0});
  ScrollToStart();
}

void LeaderboardListView::ShowInternal(bool show) {
  LeaderboardInnerView::ShowInternal(show);
  ScrollToStart();
}
void LeaderboardListView::ScrollToStart() const {
  if (Object().IsActive()) Area().ScrollContentToStart();
}

std::string LeaderboardListView::GetStanding() const {
  return IsUserEntryPlus ? "+" + std::to_string(LeaderboardSize) : std::to_string(UserRank);
}
void LeaderboardListView::HideScrollButtons() {
  _navigationButtons->Hide();
}
}  // namespace game
