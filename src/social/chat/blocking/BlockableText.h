#pragma once
#include <string>

#include "social/reports/ReportableText.h"

namespace game {
// The name of another player, or what he has written. Reporting it also blocks him. If he is blocked already, there is
// a button to unblock him.
class BlockableText {
 public:
  // To be called again when a row shows somebody else. ReportableText::Remove ends it.
  static void Make(TextRenderer& text, int64_t userId, const std::string& name, const ReportableText::Rules& rules);
};
}  // namespace game
