#pragma once
#include "engine/scene/Component.h"
#include "engine/tweens/Curve.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Bends the text of its object along a curve, as titles of dialogs are, and keeps it bent when the text, its size or
// the curve changes.
class TextCurve : public Component {
 public:
  const Curve& VertexCurve() const { return _vertexCurve; }
  void SetCurve(Curve curve, float scale);
  float CurveScale() const { return _curveScale; }
  void SetCurveScale(float scale);

  void LateUpdate() override;
  // Bends the text at once, for code that measures it in the same frame.
  void UpdateTextCurve();

 private:
  // Over the width of the text, from 0 to 1.
  Curve _vertexCurve{{{0, 0}, {0.25f, 2}, {0.5f, 0}, {0.75f, 2}, {1, 0}}};
  float _curveScale = 1;
  Ref<TextRenderer> _text;
  unsigned _bentVersion = 0;  // of the text; 0 when it must be bent again
  FIELDS(Component, _vertexCurve, _curveScale)
};
}  // namespace game
