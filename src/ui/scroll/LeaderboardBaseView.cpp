#include "ui/scroll/LeaderboardBaseView.h"

#include "engine/scene/SceneObject.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void LeaderboardListView::Initialize() {
  RegisterLeaderboardDataUpdate();
  constexpr float lineOfOwnRow = -1;
  _navigationButtons->Initialize(Area(), Content(), [this] { return Content().EntryCount() - UserRank; }, lineOfOwnRow);
  _instantScrolled = Area().OnInstantScrolled.Subscribe({this, [this] { HideScrollButtons(); }});
  LoadProtoforms();
}

void LeaderboardListView::Resize(float resizeOffset) {
  const float height = _scrollPane->Size().y - resizeOffset;
  _scrollPane->SetSize({CameraService::Instance().ScreenWidth(), height, 0});
  _scrollPane->SetCenter(_scrollPane->Center() - Vec3(0, resizeOffset / 2, 0));
  _navigationButtons->TopButton().Object().SetLocalPosition({0, height - 0.5f, 0});
  Content().UpdateVisibilityOfEntries();
}

void LeaderboardListView::ShowInternal(bool show) {
  LeaderboardInnerView::ShowInternal(show);
  if (show) Area().ScrollContentToStart();
}

std::string LeaderboardListView::GetStanding() const {
  return IsUserEntryPlus ? "+" + std::to_string(LeaderboardSize) : std::to_string(UserRank);
}
void LeaderboardListView::HideScrollButtons() {
  _navigationButtons->Hide();
}
}  // namespace game
