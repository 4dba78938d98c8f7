#pragma once
#include <memory>
#include <span>

#include "engine/core/Math.h"

namespace engine {
class View;

// Draws with OpenGL ES 3. Must be destroyed before the context that was current when it was made.
class Graphics {
 public:
  Graphics();
  ~Graphics();

  // Draws the views one over another into a frame buffer.
  void Draw(std::span<const View> views, unsigned frameBuffer, int width, int height, Colour background);

 private:
  struct Parts;
  const std::unique_ptr<Parts> _parts;
};
}  // namespace engine
