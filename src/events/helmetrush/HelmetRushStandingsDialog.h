#pragma once
#include <vector>

#include "engine/core/Routine.h"
#include "engine/scene/RectFrame.h"
#include "events/standings/EventStandings.h"
#include "ui/dialogs/DialogBase.h"

namespace card::protobuf::messages {
class HelmetRushParticipantMeta;
}

namespace game {
class ActionButton;
class FillBar;

// The standings of the race, on the whole screen: a picture, below it the player's own road where he has one, then the
// list of all players. It closes, and says why, when the server does not send the list in time.
class HelmetRushStandingsDialog : public DialogBase {
 public:
  void Destroyed() override;

 protected:
  using Participants = std::vector<card::protobuf::messages::HelmetRushParticipantMeta>;

  // From Initialize: lays everything out, and asks for the list as soon as the dialog is open.
  void ShowStandings(bool isEventFinished);
  virtual void OnOpened() = 0;
  // It is here.
  virtual void OnStandingsReceived(const Participants& participants, const EventStandings::Players& players) = 0;
  // `term` floats over the home screen then.
  void CloseWithReason(const char* term);
  Callback<> CloseOffline() {
    return {this, [this] { CloseWithReason("internet_connection_required"); }};
  }
  EventStandings& Standings() const;
  ActionButton& RoadButton() const;
  SceneObject& Road() const;

  void PlayShowAnimation() override { OnShowAnimationCompleted(); }

 private:
  Routine AskForStandings();
  void ShowRoad(bool isEventFinished);
  void FitToScreen();
  void Receive(const Participants& participants);

  // From the top down; the last one is empty where the dialog has no button at its lower edge.
  Ref<SpriteRenderer> _background;
  Ref<SceneObject> _top, _artwork, _header, _road, _bottom;
  Ref<RectFrame> _list;
  float _artworkHeight = 0, _headerHeight = 0, _bottomHeight = 0;
  Ref<EventStandings> _standings;
  Ref<FillBar> _roadBar;
  Ref<ActionButton> _roadButton;
  Sequence _waiting;
  Subscription _screenChanged;
  FIELDS(DialogBase, _background, _top, _artwork, _header, _road, _bottom, _list, _artworkHeight, _headerHeight,
         _bottomHeight, _standings, _roadBar, _roadButton)
};
}  // namespace game
