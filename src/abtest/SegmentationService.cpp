/*
 * Keeps the stored groups of the player in step with the server's list, and answers questions
 * about them from the table. A new list first removes the groups that it lacks, then adds those
 * that are new, with an event after each step. With 1 and 2 stored and a list of 2 and 3, group 1
 * is removed, 2 stays as it is and 3 is added.
 */
#include "abtest/SegmentationService.h"

#include <AbAndSegment/segmentationResult.pb.h>

#include <algorithm>

#include "analytics/GameAnalytics.h"
#include "database/dao/SegmentationDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
using Segments = google::protobuf::RepeatedPtrField<pb::SegmentationResult>;

static void Tell(const char* event, int segmentId, const std::string& segmentName) {
  GameAnalytics::Send({.Name = event, .Text1 = segmentId, .Text2 = segmentName, .Data = JsonBaseWithLevelInfoData()});
}

// Deletes the stored groups whose ids are not in the list and returns their names for the event.
// An empty list therefore removes them all.
static std::vector<std::string> TerminateSegments(const Segments& segments) {
  LogManager::LogInfo(LogTag::Segmentation, "Terminating Segmentations.");
  auto& table = SegmentationDao::Instance();
  std::vector<int> ids;
  for (const auto& segment : segments) ids.push_back(segment.id());
  std::vector<std::string> left;
  for (const auto& segment : table.GetAllSegmentationEntitiesExceptGivenIds(ids)) {
    table.DeleteEntity(segment);
    // The name comes from the stored entry, since the server's list no longer holds this group.
    left.push_back(segment->SegmentationName);
    LogManager::LogInfo(LogTag::Segmentation, "Segmentation termination is done for Segmentation {}", left.back());
    Tell("SegmentationTerminate", segment->Id, segment->SegmentationName);
  }
  return left;
}
// A group keeps the name under which it was first heard of.
static void ConsumeSegments(const Segments& segments) {
  if (segments.empty())
    return LogManager::LogInfo(LogTag::Segmentation, "There are no available segmentations to consume.");
  LogManager::LogInfo(LogTag::Segmentation, "Consuming Segmentations");
  auto& table = SegmentationDao::Instance();
  for (const auto& segment : segments) {
    // Groups are recognised by id alone. A known one is neither written nor reported again, so
    // "SegmentationEnter" marks only the moment of joining.
    if (const auto known = table.FindByPrimaryKey(segment.id())) {
      LogManager::LogInfo(LogTag::Segmentation, "Segmentation already exists: {0} with Id: {1}",
                          known->SegmentationName, known->Id);
      continue;
    }
    table.InsertEntity(std::make_shared<SegmentationEntity>(SegmentationEntity{segment.id(), segment.name()}));
    LogManager::LogInfo(LogTag::Segmentation, "New Segmentation consumed: {0} with Id: {1}", segment.name(),
                        segment.id());
    Tell("SegmentationEnter", segment.id(), segment.name());
  }
}

void SegmentationService::OnSegmentationListReceived(const Segments& segments) {
  // Listeners of this event run before the new groups are stored: the table then holds only groups
  // that the player keeps.
  OnSegmentationsTerminated(TerminateSegments(segments));
  ConsumeSegments(segments);
  // Sent after each list, even an empty or unchanged one. SegmentVariantRelatedDataResolverService
  // resolves its features again on this event, so it must come after the table is complete.
  OnSegmentationsConsumed();
}

// Read from the table at each call, so the names are current even between the two steps of an
// update.
std::vector<std::string> SegmentationService::GetAllSegmentationNames() const {
  std::vector<std::string> names;
  for (const auto& segment : SegmentationDao::Instance().GetAllEntries()) names.push_back(segment->SegmentationName);
  return names;
}
std::vector<std::string> SegmentationService::GetSegmentationsWithFilter(const std::vector<std::string>& names) const {
  auto own = GetAllSegmentationNames();
  // Starts from the player's own groups, so a name in the list that he does not have is neither
  // returned nor logged. The result keeps the order of the table, not that of `names`.
  std::erase_if(own, [&](const std::string& name) {
    const bool isAsked = std::ranges::find(names, name) != names.end();
    LogManager::LogInfo(LogTag::Segmentation, "{}: {}", isAsked ? "Adding Helpshift tag" : "Segmentation tag not found",
                        name);
    return !isAsked;
  });
  return own;
}
bool SegmentationService::DoesSegmentationExist(const std::string& name) const {
  return SegmentationDao::Instance().DoesSegmentationExist(name);
}
}  // namespace game
