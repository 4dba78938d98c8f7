#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class TileView;

// The column in which a tile stands.
enum class DisplayAlignment { Middle, Left, Right };

// A tile of the home screen: something that goes on, and the way to it. Its object carries a TileView as well.
// MenuDisplayService gives it its place.
class DisplayBase : public Component {
 public:
  // `order` is the place in its column, from above. When the column is full, those with the highest orders wait.
  virtual void Initialize(int order);
  int Order() const { return _order; }
  DisplayAlignment Alignment() const { return _alignment; }
  TileView& View() const;

  // It is seen now.
  bool Active() const { return _active; }
  // It wants to be seen, though its column may be full.
  bool EligibleForActivation() const { return _eligibleForActivation; }
  // For MenuDisplayService: whether its column has room for it.
  void ShowFromReposition(bool hasRoom);

  // One of the tiles that take turns in moving a little.
  virtual void PlayIdleAnimation();

  // The player touches it; what follows comes after.
  Event<> OnDisplayButtonClicked;
  // Takes the next touch, for a lesson that points at the tile. It gets what that touch would have done, and calls it
  // with true when the lesson is over.
  void SetTutorialTouchAction(Callback<Callback<bool>> onTouch);

 protected:
  void Show(bool show);
  // It has begun (true) or ceased to be seen.
  virtual void OnDisplayStateChanged(bool /*show*/) {}
  // When it is shown, and then each second.
  virtual void UpdateRemainingTime() {}
  // What a touch does. `isAfterTutorial`: its lesson has just been shown.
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
