#include "social/reports/ReportableText.h"

#include "database/dao/GeneralDao.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "social/reports/UserGeneratedContentReportService.h"

namespace game {
COMPONENT(ReportableText);

ReportableText& ReportableText::Make(TextRenderer& text, Rules rules) {
  text.Object().GetOrAdd<BoxCollider>();
  auto& made = text.Object().GetOrAdd<ReportableText>();
  made.CloseBubble();  // the bubble may be about somebody else
  made.SetText(text);
  made._written = &text;
  made._rules = std::move(rules);
  made.AssignClickAction({&made, [&made] { made.ToggleBubble(); }});
  return made;
}
void ReportableText::Remove(TextRenderer& text) {
  auto* made = text.Object().Get<ReportableText>();
  if (!made) return;
  SceneObject::DestroyNow(*made);
  SceneObject::DestroyNow(*text.Object().Get<BoxCollider>());
}

void ReportableText::SetPreciseColliderSize() {
  constexpr float spare = 1.1f;
  const Rect words = _written->Layout().Ink;
  auto& collider = *Object().Get<BoxCollider>();
  collider.SetSize(Vec3(words.Width, words.Height, 0) * spare);
  collider.SetCenter(Vec3(words.Centre(), 0));
}

void ReportableText::ToggleBubble() {
  _rules.AdditionalAction();
  std::vector<TooltipButton> buttons = _rules.SideButtons;
  if (GeneralDao::Instance().UGCEnabled())
    buttons.insert(buttons.begin(), {"report", {this, [this] { Report(); }}, "Kit/ButtonRedSmall"});
  if (buttons.empty()) return;
  const Vec3 middle = Object().ToWorld(Object().Get<BoxCollider>()->Center());
  auto& bubble = TooltipUtils::InitializeButtonTooltip(
      {.SourceInteractable = this, .Parent = Object().Parent(), .TargetPoint = middle}, buttons);
  constexpr int aboveTheList = 100;  // and the rows that are pinned over it
  bubble.SetSorting(_written->Layer(), _written->Order() + aboveTheList);
  bubble.Show(false);
  _bubble = &bubble;
}
void ReportableText::CloseBubble() {
  if (_bubble) _bubble->DestroyTooltip();
}
void ReportableText::Report() const {
  if (_rules.ReportAction) return _rules.ReportAction();
  UserGeneratedContentReportService::ShowReportPage(_rules.ReportType, _rules.GetIdentifier(), _written->Text());
}
}  // namespace game
