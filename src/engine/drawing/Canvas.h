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

// The window and its graphics card; or, without a display, the card alone, from whose memory pictures are saved.
class Canvas {
 public:
  enum class Kind { Window, Memory };
  // Throws where there is no display or no card.
  explicit Canvas(Kind kind);
  ~Canvas();
  Canvas(const Canvas&) = delete;

  // Shows what the cameras see now, and waits until the screen has taken it.
  void Show();
  // The same as a PNG file. False, with a log line, where it cannot be written.
  bool Save(const std::filesystem::path& file);

  // Tells the engine what happened to the window: touches, keys, a new size, sleep, the end. Once the engine knows that
  // it sleeps, this waits until something happens.
  void ReadEvents();

 private:
  bool Open(int samples, bool shows);
  void Look();  // what the cameras see
  void Draw(unsigned frameBuffer, int width, int height);
  bool MayRest();
  // Draws as finely as the game has asked for, whatever the window's size.
  const Target& DrawTarget();
  void Read(const SDL_Event& event);
  void FollowKeyboard();
  void Write(const SDL_Keysym& key);
  void FitScreen();
  Vec2 WindowSize() const;

  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  std::unique_ptr<Graphics> _graphics;
  std::unique_ptr<Target> _target;
  std::vector<View> _views;
  size_t _viewCount = 0;
  std::vector<Vec3> _places, _lastPlaces;  // of all that was seen
  double _lastTouch = 0;
  bool _rests = false;
  bool _isSmooth = false;  // the window itself joins several samples to each pixel
  bool _sleeps = false;
};
}  // namespace engine
