#pragma once
#include "foundation/scopes/Service.h"
#include "foundation/visuals/SortingData.h"

// Where each scene draws what changes its place in the order of drawing.
namespace game {
template <class T, ServiceScopeType Scene>
class BaseSortingService : public Service<T, Scene> {};

class GameplaySortingService final
    : public BaseSortingService<GameplaySortingService, ServiceScopeType::GameplayScope> {};

class MainSceneSortingService final
    : public BaseSortingService<MainSceneSortingService, ServiceScopeType::MainSceneScope> {
 public:
  // A button of the bottom bar. `highlight`: a tutorial points at it, and it stands out of the shade.
  static SortingData GetSortingForMainSceneBottomPanelButton(bool highlight) {
    return highlight ? SortingData{SortingLayer::Tutorial, 100} : SortingData{SortingLayer::UI, 211};
  }
};
}  // namespace game
