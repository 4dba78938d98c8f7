#include "engine/drawing/Drawing.h"

#include "engine/core/Log.h"
#include "engine/drawing/Canvas.h"

namespace engine {
Drawing::Drawing() = default;
Drawing::~Drawing() = default;

void Drawing::OpenWindow() {
  try {
    _window = std::make_unique<Canvas>(Canvas::Kind::Window);
  } catch (const std::exception& error) {
    throw NoDisplay(error.what());
  }
}

bool Drawing::SavePicture(const std::filesystem::path& file) {
  if (_window) return _window->Save(file);
  if (!_memory && !_cannotDraw) try {
      _memory = std::make_unique<Canvas>(Canvas::Kind::Memory);
    } catch (const std::exception& error) {
      Log::Error("no pictures can be drawn here: {}", error.what());
      _cannotDraw = true;
    }
  return _memory && _memory->Save(file);
}
}  // namespace engine
