#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/containers/Listed.h"

namespace game {
// The events that a team plays together, in the order in which the team's screens ask them.
enum class TeamEventPlace { TeamChest, TeamBattle };

// Shows above the chat how such an event goes. The event's template has such a component.
class ChatBannerView : public Component {
 public:
  // Whether there is something to show now.
  virtual bool IsDue() const = 0;
  // Updates what is shown: each time the chat opens, and after each Changed.
  virtual void Refresh() = 0;
  // The state or the numbers of the event have changed.
  Event<> Changed;
};
// Each event lists its own in the source file of its view:
//   static const Listed<ChatBanner> Banner{{TeamEventPlace::TeamChest, "UI/MainScene/Page/SocialPage/TeamChestBanner"}};
struct ChatBanner {
  TeamEventPlace At;
  const char* Template;
};

// Warns a player who is about to leave his team of what he would lose. Only the first event with a warning asks.
//   static const Listed<LeaveWarning> Warning{{TeamEventPlace::TeamChest, &TeamChestTeamLeaveWarningDialog::TryOpen}};
struct LeaveWarning {
  TeamEventPlace At;
  // False, without a dialog, if nothing would be lost. Otherwise `onAccepted` is called if the player still wants to
  // leave.
  bool (*TryOpen)(const Callback<>& onAccepted);
};
}  // namespace game
