/*
 * Runs the views that fill the team page while there is no team content to show. The one for
 * loading ties its animation to its visibility, and the one for a missing connection uses
 * NetworkSearch to get back to loading.
 */
#include "social/teams/SocialStateViews.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/NetworkSearch.h"

namespace game {
COMPONENT(LoadingView);
COMPONENT(LockedView);
COMPONENT(NoConnectionView);

// Keeps the content in the middle of a page that has become lower by `resizeOffset`.
static void Centre(SceneObject& content, float resizeOffset) {
  // Moves by half the offset, from wherever the content is now: an offset of 2 lowers it by 1, and
  // a second call adds to that.
  content.SetLocalPosition(content.LocalPosition() - Vec3(0, resizeOffset / 2, 0));
}

void LoadingView::Resize(float resizeOffset) {
  Centre(_loadingAnimationContainer->Object(), resizeOffset);
}
void LoadingView::ShowInternal(bool show) {
  InnerView::ShowInternal(show);
  _loadingAnimationContainer->Show(show);
}

void LockedView::Resize(float resizeOffset) {
  Centre(*_contentContainer, resizeOffset);
}

void NoConnectionView::Initialize() {
  Object().GetOrAdd<NetworkSearch>().Initialize(LogTag::Social, [] {
    if (!GameBackendService::IsThereServer()) return false;
    // The page changes before the request starts, so that an answer finds the loading view already
    // up.
    SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
    SocialService::Instance().TryConnectToSocial();
    return true;
  });
}
void NoConnectionView::Resize(float resizeOffset) {
  Centre(*_contentContainer, resizeOffset);
}
}  // namespace game
