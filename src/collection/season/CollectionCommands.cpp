/*
 * Fills the requests for joining, reading and setting the album and passes their answers on to
 * CollectionService::OnAnswer. The sync id is put in by FillLate rather than by the constructor,
 * so it is the one known when the request is filled. AlbumMemory learns which states were sent and
 * which the server accepted, and TakeOver later merges on that basis.
 */
#include "collection/season/CollectionCommands.h"

#include "collection/season/AlbumMemory.h"
#include "collection/season/CollectionService.h"
#include "events/AnswerStatus.h"

namespace game {
using enum CollectionResponseStatus;
STORED_COMMAND(SetCollectionInfoCommand);

// Brings the answers of the three commands into one form. Info that is absent becomes null, and
// the pointer refers into `answer`, so it must not be kept after the call.
static void Tell(CollectionResponseStatus status, const auto& answer) {
  CollectionService::Instance().OnAnswer(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid());
}

void JoinCollectionInfoCommand::OnReply(const Answer& answer) {
  Tell(ReadStatus(LogTag::Collection, "collection join", answer.status(), {Joined, Refused, NeedFeatureFullSync}),
       answer);
}

void GetCollectionInfoCommand::FillLate(Request& request) const {
  request.set_syncid(CollectionService::GetMostRecentSyncId(request.collectionid()));
}
void GetCollectionInfoCommand::OnReply(const Answer& answer) {
  Tell(ReadStatus(LogTag::Collection, "collection get info", answer.status(),
                  {Success, NotJoined, NeedFeatureFullSync, NeedSync}),
       answer);
  // Must come after Tell: TakeOver still asks whether this device was overtaken, and lets the
  // server's album win if so.
  SetCollectionInfoCommand::SettleOvertaking(_request.collectionid());
}

// The names are keys of the stored form and need not match the message: "last_card_send_time"
// holds the start of the card send limit window.
std::span<const StoredField> SetCollectionInfoCommand::Fields() const {
  static constexpr StoredField fields[] = {{"collection_id", Request::kCollectionIdFieldNumber, StoredField::Identity},
                                           {"cards", Request::kCardsFieldNumber},
                                           {"remaining_card_send_limit", Request::kRemainingCardSendLimitFieldNumber},
                                           {"last_card_send_time", Request::kCardSendLimitWindowStartedAtFieldNumber},
                                           {"pity_pack_counter", Request::kPityPackCounterFieldNumber},
                                           {"is_waiting_for_tutorial", Request::kIsWaitingForTutorialFieldNumber},
                                           {"prestige_counter", Request::kPrestigeCounterFieldNumber},
                                           {"zombie_duck_counter", Request::kZombieDuckCounterFieldNumber},
                                           {"is_collection_completed", Request::kIsCollectionCompletedFieldNumber},
                                           {"is_finished", Request::kIsFinishedFieldNumber},
                                           {"has_seen_start_dialog", Request::kHasSeenStartDialogFieldNumber},
                                           {"trade_ids_to_consume", Request::kTradeIdsToConsumeFieldNumber}};
  return fields;
}
// The server may know this state from now on, whether or not its answer arrives.
void SetCollectionInfoCommand::FillLate(Request& request) const {
  request.set_syncid(CollectionService::GetMostRecentSyncId(request.collectionid()));
  AlbumMemory::AddSent(request);
}
void SetCollectionInfoCommand::OnReply(const Answer& answer) {
  const auto status = ReadStatus(LogTag::Collection, "collection set", answer.status(),
                                 {Success, NotJoined, NeedFeatureFullSync, NeedSync});
  // A success means that the server now holds the state of this request, so it becomes the base
  // for the next merge. Other statuses leave the base as it was.
  if (status == Success) AlbumMemory::SetAccepted(_request);
  Tell(status, answer);
}
}  // namespace game
