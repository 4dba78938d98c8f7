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
    std::vector<TooltipButton> SideButtons = {};                      // shown even if reports are switched off
    Callback<> AdditionalAction = {};                                 // on every tap, before the bubble comes
    Callback<> ReportAction = {};                                     // replaces the page on which the player reports
  };
  // To be called again when a row shows another player.
  static ReportableText& Make(TextRenderer& text, Rules rules);
  // To be called before a row goes back to its pool.
  static void Remove(TextRenderer& text);

  // Limits touches to the words as they are now, instead of the text's whole rectangle.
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
