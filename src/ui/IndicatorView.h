#pragma once
#include <string_view>

#include "engine/scene/Component.h"
#include "foundation/visuals/SortingData.h"

namespace game {
class RecolorController;
class TypesetterTemplate;

enum class IndicatorContentType { Count, ExclamationMark };
enum class IndicatorColorType { Red, Green };

// What a badge says: red asks for attention, green counts what can be taken.
struct IndicatorData {
  IndicatorContentType ContentType = IndicatorContentType::Count;
  IndicatorColorType Color = IndicatorColorType::Red;
  int Count = 0;
  bool Enabled = true;

  static constexpr IndicatorData Off() { return {.Enabled = false}; }
  static constexpr IndicatorData RedExclamation() { return {.ContentType = IndicatorContentType::ExclamationMark}; }
  static constexpr IndicatorData GreenExclamation() {
    return {IndicatorContentType::ExclamationMark, IndicatorColorType::Green};
  }
  static constexpr IndicatorData GreenCount(int count) {
    return {IndicatorContentType::Count, IndicatorColorType::Green, count};
  }
};

// The small round badge at the corner of a button or tile: Kit/Indicator.
class IndicatorView : public Component {
 public:
  void SetIndicatorState(const IndicatorData& data);
  void Hide() { SetIndicatorState(IndicatorData::Off()); }
  // Draws the lowest part of the badge at this order; the other parts keep their distance above it.
  void SetSorting(SortingData sorting);

 private:
  Ref<RecolorController> _indicatorRecolorController;
  Ref<TypesetterTemplate> _text;
  FIELDS(Component, _indicatorRecolorController, _text)
};
}  // namespace game
