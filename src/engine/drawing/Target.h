#pragma once

namespace engine {
// Memory of the graphics card that is drawn into instead of the window, as smooth as the window.
class Target {
 public:
  Target(int width, int height);
  ~Target();
  Target(const Target&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  unsigned FrameBuffer() const { return _drawn; }
  // Joins the samples of each pixel, and makes the result what is read or copied from.
  void Finish() const;

 private:
  const int _width, _height;
  unsigned _drawn = 0, _finished = 0;
  unsigned _buffers[3] = {};
};
}  // namespace engine
