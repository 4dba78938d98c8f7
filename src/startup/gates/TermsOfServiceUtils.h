#pragma once
#include <string>

#include "social/account/TermsOfServiceDialogs.h"

namespace card::protobuf::messages {
class TosData;
}

namespace game {
// The server announces new terms of service. Some only need to be seen, others to be accepted. Each text has a number,
// and is shown until the player has done so.
class TermsOfServiceUtils {
 public:
  static void OnTOSWarningDataReceived(const card::protobuf::messages::TosData& data);
  static void OnTOSAcceptDataReceived(const card::protobuf::messages::TosData& data);

  // In the player's language, or our own words if the server has sent none for it.
  static TermsOfServiceTexts GetWarningTexts(const std::string& json);
  static TermsOfServiceTexts GetAcceptTexts(const std::string& json);
};
}  // namespace game
