#include "ui/tooltips/TooltipUtils.h"

#include "engine/scene/RectFrame.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
GenericTooltipDisplay& Make(const TooltipRules& rules) {
  if (!DirectionExtensions::IsVertical(rules.DefaultDirection))
    LogManager::LogError(LogTag::Tooltip, "Invalid direction for tooltip: {0}", EnumText(rules.DefaultDirection));
  const bool isYellow = rules.Background == TooltipBackgroundType::Yellow;
  return Instantiate<GenericTooltipDisplay>(
      isYellow ? "GenericTooltip/GenericTooltipYellow" : "GenericTooltip/GenericTooltip", rules.Parent);
}

GenericTooltipDisplay& Finish(GenericTooltipDisplay& tooltip, const TooltipRules& rules, Vec2 size) {
  tooltip.Initialize(rules, size);
  SortingExtensions::SetSortingLayer(tooltip.Object(), SortingLayer::Dialog);
  if (rules.IsMasked)
    for (Renderer* renderer : tooltip.Object().GetAllInTree<Renderer>())
      renderer->SetMaskInteraction(MaskInteraction::VisibleInsideMask);
  return tooltip;
}

TypesetterTemplate& AddText(SceneObject* parent, const std::string& path, const std::string& text, float maxFontSize,
                            Vec2 size) {
  auto& added = Instantiate<TypesetterTemplate>(path, parent);
  TextStyle style = added.Style();
  style.Size = style.AutoSizeMax = maxFontSize;
  added.SetStyle(style);
  added.SetText(text);
  added.Object().Get<RectFrame>()->SetSize(size);
  return added;
}
constexpr const char* TextPath = "GenericTooltip/Helpers/TooltipText";
}  // namespace

GenericTooltipDisplay& TooltipUtils::InitializeTextTooltip(const TooltipRules& rules, const std::string& text,
                                                           const TextLook& look) {
  auto& tooltip = Make(rules);
  AddText(&tooltip.ContentContainer().Object(), TextPath, text, look.MaxFontSize, look.Size - look.Padding * 2.f);
  return Finish(tooltip, rules, look.Size);
}

GenericTooltipDisplay& TooltipUtils::InitializeAutoSizableTextTooltip(const TooltipRules& rules,
                                                                      const std::string& text, const TextLook& look) {
  auto& tooltip = Make(rules);
  const Vec2 room = look.Size - look.Padding * 2.f;
  auto& shown = AddText(&tooltip.ContentContainer().Object(), TextPath, text, look.MaxFontSize, room);
  const Rect taken = shown.Layout().Area;
  constexpr float spare = 0.02f;  // so that it is not wrapped anew
  const Vec2 size = glm::min(room, Vec2(taken.Width, taken.Height) + spare);
  shown.Object().Get<RectFrame>()->SetSize(size);
  return Finish(tooltip, rules, size + look.Padding * 2.f);
}

GenericTooltipDisplay& TooltipUtils::InitializeTextTooltipWithButton(const TooltipRules& rules, const std::string& text,
                                                                     const TextLook& look, Callback<> onClick,
                                                                     Vec2 buttonPositionOffset) {
  const Vec2 size = look.Size - look.Padding * 2.f;
  auto& shown = AddText(nullptr, "GenericTooltip/Helpers/TooltipTextWithButton", text, look.MaxFontSize, size);
  auto& button = *shown.Object().GetInTree<ActionButton>();
  button.AssignAction(std::move(onClick));
  button.Object().SetLocalPosition(Vec3(size / 2.f - buttonPositionOffset, 0));
  const Vec2 more = buttonPositionOffset == Vec2(0) ? Vec2(0.1f, 0.125f) : buttonPositionOffset / 2.f;
  return InitializeDynamicTooltip(rules, {shown.Object().Get<RectFrame>()}, look.Padding + more);
}

GenericTooltipDisplay& TooltipUtils::InitializeButtonTooltip(const TooltipRules& rules,
                                                             const std::vector<TooltipButton>& buttons) {
  constexpr int aboveBalloon = 40;
  constexpr Vec2 buttonSize(3.4f, 1.24f);  // for two words in any language
  std::vector<RectFrame*> column;
  for (const TooltipButton& button : buttons) {
    auto& made = Instantiate<ActionButton>(button.Template);
    made.Object().GetInTree<TypesetterTemplate>()->SetText(FastLocalize::Get(button.Term));
    SortingExtensions::AddSortingOffset(made.Object(), aboveBalloon);
    column.push_back(made.Object().Get<RectFrame>());
    column.back()->SetSize(buttonSize);
  }
  auto& tooltip = InitializeDynamicTooltip(rules, column, {0.25f, 0.28f}, 0.05f);
  for (size_t i = 0; i < buttons.size(); ++i)
    column[i]->Object().Get<ActionButton>()->AssignAction({&tooltip, [&tooltip, action = buttons[i].Action] {
      action();
      tooltip.DestroyTooltip();
    }});
  return tooltip;
}

GenericTooltipDisplay& TooltipUtils::InitializeDynamicTooltip(const TooltipRules& rules,
                                                              const std::vector<RectFrame*>& contentAddOns,
                                                              Vec2 padding, float addOnGap) {
  if (contentAddOns.empty()) LogManager::LogError(LogTag::Tooltip, "Content add ons not provided for dynamic tooltip!");
  auto& tooltip = Make(rules);
  Vec2 size(0, -addOnGap);
  for (const RectFrame* addOn : contentAddOns)
    size = {std::max(size.x, addOn->Size().x), size.y + addOn->Size().y + addOnGap};
  float top = size.y / 2;
  for (const RectFrame* addOn : contentAddOns) {
    addOn->Object().SetParent(&tooltip.ContentContainer().Object(), false);
    addOn->Object().SetLocalPosition({0, top - addOn->Size().y / 2, 0});
    top -= addOn->Size().y + addOnGap;
  }
  return Finish(tooltip, rules, contentAddOns.empty() ? Vec2(2, 1) : size + padding * 2.f);
}

RectFrame& TooltipUtils::CreateTextTooltipContentAddOn(const std::string& text, float maxFontSize, Vec2 size) {
  return *AddText(nullptr, TextPath, text, maxFontSize, size).Object().Get<RectFrame>();
}
}  // namespace game
