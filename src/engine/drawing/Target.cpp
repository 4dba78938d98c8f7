/*
 * Keeps two frame buffers: a multisampled one with depth and stencil to draw into, and a plain one
 * for the result. Finish copies the first into the second, which joins the samples.
 */
#include "engine/drawing/Target.h"

#include <GLES3/gl3.h>

namespace engine {
static constexpr int Samples = 4;

Target::Target(int width, int height) : _width(width), _height(height) {
  glGenFramebuffers(1, &_drawn);
  glGenFramebuffers(1, &_finished);
  glGenRenderbuffers(3, _buffers);
  int shown = 0;  // an iPhone shows the buffer that is bound
  // Attaching below binds other render buffers, so the bound one is remembered and put back at the
  // end.
  glGetIntegerv(GL_RENDERBUFFER_BINDING, &shown);
  const auto attach = [&](unsigned frameBuffer, unsigned place, unsigned buffer, unsigned format, int samples) {
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
  };
  attach(_drawn, GL_COLOR_ATTACHMENT0, _buffers[0], GL_RGBA8, Samples);
  attach(_drawn, GL_DEPTH_STENCIL_ATTACHMENT, _buffers[1], GL_DEPTH24_STENCIL8, Samples);
  attach(_finished, GL_COLOR_ATTACHMENT0, _buffers[2], GL_RGBA8, 0);
  glBindRenderbuffer(GL_RENDERBUFFER, unsigned(shown));
}
Target::~Target() {
  glDeleteFramebuffers(1, &_drawn);
  glDeleteFramebuffers(1, &_finished);
  glDeleteRenderbuffers(3, _buffers);
}

void Target::Finish() const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _drawn);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _finished);
  // Joining samples needs the same rectangle on both sides; this copy cannot scale.
  glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  // Cards that draw tile by tile need not keep these.
  constexpr unsigned done[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
  // Only after the copy may the samples be dropped. Their content is undefined from here on, so
  // the next picture must not build on it.
  glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, done);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _finished);
}
}  // namespace engine
