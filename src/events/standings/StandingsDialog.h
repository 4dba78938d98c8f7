#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/RectFrame.h"
#include "events/standings/EventStandings.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
// The standings of an event, on the whole screen: a picture, below it what the event says of the player himself, then
// the list of all players. It closes, and says why, when the server does not send the list in time.
class StandingsDialog : public DialogBase {
 public:
  void Destroyed() override;

 protected:
  // Call this from Initialize. It lays everything out, and asks for the list as soon as the dialog is open.
  void ShowStandings();
  virtual void AskForPlayers() = 0;
  // Shows the list that has come. `players` may be only a part of it.
  void Receive(const EventStandings::Players& players);
  // Closes the dialog, and shows `term` as a floating message.
  void CloseWithReason(const char* term);
  Callback<> CloseOffline() {
    return {this, [this] { CloseWithReason(OfflineTerm()); }};
  }
  virtual const char* OfflineTerm() const { return "internet_connection_required"; }
  EventStandings& Standings() const;
  // The part between the header and the list, if there is one.
  SceneObject& Road() const { return *_road; }
  // The part below the list. Both parts may be switched off, and leave their room to the list.
  SceneObject& Bottom() const { return *_bottom; }

  void PlayShowAnimation() override { OnShowAnimationCompleted(); }

 private:
  Routine WaitForPlayers();
  void FitToScreen();

  // From the top down. `_bottom` is empty if the dialog has no button at its lower edge.
  Ref<SpriteRenderer> _background;
  Ref<SceneObject> _top, _artwork, _header, _road, _bottom;
  OptionalRef<SceneObject> _floor;  // below the list, where the bar for gestures lies
  Ref<RectFrame> _list;
  float _artworkHeight = 0, _headerHeight = 0, _roadHeight = 2.4f, _bottomHeight = 0, _leastListHeight = 7.4f;
  Ref<EventStandings> _standings;
  Sequence _waiting;
  Subscription _screenChanged;
  FIELDS(DialogBase, _background, _top, _artwork, _header, _road, _bottom, _floor, _list, _artworkHeight, _headerHeight,
         _roadHeight, _bottomHeight, _leastListHeight, _standings)
};
}  // namespace game
