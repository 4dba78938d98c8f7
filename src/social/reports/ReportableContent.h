#pragma once
#include <cstdint>

#include "foundation/Namespace.h"

namespace game {
// What kind of text is reported. The server knows these numbers, and those of ReportableContentIdType.
enum class UserGeneratedContentReportType { Chat = 1, Nick = 2, TeamInfo = 3, TeamName = 4 };
enum class ReportableContentIdType { User = 1, Team = 2, Chat = 3, DiviVoriBot = 10, RiriDudaBot = 11 };

// Tells the server whose text is reported, or which one.
struct ReportableContentIdentifier {
  ReportableContentIdType Type;
  int64_t UserId = 0, TeamId = 0, BotId = 0, Timestamp = 0;

  static ReportableContentIdentifier OfUser(int64_t id) { return {ReportableContentIdType::User, id}; }
  static ReportableContentIdentifier OfTeam(int64_t id) { return {ReportableContentIdType::Team, 0, id}; }
  static ReportableContentIdentifier OfChat(int64_t userId, int64_t teamId, int64_t timestamp) {
    return {ReportableContentIdType::Chat, userId, teamId, 0, timestamp};
  }
  // Simulated opponents in races.
  static ReportableContentIdentifier OfDiviVoriBot(int64_t id) {
    return {ReportableContentIdType::DiviVoriBot, 0, 0, id};
  }
  static ReportableContentIdentifier OfRiriDudaBot(int64_t id) {
    return {ReportableContentIdType::RiriDudaBot, 0, 0, id};
  }
};
}  // namespace game
