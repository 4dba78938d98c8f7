#pragma once
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Single.h"

namespace engine {
class Camera;
class Canvas;
class Renderer;
class SortingGroup;
class SpriteMask;

struct NoDisplay : std::runtime_error {
  using runtime_error::runtime_error;
};

// The components of one class that are awake, without a search through the scene.
template <class T>
class AwakeList {
 public:
  // Each component calls this in its `Enabled`, and may do so again and again.
  void Add(T& component) {
    if (component.IsListed) return;
    component.IsListed = true;
    // Where nothing is ever drawn nobody else tidies up.
    if (_all.size() == _all.capacity()) Tidy();
    _all.push_back(&component);
  }
  // In the order in which they woke up.
  const std::vector<Ref<T>>& Tidy() {
    std::erase_if(_all, [](const Ref<T>& entry) {
      T* component = entry.Get();
      return !component || !(component->IsListed = component->IsAwake());
    });
    return _all;
  }

 private:
  std::vector<Ref<T>> _all;
};

// All that can be seen, and where it is shown.
class Drawing : public Single<Drawing> {
 public:
  Drawing();
  ~Drawing();

  // Throws NoDisplay.
  void OpenWindow();
  Canvas* Window() const { return _window.get(); }
  // What the cameras see now, as a PNG file of the screen's size. Needs no window. False, with a log line, where it
  // cannot be drawn or written.
  bool SavePicture(const std::filesystem::path& file);

  AwakeList<Renderer> Renderers;
  AwakeList<Camera> Cameras;
  AwakeList<SpriteMask> Masks;
  AwakeList<SortingGroup> Groups;

 private:
  std::unique_ptr<Canvas> _window, _memory;
  bool _cannotDraw = false;
};
}  // namespace engine
