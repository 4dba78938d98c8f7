/*
 * Paints a frame from a list of views, each over the ones before it, into one frame buffer. For
 * each view, Draw lets the solid pass prepare, clears, draws the solid things and then blends the
 * flat batches over them. One pair of buffers and one vertex layout serve all views and are
 * refilled for each. Programs are built when a shader is first needed and then kept. The stencil
 * holds the masks of the latest masked batch, and DrawnMasks records which these are, so that
 * neighbouring batches with the same masks share them.
 */
#include "engine/drawing/Graphics.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/drawing/CardTextures.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/SolidPass.h"
#include "engine/drawing/View.h"

namespace engine {
namespace {
// Colours leave here multiplied by their alpha, as the blend function in DrawFlat expects: white
// at alpha 0.5 becomes 0.5 in all four channels. The locations 0 to 3 must match the calls of
// `input` in Parts().
constexpr char FlatCorners[] = R"(
layout(location = 0) in vec3 Place;
layout(location = 1) in vec2 OnTexture;
layout(location = 2) in vec2 OnWhole;
layout(location = 3) in vec4 Colour;
uniform mat4 ToScreen;
out vec2 At;
out vec2 Across;
out vec4 Tint;
void main() {
  gl_Position = ToScreen * vec4(Place, 1.0);
  At = OnTexture;
  Across = OnWhole;
  Tint = vec4(Colour.rgb * Colour.a, Colour.a);
}
)";
}  // namespace

struct Graphics::Parts {
  Parts();
  ~Parts();
  void DrawFlat(const View& view);
  void PrepareCovered(const View& view);
  void DrawMasks(const View& view, const View::Batch& batch);
  Program& Begin(const View& view, const Shader& shader);
  void DrawTriangles(const View::Batch& batch);

  CardTextures Textures;
  SolidPass Solid;
  // The key is the shader's address, so a shader must stay where it is. Adding a program leaves
  // references to the others valid.
  std::unordered_map<const Shader*, Program> Programs;
  unsigned Corners = 0, Indices = 0, Layout = 0;
  int Width = 0, Height = 0;
  // Which masks stand in the stencil.
  std::vector<size_t> DrawnMasks;
};

Graphics::Parts::Parts() {
  glGenBuffers(1, &Corners);
  glGenBuffers(1, &Indices);
  glGenVertexArrays(1, &Layout);
  // The layout must be bound first: it remembers the index buffer bound below, and for each input
  // the corner buffer bound at that moment.
  glBindVertexArray(Layout);
  glBindBuffer(GL_ARRAY_BUFFER, Corners);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Indices);
  // Only bytes are normalised, so a colour byte of 255 reaches the shader as 1.0.
  const auto input = [](unsigned number, int count, unsigned type, size_t offset) {
    glEnableVertexAttribArray(number);
    glVertexAttribPointer(number, count, type, type == GL_UNSIGNED_BYTE, sizeof(FlatCorner),
                          reinterpret_cast<const void*>(offset));
  };
  input(0, 3, GL_FLOAT, offsetof(FlatCorner, Position));
  input(1, 2, GL_FLOAT, offsetof(FlatCorner, Texture));
  input(2, 2, GL_FLOAT, offsetof(FlatCorner, Across));
  input(3, 4, GL_UNSIGNED_BYTE, offsetof(FlatCorner, Colour));
}
Graphics::Parts::~Parts() {
  glDeleteBuffers(1, &Corners);
  glDeleteBuffers(1, &Indices);
  glDeleteVertexArrays(1, &Layout);
}

Graphics::Graphics() : _parts(std::make_unique<Parts>()) {}
Graphics::~Graphics() = default;

void Graphics::Draw(std::span<const View> views, unsigned frameBuffer, int width, int height, Colour background) {
  Parts& parts = *_parts;
  Drawing::Instance().Costs = {};
  parts.Width = width;
  parts.Height = height;
  bool isFirst = true;
  for (const View& view : views) {
    parts.Solid.Prepare(view, width, height);
    // Bound again for each view, so that nothing depends on what Prepare leaves bound.
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glViewport(0, 0, width, height);
    // glClear respects the depth mask, which DrawFlat switched off for the view before. Without
    // this line the old depths would stay.
    glDepthMask(true);
    glClearColor(background.R, background.G, background.B, 1);
    // Only the first view clears the colour; later ones keep the picture below them but start with
    // fresh depth and stencil.
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (isFirst ? GL_COLOR_BUFFER_BIT : 0));
    isFirst = false;
    parts.Solid.Draw(view, width, height, parts.Textures);
    parts.DrawFlat(view);
    parts.PrepareCovered(view);
  }
  // Comes after the loop, when every view has bound what it needs.
  parts.Textures.ForgetUnused();
  Drawing::Instance().Costs.TextureBytes = parts.Textures.Bytes();
  parts.Solid.ForgetUnused();
}

