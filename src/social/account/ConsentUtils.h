#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Routine.h"
#include "foundation/Namespace.h"

namespace game {
// Nobody plays before he has accepted the terms of service and the privacy policy. That is asked once, and again when
// they change or when an account signs in that has not accepted them.
class ConsentUtils {
 public:
  // Ends when the player has accepted, or at once if he need not be asked.
  static Routine TryShowConsentPopup();
  static bool NeedConsent();
  static void OnConsentAccepted();
  static void ClearConsentData();
  // Tells analytics of the acceptance and of the texts that were opened before it, once.
  static void TrySendConsentEvents();

  // A text whose links {0} and {1} lead to the terms of service and to the privacy policy. {2} is the word on the button
  // that accepts them.
  static std::string GetLegalText(std::string_view term);
  static std::string TermsPageUrl();
  static std::string PrivacyPageUrl();

 private:
  static void OnLinkClicked(const std::string& url);
};
}  // namespace game
