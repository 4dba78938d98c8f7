#pragma once
#include "foundation/scopes/Service.h"
#include "publisher/PublisherSettings.h"

namespace game {
// The log of the publisher's kit. Lines go to the game's log from PublisherSettings::LogLevel on, and to the publisher's
// log service by rules of its own. No token or secret may be written here.
class PublisherLog final : public Service<PublisherLog, ServiceScopeType::GeneralApplicationScope> {
 public:
  struct Line {
    PublisherLogLevel Level;
    std::string Text;
    std::source_location Place;
    std::exception_ptr Exception{};  // that is being caught where the line was written, if any
  };
  static void Write(PublisherLogLevel level, std::string text,
                    std::source_location place = std::source_location::current());
  Event<const Line&> Written;
};
std::string_view NameOf(PublisherLogLevel level);  // "warning"
}  // namespace game
