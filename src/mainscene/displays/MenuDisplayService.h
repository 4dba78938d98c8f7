#pragma once
#include <map>
#include <memory>
#include <span>

#include "foundation/scopes/Service.h"
#include "mainscene/displays/DisplayType.h"

namespace game {
class DisplayBase;
class IPrioritizableDisplayService;
struct DisplayPlace;
struct HomeDisplay;

// The tiles of the home screen: decides which features have one, and gives each its place in the columns.
class MenuDisplayService final : public ComponentService<MenuDisplayService, ServiceScopeType::MainSceneScope> {
 public:
  ~MenuDisplayService() override;
  void Initialize(const std::vector<HomeDisplay>& features);

  // Gives a tile to features that have something new to show. Features call this when they have changed.
  void InitializeDisplays();
  // Asks the server which events the player has seen on any device. Until it answers, only events that he has seen on
  // this device get a tile.
  void TryGetLastShownEvents();

  // The parent of new tiles.
  SceneObject& DisplayContainer() const { return *_displayContainer; }
  void AddDisplay(DisplayType type, DisplayBase& display);
  // Destroys the tile of this feature, if it has one.
  void TryDeRegisterDisplay(DisplayType type);
  void RepositionDisplays();

  const std::map<DisplayType, Ref<DisplayBase>>& Displays() const { return _displays; }
  // Null if there is no such tile, or if it is of another class:
  // FindDisplay<DuckRaceEventDisplay>(DisplayType::DiviVori)
  template <class T = DisplayBase>
  T* FindDisplay(DisplayType type) const {
    const auto found = _displays.find(type);
    return found == _displays.end() ? nullptr : dynamic_cast<T*>(found->second.Get());
  }

  // Lets the tiles move a little in turn, without end.
  Routine PlayIdleAnim();

 private:
  void Resize();
  void SettleBlock(std::span<const DisplayPlace> block);
  Routine GetLastShownEvents();
  std::vector<Ref<DisplayBase>> IdleDisplays() const;

  std::map<DisplayType, std::unique_ptr<IPrioritizableDisplayService>> _services;
  std::map<DisplayType, Ref<DisplayBase>> _displays;
  bool _isWaitingForBackendShownEventInfo = true;
  bool _isSettling = false, _mustSettleAgain = false;
  Subscription _screenChanged;
  Ref<SceneObject> _displayContainer;
  FIELDS(Component, _displayContainer)
};
}  // namespace game
