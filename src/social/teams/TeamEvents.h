#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/containers/Listed.h"

namespace game {
// The events that a team plays together, in the order in which the team's screens ask them.
enum class TeamEventPlace { TeamChest, TeamBattle };

// How such an event goes, shown above the chat. The event's template has one.
class ChatBannerView : public Component {
 public:
  // Whether there is something to show now.
  virtual bool IsDue() const = 0;
  // Fills it with what is true now, each time the chat opens and after each Changed.
  virtual void Refresh() = 0;
  // Another moment of the event, or other numbers.
  Event<> Changed;
};
// Each event lists its own in the source file of its view:
//   static const Listed<ChatBanner> Banner{{TeamEventPlace::TeamChest, "UI/MainScene/Page/SocialPage/TeamChestBanner"}};
struct ChatBanner {
  TeamEventPlace At;
  const char* Template;
};

// What a player would lose who leaves his team now. The first event that has something to say asks him.
//   static const Listed<LeaveWarning> Warning{{TeamEventPlace::TeamChest, &TeamChestTeamLeaveWarningDialog::TryOpen}};
struct LeaveWarning {
  TeamEventPlace At;
  // False where nothing would be lost, and no dialog is shown. Otherwise `onAccepted` is called once, or not at all.
  bool (*TryOpen)(const Callback<>& onAccepted);
};
}  // namespace game
