#include "engine/desk/DeskSupportKit.h"

#include "engine/desk/SystemSheet.h"

namespace engine {
void DeskSupportKit::Start(const std::string& id, const std::string& domain, Options /*options*/) {
  _isStarted = !id.empty() && !domain.empty();
}

void DeskSupportKit::Show(bool conversation, Facts /*facts*/, const Options& /*options*/) {
  _unread = 0;
  const char* text = conversation ? "Gearloom's helpers have written: \"Thank you! We have looked into it.\""
                                  : "How can we help? With your letter we get the log of the game.";
  SystemSheet::Instance().Ask(text, {"Write to us", "Close"}, {this, [this](int answer) {
    UnreadChanged(_unread);
    if (answer != 0) return;
    _unread = 1;  // the answer has arrived by the time the game asks again
    ConversationStarted();
  }});
}
}  // namespace engine
