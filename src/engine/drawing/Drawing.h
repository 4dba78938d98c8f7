#pragma once
#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/core/Single.h"
#include "engine/scene/AwakeList.h"

namespace engine {
class Camera;
class Canvas;
class Renderer;
class SortingGroup;
class SpriteMask;

struct NoDisplay : std::runtime_error {
  using runtime_error::runtime_error;
};

// All that can be seen, and where it is shown.
class Drawing : public Single<Drawing> {
 public:
  Drawing();
  ~Drawing();

  // Throws NoDisplay.
  void OpenWindow();
  Canvas* Window() const { return _window.get(); }
  // Saves what the cameras see now as a PNG file of the screen's size. Needs no window. Returns false, with a log line,
  // if it cannot be drawn or written.
  bool SavePicture(const std::filesystem::path& file);

  // What the last picture has cost the graphics card.
  struct {
    int Draws = 0;
    int64_t Triangles = 0;
    int64_t TextureBytes = 0;  // in the memory of a card that takes compressed pictures
  } Costs;

  AwakeList<Renderer> Renderers;
  AwakeList<Camera> Cameras;
  AwakeList<SpriteMask> Masks;
  AwakeList<SortingGroup> Groups;

 private:
  std::unique_ptr<Canvas> _window, _memory;
  bool _cannotDraw = false;
};
}  // namespace engine
