#include "ui/dialogs/system/PreReviewFeedbackDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/RegexUtil.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(PreReviewFeedbackDialog);

void PreReviewFeedbackDialog::Initialize() {
  _confirmButton->AssignAction({this, [this] {
                                  LogManager::LogInfo(LogTag::Analytics, "Feedback received: \"{}\"",
                                                      RegexUtil::TrimTags(_feedbackText->Text()));
                                  // PENDING(analytics): GameAnalytics.SendReviewFeedbackData with the same text
                                  Close();
                                }});
  _quitButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
