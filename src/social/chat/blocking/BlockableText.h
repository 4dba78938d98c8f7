#pragma once
#include <string>

#include "social/reports/ReportableText.h"

namespace game {
// The name of another player, or what he has written, where a report can also mean that one wants to read no more of
// him. Of who is blocked already, it offers to take that back.
class BlockableText {
 public:
  // Again for a row that shows somebody else. ReportableText::Remove ends it.
  static void Make(TextRenderer& text, int64_t userId, const std::string& name, const ReportableText::Rules& rules);
};
}  // namespace game
