#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {
class SceneObject;

// The default size of a picture on this object: that of its RectFrame or, without one, the picture's own.
Vec2 NaturalSize(const Sprite& sprite, const SceneObject& object);
// Draws the picture with its pivot at the origin.
void DrawSprite(DrawList& list, const Sprite& sprite, Vec2 size, Colour colour, bool flipX = false);

// Shows a picture of an atlas. Its size is the one that was set, else that of the object's RectFrame, else the
// picture's own. When a picture with cuts is stretched, its corners keep their size.
class SpriteRenderer : public Renderer {
 public:
  const std::shared_ptr<engine::Sprite>& Sprite() const { return _sprite; }
  void SetSprite(std::shared_ptr<engine::Sprite> sprite) { _sprite = std::move(sprite); }
  engine::Colour Colour() const { return _colour; }
  void SetColour(engine::Colour colour) { _colour = colour; }
  float Alpha() const { return _colour.A; }
  void SetAlpha(float alpha) { _colour.A = alpha; }
  bool FlipX() const { return _flipX; }
  void SetFlipX(bool flip) { _flipX = flip; }

  Vec2 Size() const;
  void SetSize(Vec2 size) { _size = size; }

  Bounds LocalBounds() const override;
  void Draw(DrawList& list) const override;

 private:
  std::shared_ptr<engine::Sprite> _sprite;
  engine::Colour _colour;
  bool _flipX = false;
  Vec2 _size{-1};  // negative until somebody sets it
  FIELDS(Renderer, _sprite, _colour, _flipX, _size)
};
}  // namespace engine
