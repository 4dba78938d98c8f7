#pragma once
#include <map>
#include <memory>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/layout/FillSolver.h"
#include "modes/rescue/layout/RescueLayout.h"
#include "modes/rescue/layout/RescuePathArea.h"
#include "modes/rescue/pile/RescueItemData.h"

namespace game {
class IRandom;

// The board of a rescue level. Its pile is worked out once, when the level is made; each try at the level builds the
// same one.
class RescueLevelLayoutBuilder final
    : public ComponentService<RescueLevelLayoutBuilder, ServiceScopeType::RescueGameplayScope> {
 public:
  // What the solver must know of the layout, still without things and rocks.
  static FillRequest RequestFor(const RescueLevelLayoutData& layout);
  void PrepareLevelLayout(std::shared_ptr<const RescueLevelLayoutData> layout, const RescueLevelData& level,
                          IRandom& random);
  void RebuildBoard();

  const RescueLevelLayoutData& LayoutData() const { return *_layout; }
  // How many things of each kind the pile begins with.
  const std::map<int, int>& InitialItemCounts() const { return _itemCounts; }
  // The parent of all that lies on the board, in whose units the layout is written.
  SceneObject& LayoutRoot() const { return *_layoutRoot; }
  SceneObject& VisualsContainer() const { return *_visualsContainer; }
  // How much of the board lies before and behind the wall.
  const RescuePathArea& PathArea() const { return _pathArea; }

 private:
  // An item or rock that may be placed.
  struct Candidate {
    RescueLevelItemData Data;
    int AngleIndex, SpinStep;
  };
  void PlaceOnScreen();
  void ChooseItems(const RescueLevelData& level, IRandom& random);
  void ChooseRocks(const RescueLevelData& level, IRandom& random);
  void Solve();
  void BuildWalls();
  std::vector<Vec2> ToWorld(const std::vector<Vec2>& points) const;

  Ref<SceneObject> _layoutRoot, _visualsContainer;
  std::shared_ptr<const RescueLevelLayoutData> _layout;
  std::vector<Candidate> _items, _rocks;
  FillResult _result;
  RescuePathArea _pathArea;
  std::map<int, int> _itemCounts;
  FIELDS(Component, _layoutRoot, _visualsContainer)
};
}  // namespace game
