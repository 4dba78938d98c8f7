#pragma once

namespace engine {
// A frame buffer in the memory of the graphics card, used instead of the window's. It is multisampled for smooth edges.
class Target {
 public:
  Target(int width, int height);
  ~Target();
  Target(const Target&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  unsigned FrameBuffer() const { return _drawn; }
  // Joins the samples of each pixel, and binds the result to be read.
  void Finish() const;

 private:
  const int _width, _height;
  unsigned _drawn = 0, _finished = 0;
  unsigned _buffers[3] = {};
};
}  // namespace engine