Program& Graphics::Parts::Begin(const View& view, const Shader& shader) {
  auto known = Programs.find(&shader);
  if (known == Programs.end())
    known = Programs.try_emplace(&shader, std::string(shader.Name), FlatCorners, shader.PixelCode()).first;
  known->second.Begin(view, Width, Height);
  return known->second;
}

void Graphics::Parts::DrawFlat(const View& view) {
  if (view.Batches.empty()) return;
  glEnable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // Flat batches are tested against the depth of solid things but leave none of their own, so
  // among themselves the order of the list decides.
  glDepthMask(false);
  glDepthFunc(GL_LEQUAL);
  // This also brings back the index buffer, which therefore needs no binding of its own before it
  // is filled.
  glBindVertexArray(Layout);
  glBindBuffer(GL_ARRAY_BUFFER, Corners);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(view.Corners.size() * sizeof(FlatCorner)), view.Corners.data(),
               GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(view.Indices.size() * sizeof(uint32_t)), view.Indices.data(),
               GL_STREAM_DRAW);
  // Draw has just cleared the stencil, and mask numbers count within one view, so the list of the
  // view before must not match.
  DrawnMasks.clear();
  for (const View::Batch& batch : view.Batches) {
    // Must come before Begin, because drawing masks switches to another program.
    if (batch.Masking != MaskInteraction::None) DrawMasks(view, batch);
    const Shader& shader = batch.Look->Code().Fitting(Shader::Kind::Flat);
    Program& program = Begin(view, shader);
    program.SetInputs(shader, batch.Look->Values(), *batch.Overrides, Textures);
    program.Set("Area", batch.Area);
    DrawTriangles(batch);
    glDisable(GL_STENCIL_TEST);
  }
}

// While a picture covers a new scene that is being built, each frame prepares one more of the scene's textures and
// programs. Otherwise all of them would be due in the frame in which the picture disappears.
void Graphics::Parts::PrepareCovered(const View& view) {
  for (const View::Batch& batch : view.Covered) {
    const Shader& shader = batch.Look->Code().Fitting(Shader::Kind::Flat);
    // An unmasked batch names its own shader twice, so that one check serves both cases.
    const Shader& mask = batch.Masking == MaskInteraction::None ? shader : *Shader::Find("Mask");
    const bool hasPrograms = Programs.contains(&shader) && Programs.contains(&mask);
    if (hasPrograms && (!batch.Picture || Textures.Holds(batch.Picture))) continue;
    Begin(view, mask);
    Begin(view, shader);
    if (batch.Picture) Textures.Bind(PictureUnit, batch.Picture);
    // One incomplete batch for each call; the next frame skips it and goes on to the one after.
    return;
  }
}

void Graphics::Parts::DrawTriangles(const View::Batch& batch) {
  if (!batch.IndexCount) return;  // a mask without a size, which has no picture either
  auto& costs = Drawing::Instance().Costs;
  ++costs.Draws;
  costs.Triangles += int64_t(batch.IndexCount / 3);
  Textures.Bind(PictureUnit, batch.Picture);
  glDrawElements(GL_TRIANGLES, GLsizei(batch.IndexCount), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(batch.FirstIndex * sizeof(uint32_t)));
}

// Marks in the stencil where the masks of this batch are, unless they are still there from the last one.
void Graphics::Parts::DrawMasks(const View& view, const View::Batch& batch) {
  glEnable(GL_STENCIL_TEST);
  const auto first = view.MaskNumbers.begin() + long(batch.FirstMask), last = first + long(batch.MaskCount);
  // A batch without masks matches the empty list at the start of a view, when the stencil is still
  // all 0.
  if (!std::equal(first, last, DrawnMasks.begin(), DrawnMasks.end())) {
    DrawnMasks.assign(first, last);
    glClear(GL_STENCIL_BUFFER_BIT);
    glColorMask(false, false, false, false);
    // With the depth test on, a mask behind a solid thing would fail it and leave no mark.
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_SAMPLE_ALPHA_TO_COVERAGE);  // soft edges, as far as the screen has samples
    glStencilFunc(GL_ALWAYS, 1, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    Begin(view, *Shader::Find("Mask"));
    for (const size_t mask : DrawnMasks) DrawTriangles(view.Masks[mask].Shape);
    glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    glEnable(GL_DEPTH_TEST);
    glColorMask(true, true, true, true);
  }
  // Each mask writes the same 1, so overlapping masks act as their union: a batch shows where the
  // stencil is 1, or else everywhere but there.
  glStencilFunc(batch.Masking == MaskInteraction::VisibleInsideMask ? GL_EQUAL : GL_NOTEQUAL, 1, 0xFF);
  glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}
}  // namespace engine
