/*
 * Fills the item hunt's requests, lists the fields of those that are stored, and hands the answers
 * to ItemHuntEventService. The constructors copy values once, when a command is made. The sync id
 * is left out of them and of the field tables, because FillLate sets it through GetItemHuntSyncId.
 */
#include "events/itemhunt/ItemHuntCommands.h"

#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/logging/LogManager.h"

namespace game {
STORED_COMMAND(JoinItemHuntChallengeCommand);
STORED_COMMAND(SetItemHuntStateCommand);

// Nothing else is to be done: both commands stay stored, and are sent again.
static void LogFailure(const char* command) {
  LogManager::LogWarning(LogTag::ItemHunt, "Item Hunt {0} command failed. Status: -1", command);
}

// Looks the record up on each call, so it gives the id that ItemHuntEventService last wrote, not
// the one from when a command was made. An event without a record gives -1.
int GetItemHuntSyncId(int64_t eventId) {
  const auto meta = ItemHuntMetaDao::Instance().GetMetaEntity(int(eventId));
  return meta ? meta->SyncId : -1;
}

void JoinItemHuntCommand::OnReply(const Answer& answer) {
  ItemHuntEventService::Instance().OnJoined(answer);
}

JoinItemHuntChallengeCommand::JoinItemHuntChallengeCommand(int eventId, const std::string& matchConfigId,
                                                           const FeatureVariantData& variant) {
  _request.set_eventid(eventId);
  _request.set_matchconfigid(matchConfigId);
  // The mutable accessor creates the nested message, so it is present in the request even if both
  // values are empty. The variant's number travels as text.
  _request.mutable_featurevariantdata()->set_segmentname(variant.SegmentName);
  _request.mutable_featurevariantdata()->set_abvariantid(std::to_string(variant.AbVariantId));
}
std::span<const StoredField> JoinItemHuntChallengeCommand::Fields() const {
  // The nested message has a table of its own, which this lambda returns.
  static constexpr auto variant = [] {
    using Variant = pb::FeatureVariantData;
    // A span does not own its rows. They are static so that it stays valid after the return; the
    // outer table is static for the same reason.
    static constexpr StoredField fields[] = {{"ab_variant_id", Variant::kAbVariantIdFieldNumber},
                                             {"segment_name", Variant::kSegmentNameFieldNumber}};
    return std::span<const StoredField>(fields);
  };
  static constexpr StoredField fields[] = {{"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
                                           {"match_config_id", Request::kMatchConfigIdFieldNumber},
                                           {"", Request::kFeatureVariantDataFieldNumber, StoredField::Kept, variant}};
  return fields;
}
void JoinItemHuntChallengeCommand::OnReply(const Answer& answer) {
  ItemHuntEventService::Instance().OnChallengeJoined(answer);
}
void JoinItemHuntChallengeCommand::OnFailure(ReplyReason) {
  LogFailure("join challenge");
}

// A snapshot: what the player finds later needs a new command. The group, the joined flag and the
// finished flag are not sent, as the server decides those and Follow reads them from its answers.
SetItemHuntStateCommand::SetItemHuntStateCommand(const ItemHuntMetaEntity& meta) {
  _request.set_eventid(meta.Id);
  _request.set_boostedprogress(meta.BoostedProgress);
  _request.set_nonboostedprogress(meta.NonBoostedProgress);
  _request.set_totalboostbarprogress(meta.TotalBoostBarProgress);
  _request.set_collecteditemcount(meta.CollectedItemCount);
  _request.set_boostendtime(meta.BoostEndTime);
  _request.set_iswaitingforfingertutorial(meta.IsWaitingForFingerTutorial);
  _request.set_iswaitingforboostmodetutorial(meta.IsWaitingForBoostModeTutorial);
  _request.set_iswaitingforgameplaytutorial(meta.IsWaitingForGameplayTutorial);
}
std::span<const StoredField> SetItemHuntStateCommand::Fields() const {
  // The rows match the fields that the constructor sets. A field added there needs a row here too.
  static constexpr StoredField fields[] = {
      {"event_id", Request::kEventIdFieldNumber, StoredField::Identity},
      {"boosted_progress", Request::kBoostedProgressFieldNumber},
      {"non_boosted_progress", Request::kNonBoostedProgressFieldNumber},
      {"total_boost_bar_progress", Request::kTotalBoostBarProgressFieldNumber},
      {"collected_item_count", Request::kCollectedItemCountFieldNumber},
      {"boost_end_time", Request::kBoostEndTimeFieldNumber},
      {"is_waiting_for_finger_tutorial", Request::kIsWaitingForFingerTutorialFieldNumber},
      {"is_waiting_for_boost_mode_tutorial", Request::kIsWaitingForBoostModeTutorialFieldNumber},
      {"is_waiting_for_gameplay_tutorial", Request::kIsWaitingForGameplayTutorialFieldNumber}};
  return fields;
}
// The answer can do more than confirm: if it asks for a sync, the service replaces the local
// record with the server's.
void SetItemHuntStateCommand::OnReply(const Answer& answer) {
  ItemHuntEventService::Instance().OnStateStored(answer);
}
void SetItemHuntStateCommand::OnFailure(ReplyReason) {
  LogFailure("set state");
}
}  // namespace game
