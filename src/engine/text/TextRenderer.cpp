/*
 * Shows a text by turning it into quads in steps, each kept until something it rests on changes.
 * Layout places the characters, BuildMeshes cuts their pictures into meshes by page, Paint colours
 * the corners, and BuildEdges copies them for the outline. A flag for each step says whether its
 * result still holds, and redoing a step clears the flag of the next. Changes of text, style,
 * rectangle or font start from the layout, changes of colour from Paint. The missing steps are
 * done when somebody asks for a result, not in the setters.
 */
#include "engine/text/TextRenderer.h"

#include <algorithm>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/Fonts.h"
#include "engine/text/Typesetter.h"

namespace engine {
COMPONENT(TextRenderer);

namespace {
constexpr float Lean = 0.2f;  // of italics, for each unit above the baseline
// Added to a place on the texture, this tells the shader to draw the outline.
constexpr float EdgeMark = 2;

// The picture of a character: where it lies on which page, and its corners around the pen.
struct Cutting {
  std::shared_ptr<Texture> Page;
  Rect Area;
  Vec2 Low, High;
};
// A sprite fills the box that the layout gave its character; without a picture the box shows the
// placeholder.
Cutting CutSprite(const TextCharacter& character) {
  if (!character.Mark.Sprite || !character.Mark.Sprite->Picture)
    return {Texture::Placeholder(), {0, 0, 1, 1}, character.BottomLeft, character.TopRight};
  const Sprite& sprite = *character.Mark.Sprite->Picture;
  const auto& page = sprite.PageTexture();
  // One empty pixel on each side smooths its outline.
  const Vec2 pageSize(page->Width(), page->Height()), size(sprite.Area.Width, sprite.Area.Height);
  // The size of one sprite pixel in units: 32 pixels across 1.6 units give 0.05. Picture and quad
  // both grow by a pixel on each side, so the sprite itself keeps its size and place.
  const Vec2 rim = (character.TopRight - character.BottomLeft) / size;
  const Vec2 corner = (Vec2(sprite.Area.X, sprite.Area.Y) - 1.f) / pageSize, share = (size + 2.f) / pageSize;
  return {page, {corner.x, corner.y, share.x, share.y}, character.BottomLeft - rim, character.TopRight + rim};
}
Cutting CutGlyph(const TextCharacter& character) {
  const GlyphPicture& picture = Fonts::Instance().Pages.Find(*character.Shape, character.Mark.Bold);
  const Vec2 pen(character.Origin, character.Baseline);
  return {picture.Page, picture.Area, pen + picture.Low * character.Scale, pen + picture.High * character.Scale};
}
}  // namespace

void TextRenderer::Change() {
  ++_version;
  _isLaidOut = false;
}
void TextRenderer::SetText(std::string_view text) {
  if (text == _text) return;
  _text = text;
  Change();
}
void TextRenderer::SetStyle(const TextStyle& style) {
  _style = style;
  Change();
}
// Colours move nothing, so layout and meshes stay, and so do edited positions.
void TextRenderer::SetColour(engine::Colour colour) {
  if (colour == _colour) return;
  _colour = colour;
  _isPainted = false;
}
void TextRenderer::SetGradient(const CornerColours& gradient) {
  _gradient = gradient;
  _isPainted = false;
}
void TextRenderer::SetHasGradient(bool on) {
  _hasGradient = on;
  _isPainted = false;
}

std::shared_ptr<Material> TextRenderer::PlainMaterial() const {
  return Fonts::Instance().DefaultMaterial();
}

MaskInteraction TextRenderer::MaskInteraction() const {
  static const Property masked("_Masked");
  const auto& look = SharedMaterial();
  return look && look->GetFloat(masked) != 0 ? engine::MaskInteraction::VisibleInsideMask : Renderer::MaskInteraction();
}

// Nobody tells the text when its rectangle or its font changes, so it looks for itself.
void TextRenderer::Refresh() const {
  if (!_frame) _frame = Object().Get<RectFrame>();
  const Rect room = _frame ? _frame->LocalRect() : Rect();
  const auto& look = SharedMaterial() ? SharedMaterial() : Fonts::Instance().DefaultMaterial();
  std::shared_ptr<Font> font = _font;
  // The font is asked for only when the material has changed; `_look` is set on the way.
  if (look != _look) font = Fonts::Instance().FontOf(*(_look = look));
  if (room == _room && font == _font) return;
  _room = room;
  _font = std::move(font);
  ++_version;
  _isLaidOut = false;
}
// Refreshes first, or a change of rectangle or font would not show in the number.
unsigned TextRenderer::Version() const {
  Refresh();
  return _version;
}

const TextLayout& TextRenderer::Layout() const {
  Refresh();
  if (!std::exchange(_isLaidOut, true)) {
    Typesetter(_text, _style, _font.get()).LayOut(_room, _layout);
    // The meshes belong to the old layout, so edits to them are lost here.
    _hasMeshes = _isEdited = false;
  }
  return _layout;
}
TextLayout TextRenderer::LayoutOf(const std::string& text) const {
  Refresh();
  return Typesetter(text, _style, _font.get()).LayOut(_room);
}
// Lays the text out once more without wrapping, at the size that auto-size chose, and leaves the
// kept layout alone.
Vec2 TextRenderer::PreferredSize() const {
  TextStyle style = _style;
  style.Size = Layout().Size;
  style.AutoSize = style.Wraps = false;
  const Rect area = Typesetter(_text, style, _font.get()).LayOut(_room).Area;
  return {area.Width, area.Height};
}

const std::vector<TextMesh>& TextRenderer::Meshes() const {
  Layout();
  if (!std::exchange(_hasMeshes, true)) {
    BuildMeshes();
    _isPainted = false;
  }
  if (!std::exchange(_isPainted, true)) {
    Paint();
    _hasEdges = false;
  }
  return _meshes;
}
std::vector<TextMesh>& TextRenderer::EditMeshes() {
  Meshes();
  // The caller changes the corners after this returns, so the next Draw must copy them anew for
  // the outline, and the bounds are measured from them.
  _hasEdges = false;
  _isEdited = true;
  return _meshes;
}

// Meshes that the new text does not need stay empty, for the next one.
void TextRenderer::BuildMeshes() const {
  for (TextMesh& mesh : _meshes) mesh.Corners.clear();
  for (const TextLine& line : _layout.Lines) {
    const auto begin = _layout.Characters.begin() + line.First, end = begin + line.Count;
    // Starts the wrong way round, so that the visible shapes, not the full line height, set the
    // range that the gradient spans.
    float bottom = line.Ascender, top = line.Descender;
    for (auto character = begin; character != end; ++character) {
      if (!character->IsVisible) continue;
      bottom = std::min(bottom, character->BottomLeft.y);
      top = std::max(top, character->TopRight.y);
    }
    const Vec2 lineCorner(line.Left, bottom), lineSize(line.Right - line.Left, top - bottom);
    for (auto character = begin; character != end; ++character) {
      if (!character->IsVisible) continue;
      const bool isSprite = !character->Shape;  // or a block for what no font has
      const auto [page, area, low, high] = isSprite ? CutSprite(*character) : CutGlyph(*character);
      auto mesh = std::find_if(_meshes.begin(), _meshes.end(), [&page](const TextMesh& known) {
        return known.Page == page && known.Corners.size() < MostCorners;
      });
      if (mesh == _meshes.end()) mesh = _meshes.insert(mesh, {page, isSprite, {}});
      if (mesh->Corners.empty()) mesh->Corners.reserve(std::min(4 * _layout.Characters.size(), MostCorners));
      // Indices rather than pointers, because both vectors may still move as they grow.
      character->Mesh = int(mesh - _meshes.begin());
      character->FirstVertex = int(mesh->Corners.size());
      for (const Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        Vec2 place = glm::mix(low, high, share);
        // Taken before the slant, so that italics do not shift the gradient.
        const Vec2 across = (place - lineCorner) / lineSize;
        // A corner 0.5 above the baseline moves right by 0.1; one below it moves left.
        if (character->Mark.Italic) place.x += (place.y - character->Baseline) * Lean;
        mesh->Corners.push_back(
            {Vec3(place, 0), {area.X + area.Width * share.x, area.Y + area.Height * (1 - share.y)}, across, {}});
      }
    }
  }
}

void TextRenderer::Paint() const {
  const auto multiply = [](engine::Colour a, engine::Colour b) {
    return engine::Colour{a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A};
  };
  for (const TextCharacter& character : _layout.Characters) {
    if (!character.IsVisible) continue;
    engine::Colour plain = _colour;
    // Of the text's colour, a sprite takes only the alpha.
    if (character.Mark.Sprite) plain = engine::Colour().WithAlpha(_colour.A);
    // A colour tag takes the place of the text's colour, but the alphas multiply: 0.5 in a text of
    // 0.5 gives 0.25.
    if (character.Mark.Paint) plain = multiply(*character.Mark.Paint, engine::Colour().WithAlpha(_colour.A));
    FlatCorner* const corners = &_meshes[size_t(character.Mesh)].Corners[size_t(character.FirstVertex)];
    for (FlatCorner* corner = corners; corner != corners + 4; ++corner) {
      engine::Colour colour = plain;
      // Blends along the bottom and the top edge, then between the two by height.
      if (_hasGradient && !character.Mark.Sprite)
        colour = multiply(plain, Lerp(Lerp(_gradient.BottomLeft, _gradient.BottomRight, corner->Across.x),
                                      Lerp(_gradient.TopLeft, _gradient.TopRight, corner->Across.x), corner->Across.y));
      corner->Colour = colour.Bytes();
    }
  }
}

void TextRenderer::BuildEdges() const {
  _edges.resize(_meshes.size());
  for (size_t i = 0; i < _meshes.size(); ++i) {
    // Sprites get no outline; their entry stays so that the indices match `_meshes`.
    if (_meshes[i].IsSprites) continue;
    _edges[i] = _meshes[i].Corners;
    // Places from 0 to 1 on the page become 2 to 3, which no plain corner has.
    for (FlatCorner& corner : _edges[i]) corner.Texture.x += EdgeMark;
  }
}

Bounds TextRenderer::LocalBounds() const {
  const Rect& ink = Layout().Ink;
  Bounds bounds;
  // Without edits the layout's ink is enough, and no meshes have to be built.
  if (_isEdited) {
    for (const TextMesh& mesh : _meshes)
      for (const FlatCorner& corner : mesh.Corners) bounds.Add(corner.Position);
  } else if (ink != Rect()) {
    bounds.Add({ink.X, ink.Y, 0});
    bounds.Add({ink.Right(), ink.Top(), 0});
  }
  return bounds;
}

// Outlines lie below all characters, or each would cover a part of the one before it.
void TextRenderer::Draw(DrawList& list) const {
  if (_colour.A <= 0) return;
  Meshes();
  // Must follow Meshes, which clears the flag when it paints.
  if (!std::exchange(_hasEdges, true)) BuildEdges();
  for (size_t i = 0; i < _meshes.size(); ++i)
    if (!_meshes[i].IsSprites) list.Add(_edges[i], IndicesOfQuads(_edges[i].size()), _meshes[i].Page);
  // Sprites need the base class's material, named in full because this class's own PlainMaterial
  // returns the one for fonts.
  for (const auto& [page, isSprites, corners] : _meshes)
    list.Add(corners, IndicesOfQuads(corners.size()), page, isSprites ? Renderer::PlainMaterial() : nullptr);
}
}  // namespace engine
