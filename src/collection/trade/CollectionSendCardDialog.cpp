#include "collection/trade/CollectionSendCardDialog.h"

#include <teamData.pb.h>

#include "collection/season/CollectionService.h"
#include "collection/trade/SendCardAreYouSureDialog.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "social/teams/SocialService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(CollectionSendCardTeamMemberEntryView);
COMPONENT(CollectionSendCardDialog);

void CollectionSendCardTeamMemberEntryView::Initialize(const ChatSender& member, InteractableObject& list,
                                                       Callback<> onSend) {
  _data = std::make_shared<ChatSenderData>(member);
  _member->Show(_data);
  for (auto* touched : Object().GetAllInTree<InteractableObject>()) touched->SetTargetMask(&list);
  _sendButton->AssignAction(std::move(onSend));
}

void CollectionSendCardDialog::Open(int cardId, Callback<> onSent) {
  DialogService::Instance().OpenDialog<CollectionSendCardDialog>("Dialogs/Collection/CollectionSendCardDialog", cardId,
                                                                 std::move(onSent));
}
void CollectionSendCardDialog::Initialize(int cardId, const Callback<>& onSent) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  const pb::TeamData* const team = SocialService::Instance().Team();
  if (!team)
    LogManager::LogWarning(LogTag::Social,
                           "No team data available when trying to fill team members in CollectionSendCardDialog!");
  const int startLevel = CollectionService::Instance().CurrentStartLevel();
  for (const auto& known : team ? team->teammembers() : pb::TeamData::default_instance().teammembers()) {
    const ChatSender member = ChatSender::OfMember(known);
    if (member.IsPlayer || known.level() < startLevel) continue;
    auto& row = Instantiate<CollectionSendCardTeamMemberEntryView>(
        "Dialogs/Collection/CollectionSendCardTeamMemberEntry", &_scrollContent->Object());
    row.Initialize(member, *_scrollableArea, {this, [this, cardId, member, onSent] { Ask(cardId, member, onSent); }});
    _scrollContent->AddChild(row.RectFrame());
  }
  _noMembersInfo->SetActive(team && _scrollContent->ChildCount() == 0);
}
void CollectionSendCardDialog::Ask(int cardId, const ChatSender& member, const Callback<>& onSent) {
  const CardSendDatum card{.ReceiverUserId = member.UserId,
                           .CollectionId = CollectionService::Instance().CurrentCollectionId(),
                           .CardId = cardId};
  const auto end = [this, onSent](bool isSent) {
    if (isSent) onSent();
    Close();
  };
  SendCardAreYouSureDialog::Open(card, member.Nickname, member.Look, CardRequestService::From::Collection, {this, end});
}
}  // namespace game
