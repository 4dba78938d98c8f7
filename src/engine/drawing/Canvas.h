#pragma once
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/drawing/View.h"

struct SDL_Window;
union SDL_Event;
struct SDL_Keysym;

namespace engine {
class Graphics;
class Target;

// A window, or without a display a picture in memory, and the graphics card that draws into it.
class Canvas {
 public:
  enum class Kind { Window, Memory };
  // Throws if there is no display or no card.
  explicit Canvas(Kind kind);
  ~Canvas();
  Canvas(const Canvas&) = delete;

  // Shows what the cameras see now, and waits until the screen has taken it.
  void Show();
  // Saves what the cameras see now as a PNG file. Returns false, with a log line, if it cannot be written.
  bool Save(const std::filesystem::path& file);

  // Tells the engine what happened to the window: touches, keys, a new size, sleep, the end. While the window is
  // minimised, this waits until something happens; by then the game was told that it sleeps.
  void ReadEvents();

 private:
  bool Open(int samples, bool shows);
  void Look();  // collects what the cameras see
  void Draw(unsigned frameBuffer, int width, int height);
  bool MayRest();
  // Draws at the resolution that the game has asked for, whatever the window's size.
  const Target& DrawTarget();
  void Read(const SDL_Event& event);
  void FollowKeyboard();
  void Write(const SDL_Keysym& key);
  void FitScreen();
  void DescribeDisplay();
  Vec2 WindowSize() const;

  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  unsigned _frameBuffer = 0;  // of the window, which is not 0 on an iPhone
  std::unique_ptr<Graphics> _graphics;
  std::unique_ptr<Target> _target;
  std::vector<View> _views;
  size_t _viewCount = 0;
  std::vector<Vec3> _places, _lastPlaces;  // where all that is seen stands, in this picture and the last one
  double _lastTouch = 0;
  bool _rests = false;
  bool _isSmooth = false;  // the window itself is multisampled
  bool _sleeps = false;
};
}  // namespace engine
