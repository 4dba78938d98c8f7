#pragma once
#include <string>

#include "social/reports/ReportableContent.h"

namespace game {
class UserGeneratedContentReportService {
 public:
  // Asks the game server for the page on which the player says what is wrong with the text, and opens it.
  static void ShowReportPage(UserGeneratedContentReportType type, const ReportableContentIdentifier& identifier,
                             const std::string& content);
};
}  // namespace game
