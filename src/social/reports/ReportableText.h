#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "social/reports/ReportableContent.h"
#include "ui/interactables/TouchAreas.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
// A text that another player has written. A tap opens a bubble in which it can be reported, beside what else can be
// done with that player or team:
//   ReportableText::Make(*_name, {.ReportType = UserGeneratedContentReportType::Nick,
//                                 .GetIdentifier = [id] { return ReportableContentIdentifier::OfUser(id); }});
class ReportableText final : public InteractableText {
 public:
  struct Rules {
    UserGeneratedContentReportType ReportType = UserGeneratedContentReportType::Nick;
    std::function<ReportableContentIdentifier()> GetIdentifier = {};  // asked when the text is reported
    std::vector<TooltipButton> SideButtons = {};                      // they stay where reports are switched off
    Callback<> AdditionalAction = {};                                 // on every tap, before the bubble comes
    Callback<> ReportAction = {};                                     // in place of the page on which one reports
  };
  // Again for a row that shows another player.
  static ReportableText& Make(TextRenderer& text, Rules rules);
  // Before a row goes back to its pool.
  static void Remove(TextRenderer& text);

  // Touched on its words only, as they are now, and not in its whole rectangle.
  void SetPreciseColliderSize();
  void Destroyed() override { CloseBubble(); }

 private:
  void ToggleBubble();
  void CloseBubble();
  void Report() const;

  Ref<TextRenderer> _written;
  Rules _rules;
  Ref<GenericTooltipDisplay> _bubble;
};
}  // namespace game
