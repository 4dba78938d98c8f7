/*
 * Logs and sends the player's comment when he confirms; quitting closes the dialog without either.
 */
#include "ui/dialogs/system/PreReviewFeedbackDialog.h"

#include "analytics/GameAnalytics.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/RegexUtil.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(PreReviewFeedbackDialog);

void PreReviewFeedbackDialog::Initialize() {
  _confirmButton->AssignAction({this, [this] {
    // Trimmed once, so that the log and the event carry the same text. An empty comment is sent
    // like any other.
    const std::string text = RegexUtil::TrimTags(_feedbackText->Text());
    LogManager::LogInfo(LogTag::Analytics, "Feedback received: \"{}\"", text);
    GameAnalytics::Send({.Name = "RateUsComment", .Data = JsonBaseData().Add("rate_us_comment", text)});
    Close();
  }});
  _quitButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
