#include <Socket/requestCardResponse.pb.h>

#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionRequestCardDialog.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "social/chat/AskHelpButton.h"
#include "social/chat/cards/CardRequestService.h"
#include "system/DeviceUtils.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class AskCardButtonController final : public AskHelpButtonControllerBase {
 public:
  void Initialize(Callback<const std::string&> onRequestSent) override {
    AskHelpButtonControllerBase::Initialize(std::move(onRequestSent));
    using Answer = card::protobuf::socket::messages::RequestCardResponse;
    _answered = CardRequestService::Instance().OnCardRequestAnswered.Subscribe({this, [this](const Answer* answer) {
      if (!answer) return OnNoAnswer();
      OnAnswer(answer->status(), answer->chatobject(), answer->nextcardrequesttime());
    }});
    _seasonChanged = CollectionService::Instance().StateChanged.Subscribe({this, [this] {
      if (_season != 0 && _season != Season()) SetNextRequestTime(0);
    }});
  }
  void SetNextRequestTime(int64_t milliseconds) override {
    _season = Season();
    AskHelpButtonControllerBase::SetNextRequestTime(milliseconds);
    CardRequestService::Instance().UpdateNextRequestData(milliseconds / 1000);
  }

 protected:
  void AskHelp() override {
    if (!NetworkUtils::IsThereConnection()) return ShowMessage("internet_connection_required");
    if (!CollectionCardService::AreThereAnyAvailableForRequestCards()) return ShowMessage("only_gold_cards_left");
    ShowLoading();
    CollectionRequestCardDialog::Open({this, [this] { OnNoAnswer(); }});
  }
  const char* GetWaitingInformText() const override { return "ask_card_cooldown"; }

 private:
  static int Season() { return CollectionService::Instance().CurrentCollectionId(); }

  int _season = 0;  // to which the wait belongs
  Subscription _answered, _seasonChanged;
};
COMPONENT(AskCardButtonController);
}  // namespace game
