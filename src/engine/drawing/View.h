#pragma once
#include <unordered_map>
#include <vector>

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"

namespace engine {
class Camera;
class SceneObject;
class SpriteMask;

// What one camera sees in a frame, in the order in which it is drawn: solid things by depth alone, then all that is
// flat by layer, order and distance. Knows nothing of graphics cards; kept from frame to frame for its memory.
class View final : private DrawList {
 public:
  struct Thing {
    const Renderer* Source;
    std::shared_ptr<Mesh> Shape;
    Mat4 Place;
    bool CastsShadow;
  };
  // Flat triangles that are drawn at once.
  struct Batch {
    std::shared_ptr<Texture> Picture;
    size_t FirstIndex = 0, IndexCount = 0;
    std::shared_ptr<const Material> Look;
    const MaterialValues* Overrides;
    Vec4 Area{0};  // of the texture: left, top, right, bottom; only for shaders that use it
    MaskInteraction Masking;
    size_t FirstMask = 0, MaskCount = 0;  // in MaskNumbers
  };
  struct Mask {
    const SpriteMask* Source;
    size_t Group;
    Batch Shape;
  };

  void Collect(const Camera& camera);

  Vec2 Size;                           // of what the camera sees, in units
  Mat4 ToCamera{1};                    // from the world to x right, y up, z away from the camera
  Mat4 ToScreen{1};                    // from the world to the cube from -1 to 1 that graphics cards draw
  static constexpr float Depth = 500;  // units from the nearest thing drawn to the farthest
  std::vector<Thing> Things;
  std::vector<FlatCorner> Corners;  // in the world
  std::vector<uint32_t> Indices;
  std::vector<Batch> Batches;
  // Not drawn, because a picture covers them. Meanwhile the card can prepare their textures and programs.
  std::vector<Batch> Covered;
  std::vector<Mask> Masks;
  std::vector<size_t> MaskNumbers;
  // The renderers in the order in which they have drawn, from back to front.
  std::vector<const Renderer*> Order;

 private:
  // A renderer, or the place that a group takes.
  struct Entry {
    int Order;
    int Distance;
    uint64_t Id;
    size_t Turn;  // the order among several renderers on one object
    const Renderer* What;
    size_t Group;
  };
  // Where the current renderer stands in a group. There is one level for the view, and for each group down to its own.
  struct Level {
    size_t Group;
    int Order;
  };

  using GroupNumber = std::pair<const SceneObject*, size_t>;

  void FindGroups();
  void FindMasks();
  size_t GroupOf(const SceneObject* object) const;
  bool IsSeen(const Renderer& renderer) const;
  Entry EntryFor(const SceneObject& object, SortingLayer layer, int order) const;
  void DrawGroup(size_t group);
  void ChooseMasks();
  bool Covers(const Batch& batch, std::span<const FlatCorner> corners) const;

  void Add(std::span<const FlatCorner> corners, std::span<const uint16_t> indices,
           const std::shared_ptr<Texture>& texture, const std::shared_ptr<Material>& material) override;
  void Add(const std::shared_ptr<Mesh>& mesh, bool castsShadow) override;
  void Append(Batch& batch, std::span<const FlatCorner> corners, std::span<const uint16_t> indices, const Mat4& place);

  const Camera* _camera = nullptr;
  std::unordered_map<const SceneObject*, Mat4> _shifts;  // of bodies that are shown between two physics steps
  std::vector<GroupNumber> _groups;                      // sorted, for searching
  std::vector<std::vector<Entry>> _members;              // by group; 0 is the view itself
  std::vector<Level> _levels;
  const Renderer* _current = nullptr;  // the renderer that draws now; null while masks draw
  size_t _firstMask = 0;
  size_t _maskCorners = 0, _maskIndices = 0;  // how many belong to the masks, which come first
};
}  // namespace engine
