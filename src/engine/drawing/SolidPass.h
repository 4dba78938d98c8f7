#pragma once
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/drawing/CardMeshes.h"
#include "engine/drawing/Program.h"

namespace engine {
class Material;
class View;

// Draws the solid things of a view: many of a kind at once, each with an even line around it.
class SolidPass {
 public:
  SolidPass();
  ~SolidPass();

  // Must be called once for each view, before Draw. Draws the things that throw shadows into a depth texture, which
  // shaders find at HeightsUnit. This may leave another frame buffer bound.
  void Prepare(const View& view, int width, int height);
  void Draw(const View& view, int width, int height, CardTextures& textures);
  void ForgetUnused() { _meshes.ForgetUnused(); }

 private:
  // Things that differ only in their places.
  struct Kind {
    std::shared_ptr<Mesh> Shape;
    std::shared_ptr<const Material> Look;
    const MaterialValues* Overrides;
    bool CastsShadow, IsHighlit;
    std::vector<CardMeshes::Place> Places;
    size_t FirstPlace;
  };
  void Sort(const View& view);
  void Draw(const Kind& kind, CardMeshes::Part part = CardMeshes::Part::All);
  void DrawHighlights(const View& view);
  void DrawHeights(const View& view, int width, int height);
  Program& ProgramFor(const Shader& shader);

  CardMeshes _meshes;
  std::vector<Kind> _kinds;
  size_t _kindCount = 0;
  std::vector<CardMeshes::Place> _places;
  std::unordered_map<const Shader*, Program> _programs;
  // Compiled after the first view, so that it appears sooner, but before the first solid thing, which must not stutter.
  struct OwnPrograms {
    OwnPrograms();
    Program Outline, Heights;
  };
  std::optional<OwnPrograms> _own;
  bool _hasPrepared = false;
  unsigned _heightsTexture = 0, _heightsBuffer = 0;
  bool _heightsAreEmpty = false;
  int _width = 0, _height = 0;
};
}  // namespace engine
