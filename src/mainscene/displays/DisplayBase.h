#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class TileView;

// The column in which a tile stands.
enum class DisplayAlignment { Middle, Left, Right };

// A tile of the home screen, which shows an event or offer and leads to it. Its object has a TileView as well.
// MenuDisplayService gives the tile its place.
class DisplayBase : public Component {
 public:
  // `order` is the place in its column, from above. When the column is full, those with the highest orders wait.
  virtual void Initialize(int order);
  int Order() const { return _order; }
  DisplayAlignment Alignment() const { return _alignment; }
  TileView& View() const;

  // Whether the tile is visible now.
  bool Active() const { return _active; }
  // Whether the tile wants to be visible, even if its column is full.
  bool EligibleForActivation() const { return _eligibleForActivation; }
  // For MenuDisplayService, which knows whether the column has room for the tile.
  void ShowFromReposition(bool hasRoom);

  // Moves the tile a little. The tiles take turns with this.
  virtual void PlayIdleAnimation();

  // Raised when the player taps the tile, before the tap takes effect.
  Event<> OnDisplayButtonClicked;
  // Lets a lesson that points at the tile handle the next tap. `onTouch` gets what the tap would have done, and calls
  // that with true when the lesson is over.
  void SetTutorialTouchAction(Callback<Callback<bool>> onTouch);

 protected:
  void Show(bool show);
  // Called when the tile has become visible (true) or hidden.
  virtual void OnDisplayStateChanged(bool /*show*/) {}
  // Called when the tile is shown, and then each second.
  virtual void UpdateRemainingTime() {}
  // Does what a tap on the tile leads to. `isAfterTutorial` tells whether the tile's lesson has just been shown.
  virtual void GetTouchAction(bool isAfterTutorial) = 0;

 private:
  void SetActive(bool active);
  void AssignTouchAction();

  DisplayAlignment _alignment = DisplayAlignment::Left;
  int _order = 0;
  bool _active = false, _eligibleForActivation = true, _hasRoom = true;
  Subscription _secondPassed;
  FIELDS(Component, _alignment)
};
}  // namespace game

template <>
struct engine::EnumNames<game::DisplayAlignment> {
  static constexpr std::string_view Names[] = {"Middle", "Left", "Right"};
};
