/*
 * The button by which the player asks his team for lives. AskHelp refuses without a connection or
 * with a full inbox, and otherwise sends the request and passes the answer to the base class,
 * which also handles a missing one.
 */
#include <Socket/sendLifeRequestResponse.pb.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "player/InboxService.h"
#include "social/chat/AskHelpButton.h"
#include "social/chat/lives/LifeRequestService.h"
#include "social/chat/socket/GameSocketService.h"
#include "system/DeviceUtils.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class AskLivesButtonController final : public AskHelpButtonControllerBase {
 public:
  void SetNextRequestTime(int64_t milliseconds) override {
    AskHelpButtonControllerBase::SetNextRequestTime(milliseconds);
    // The base class counts in milliseconds but the service in seconds; the division rounds down,
    // so 1500 becomes 1.
    LifeRequestService::Instance().UpdateNextRequestTime(milliseconds / 1000);
  }

 protected:
  void AskHelp() override {
    if (!NetworkUtils::IsThereConnection()) return ShowMessage("no_connection_alert");
    // A count equal to the limit still passes, just as in
    // LifeRequestService::IsLifeRequestAvailable.
    if (InboxService::Instance().GetCount() > InboxService::LifeAskLimit) return ShowMessage("inbox_full");
    ShowLoading();
    GameSocketService::Instance().SendLifeRequest({this, [this](const socketpb::SendLifeRequestResponse* answer) {
      if (!answer) return OnNoAnswer();
      OnAnswer(answer->status(), answer->chatobject(), answer->nextliferequesttime());
    }});
  }
  const char* GetWaitingInformText() const override { return "ask_lives_cooldown"; }
};
COMPONENT(AskLivesButtonController);
}  // namespace game
