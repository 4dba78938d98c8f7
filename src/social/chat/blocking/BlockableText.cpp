#include "social/chat/blocking/BlockableText.h"

#include "social/chat/blocking/UserChatBlockConfirmationDialog.h"
#include "social/chat/blocking/UserChatBlockService.h"
#include "social/reports/UserGeneratedContentReportService.h"

namespace game {
void BlockableText::Make(TextRenderer& text, int64_t userId, const std::string& name,
                         const ReportableText::Rules& rules) {
  using Dialog = UserChatBlockConfirmationDialog;
  auto& blocking = UserChatBlockService::Instance();
  // Owns the callbacks, because the row may show somebody else when the player has answered the dialog.
  auto& made = ReportableText::Make(text, rules);
  const Callback<> makeAgain{&made, [&text, userId, name, rules] { Make(text, userId, name, rules); }};
  ReportableText::Rules all = rules;
  if (blocking.IsUserChatBlocked(userId)) {
    all.SideButtons.push_back({"unblock", {&made, [userId, name, makeAgain] {
      Dialog::Open(Dialog::Type::Unblock, userId, name, makeAgain);
    }}});
  } else {
    const auto report = [rules, makeAgain, content = text.Text()] {
      makeAgain();
      UserGeneratedContentReportService::ShowReportPage(rules.ReportType, rules.GetIdentifier(), content);
    };
    all.ReportAction = {&made, [userId, name, onBlocked = Callback<>{&blocking, report}] {
      Dialog::Open(Dialog::Type::Block, userId, name, onBlocked);
    }};
  }
  ReportableText::Make(text, std::move(all));
}
}  // namespace game
