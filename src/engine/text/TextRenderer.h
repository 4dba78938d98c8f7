#pragma once
#include "engine/drawing/DrawList.h"
#include "engine/drawing/Renderer.h"
#include "engine/text/TextLayout.h"

namespace engine {
class Font;
class RectFrame;

// Four colours that blend over each line.
struct CornerColours : Record {
  Colour TopLeft, TopRight, BottomLeft, BottomRight;
  FIELDS(Record, TopLeft, TopRight, BottomLeft, BottomRight)
};

// The characters of a text that are drawn at once, because they share a page of pictures.
struct TextMesh {
  std::shared_ptr<Texture> Page;
  bool IsSprites = false;  // not characters of a font
  std::vector<FlatCorner> Corners;
};

// A text, laid out in the RectFrame of its object. It is measured the same with and without a screen, and laid out
// again only when it is asked for or drawn after a change. Its material gives the font and its look; see
// content/Fonts/.
class TextRenderer : public Renderer {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  const TextStyle& Style() const { return _style; }
  void SetStyle(const TextStyle& style);

  // Paints the characters anew and leaves them where they are, also when game code has moved them.
  engine::Colour Colour() const { return _colour; }
  void SetColour(engine::Colour colour);
  float Alpha() const { return _colour.A; }
  void SetAlpha(float alpha) { SetColour(_colour.WithAlpha(alpha)); }
  // Multiplied with the colour while it is switched on.
  const CornerColours& Gradient() const { return _gradient; }
  void SetGradient(const CornerColours& gradient);
  bool HasGradient() const { return _hasGradient; }
  void SetHasGradient(bool on);

  // The text as it is now.
  const TextLayout& Layout() const;
  // Another text in the same rectangle, without showing it.
  TextLayout LayoutOf(const std::string& text) const;
  // The size of the text if no line is wrapped.
  Vec2 PreferredSize() const;
  // Grows with every change of the text's shape. Keep the last one seen to notice changes.
  unsigned Version() const;

  // Game code may move and recolour characters. Its work stays until the next change of shape or until ForceLayout,
  // which puts every character back to its place. A new colour or gradient of the text also replaces its colours.
  const std::vector<TextMesh>& Meshes() const;
  std::vector<TextMesh>& EditMeshes();
  void ForceLayout() { _isLaidOut = false; }

  // With a material that has `_Masked` set, the text is seen only inside masks.
  engine::MaskInteraction MaskInteraction() const override;
  // The box around the drawn shapes, also where game code has moved them.
  Bounds LocalBounds() const override;
  void Draw(DrawList& list) const override;
  std::shared_ptr<Material> PlainMaterial() const override;

 private:
  void Change();
  void Refresh() const;
  void BuildMeshes() const;
  void Paint() const;
  void BuildEdges() const;

  std::string _text;
  TextStyle _style;
  engine::Colour _colour;
  CornerColours _gradient;
  bool _hasGradient = false;

  // What was made from the fields above, and the rectangle and look for which it was made.
  mutable unsigned _version = 1;
  mutable Ref<RectFrame> _frame;
  mutable Rect _room;
  mutable std::shared_ptr<Material> _look;
  mutable std::shared_ptr<Font> _font;
  mutable TextLayout _layout;
  mutable std::vector<TextMesh> _meshes;
  mutable std::vector<std::vector<FlatCorner>> _edges;  // the same characters again, for outlines below all of them
  mutable bool _isLaidOut = false, _hasMeshes = false, _isPainted = false, _hasEdges = false, _isEdited = false;
  FIELDS(Renderer, _text, _style, _colour, _gradient, _hasGradient)
};
}  // namespace engine
