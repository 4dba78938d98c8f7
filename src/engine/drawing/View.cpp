/*
 * Turns the renderers that one camera sees into lists ready for drawing: meshes as Things, flat
 * triangles as Batches over one shared pool of corners and indices. Collect works in a fixed
 * order: groups first, because masks and renderers are sorted into them, then masks, whose
 * triangles open the pool, then the renderers. DrawGroup walks the groups from the view down, and
 * each renderer calls back into Add, which relies on `_current` and `_firstMask` having been set
 * just before.
 */
#include "engine/drawing/View.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Shaders.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
// Finer differences come from rounding and must not decide what covers what.
constexpr float StepsPerUnit = 256;
// Things are drawn from this depth on: dialogs stand in the camera's plane, at 0, and may lean out towards the player.
constexpr float Nearest = -100;

// Compares content as well as identity, so that two material objects with equal shader and values
// can share a batch.
bool LookTheSame(const Material& a, const Material& b) {
  return &a == &b || (a.Shader() == b.Shader() && a.Values() == b.Values());
}

// The bounds start inside out, so that the first corner sets both ends.
Vec4 AreaOf(std::span<const FlatCorner> corners) {
  Vec2 low(1e9f), high(-1e9f);
  for (const FlatCorner& corner : corners) {
    low = glm::min(low, corner.Texture);
    high = glm::max(high, corner.Texture);
  }
  return {low, high};
}
}  // namespace

void View::Collect(const Camera& camera) {
  _camera = &camera;
  Size = camera.VisibleSize();
  ToCamera = camera.ViewMatrix();
  Mat4 flatten(1);
  flatten[0].x = 2 / Size.x;
  flatten[1].y = 2 / Size.y;
  flatten[2].z = 2 / Depth;
  // Maps the depths from Nearest to Nearest + Depth onto -1 to 1: -100 becomes -0.4 - 0.6 = -1,
  // and 400 becomes 1.6 - 0.6 = 1.
  flatten[3].z = -2 * Nearest / Depth - 1;
  ToScreen = flatten * ToCamera;
  Things.clear();
  Corners.clear();
  Indices.clear();
  Batches.clear();
  Covered.clear();
  Masks.clear();
  MaskNumbers.clear();
  Order.clear();
  _firstMask = 0;
  Physics::Instance().FindShifts(_shifts);
  FindGroups();
  FindMasks();
  // Add cuts the pools back to these sizes when a picture covers the screen, so the masks must be
  // complete before the first renderer draws.
  _maskCorners = Corners.size();
  _maskIndices = Indices.size();
  for (const Ref<Renderer>& reference : Drawing::Instance().Renderers.Tidy()) {
    const Renderer& renderer = *reference;
    if (!IsSeen(renderer)) continue;
    Entry entry = EntryFor(renderer.Object(), renderer.Layer(), renderer.Order());
    entry.What = &renderer;
    auto& members = _members[GroupOf(&renderer.Object())];
    // The place in the list before sorting; it settles ties between renderers on one object.
    entry.Turn = members.size();
    members.push_back(entry);
  }
  DrawGroup(0);
}

// A group's number is its index in Groups plus one, as 0 is the view. All pairs must be stored and
// sorted by address before the first call of GroupOf, which searches them by halves.
void View::FindGroups() {
  _groups.clear();
  const auto& groups = Drawing::Instance().Groups.Tidy();
  // Only ever grows, so that the inner lists keep their memory; surplus ones just stay empty.
  if (_members.size() < groups.size() + 1) _members.resize(groups.size() + 1);
  for (auto& members : _members) members.clear();
  for (const auto& group : groups) _groups.push_back({&group->Object(), _groups.size() + 1});
  std::ranges::sort(_groups);
  for (size_t i = 0; i < groups.size(); ++i) {
    const SceneObject& object = groups[i]->Object();
    Entry entry = EntryFor(object, groups[i]->Layer(), groups[i]->Order());
    entry.Group = i + 1;
    // The search starts at the parent. From the object itself it would find this very group, which
    // would then be its own member and never be reached from the view.
    _members[GroupOf(object.Parent())].push_back(entry);
  }
}
// The nearest group at or above the object, or 0 if there is none.
size_t View::GroupOf(const SceneObject* object) const {
  if (_groups.empty()) return 0;
  for (; object; object = object->Parent()) {
    const auto group = std::ranges::lower_bound(_groups, object, {}, &GroupNumber::first);
    if (group != _groups.end() && group->first == object) return group->second;
  }
  return 0;
}

void View::FindMasks() {
  _current = nullptr;
  for (const auto& mask : Drawing::Instance().Masks.Tidy()) {
    // Add puts triangles into the last mask while `_current` is null, so the mask has to be in the
    // list before it draws.
    Masks.push_back({mask.Get(), GroupOf(&mask->Object()), {}});
    mask->Draw(*this);
  }
}

// If the guarded call fails, the renderer is marked, and IsSeen leaves it out as long as the mark
// stands.
template <class F>
static void Ask(const Renderer& renderer, const F& call) {
  renderer.CannotBeDrawn = !Guarded(renderer.Class().Name, call);
}

bool View::IsSeen(const Renderer& renderer) const {
  // The camera's mask has one bit per layer: with a mask of 5, layers 0 and 2 are seen and layer 1
  // is not.
  if (renderer.CannotBeDrawn || !(_camera->Mask() >> renderer.Object().Layer() & 1)) return false;
  Bounds bounds;
  Ask(renderer, [&] { bounds = renderer.LocalBounds(); });
  if (bounds.IsEmpty()) return false;
  const Mat4 place = ToCamera * renderer.Place();
  const Vec3 centre(place * Vec4(bounds.Centre(), 1)), half = bounds.Size() * 0.5f;
  for (int axis = 0; axis < 2; ++axis) {
    // Half the extent of the turned box along this screen axis. A box with half sizes 2 and 1,
    // turned by a quarter, reaches 1 sideways and 2 upwards. Depth is not tested.
    const float reach =
        std::abs(place[0][axis]) * half.x + std::abs(place[1][axis]) * half.y + std::abs(place[2][axis]) * half.z;
    if (std::abs(centre[axis]) - reach > Size[axis] / 2) return false;
  }
  return true;
}

View::Entry View::EntryFor(const SceneObject& object, SortingLayer layer, int order) const {
  // Distances of 10 and 10.001 both become 2560 steps, and then the object's id decides, which
  // does not flicker from frame to frame.
  const float distance = (ToCamera * Vec4(object.Position(), 1)).z;
  return {RenderOrder(layer, order), int(std::lround(distance * StepsPerUnit)), object.Id(), 0, nullptr, 0};
}

void View::DrawGroup(size_t group) {
  auto& members = _members[group];
  // Lower orders come first, and within one order the farthest, so that nearer things cover them.
  std::sort(members.begin(), members.end(), [](const Entry& a, const Entry& b) {
    return std::tuple(a.Order, -a.Distance, a.Id, a.Turn) < std::tuple(b.Order, -b.Distance, b.Id, b.Turn);
  });
  _levels.push_back({group, 0});
  for (const Entry& entry : members) {
    // Masks compare with this. For a renderer inside a nested group, the outer level holds the
    // order of the whole group, not the renderer's own.
    _levels.back().Order = entry.Order;
    if (!entry.What) {
      // `_members` is not resized while drawing, so the reference to this list outlasts the
      // recursion.
      DrawGroup(entry.Group);
      continue;
    }
    _current = entry.What;
    ChooseMasks();
    Order.push_back(_current);
    Ask(*_current, [&] { _current->Draw(*this); });
  }
  _levels.pop_back();
}

// Finds the masks that apply to the current renderer. Neighbours mostly have the same ones, and then share the list.
void View::ChooseMasks() {
  // Leaves `_firstMask` alone, so that a later masked renderer can still share the previous list.
  if (_current->MaskInteraction() == MaskInteraction::None) return;
  const size_t first = MaskNumbers.size();
  for (size_t mask = 0; mask < Masks.size(); ++mask)
    for (const Level& level : _levels)
      if (level.Group == Masks[mask].Group && Masks[mask].Source->Reaches(level.Order)) MaskNumbers.push_back(mask);
  // The new list is written behind the previous one and compared with it. If 0, 2 is followed by
  // another 0, 2, the second is dropped; if by 0 alone, `_firstMask` moves to 2. The current list
  // thus ends MaskNumbers, from which Add takes its length.
  const auto all = MaskNumbers.begin(), next = all + long(first);
  if (std::equal(all + long(_firstMask), next, next, MaskNumbers.end()))
    MaskNumbers.resize(first);
  else
    _firstMask = first;
}

void View::Append(Batch& batch, std::span<const FlatCorner> corners, std::span<const uint16_t> indices,
                  const Mat4& place) {
  // A batch's indices must lie in one run, which holds because only the newest batch or mask is
  // added to.
  if (!batch.IndexCount) batch.FirstIndex = Indices.size();
  batch.IndexCount += indices.size();
  // Taken before the corners are added: with 8 corners in the pool, index 2 becomes 10.
  const auto firstCorner = uint32_t(Corners.size());
  for (const uint16_t index : indices) Indices.push_back(firstCorner + index);
  for (const FlatCorner& corner : corners)
    Corners.emplace_back(corner).Position = Vec3(place * Vec4(corner.Position, 1));
}

// Whether the current picture covers the whole screen, so that nothing flat that was drawn before can be seen. Only a
// solid picture counts, as it has no holes, and only if it is drawn in one patch.
bool View::Covers(const Batch& batch, std::span<const FlatCorner> corners) const {
  constexpr size_t quad = 4;
  const auto* sprite = dynamic_cast<const SpriteRenderer*>(_current);
  if (!sprite || corners.size() != quad || !sprite->Sprite()->IsSolid || sprite->Colour().A < 1 ||
      batch.Masking != MaskInteraction::None || *batch.Overrides != MaterialValues() ||
      batch.Look != _current->PlainMaterial())
    return false;
  const Mat4 place = ToCamera * _current->Place();
  Vec2 low(1e9f), high(-1e9f);
  for (const FlatCorner& corner : corners) {
    const Vec2 at(place * Vec4(corner.Position, 1));
    low = glm::min(low, at);
    high = glm::max(high, at);
  }
  // The box of a tilted picture can reach past the screen while the picture itself leaves gaps at
  // the edges, so only unturned ones count.
  const bool isUpright = place[0].y == 0 && place[1].x == 0;
  return isUpright && low.x <= -Size.x / 2 && low.y <= -Size.y / 2 && high.x >= Size.x / 2 && high.y >= Size.y / 2;
}

void View::Add(std::span<const FlatCorner> corners, std::span<const uint16_t> indices,
               const std::shared_ptr<Texture>& texture, const std::shared_ptr<Material>& material) {
  if (indices.empty()) return;
  if (!_current) {
    Mask& mask = Masks.back();
    mask.Shape.Picture = texture;
    return Append(mask.Shape, corners, indices, mask.Source->Object().WorldMatrix());
  }
  Batch next;
  next.Picture = texture;
  // The material given with the call goes first, then the renderer's shared one, then its plain
  // one.
  next.Look = material ? material : _current->SharedMaterial() ? _current->SharedMaterial() : _current->PlainMaterial();
  next.Overrides = &_current->Overrides();
  next.Masking = _current->MaskInteraction();
  if (next.Masking != MaskInteraction::None) {
    next.FirstMask = _firstMask;
    next.MaskCount = MaskNumbers.size() - _firstMask;
  }
  if (Covers(next, corners)) {
    // Covered batches keep their FirstIndex, but it means nothing once the pools are cut back.
    // Meshes in Things stay.
    std::ranges::move(Batches, std::back_inserter(Covered));
    Batches.clear();
    Corners.resize(_maskCorners);
    Indices.resize(_maskIndices);
  }
  const bool usesArea = next.Look->Code().UsesArea;
  // A batch has room for one area, so a shader that uses it gets a batch of its own for each call.
  if (usesArea) next.Area = AreaOf(corners);
  const auto joins = [&](const Batch& last) {
    return !usesArea && last.Picture == next.Picture && last.Masking == next.Masking &&
           last.FirstMask == next.FirstMask && last.MaskCount == next.MaskCount && *last.Overrides == *next.Overrides &&
           LookTheSame(*last.Look, *next.Look);
  };
  // Only the last batch may be joined; joining an earlier one would change what covers what.
  if (Batches.empty() || !joins(Batches.back())) Batches.push_back(next);
  Append(Batches.back(), corners, indices, _current->Place());
}

void View::Add(const std::shared_ptr<Mesh>& mesh, bool castsShadow) {
  Mat4 place = _current->Place();
  // The walk does not stop at the first match: shifts of several ancestors add up, the outermost
  // applied last.
  if (!_shifts.empty())
    for (const SceneObject* object = &_current->Object(); object; object = object->Parent())
      if (const auto shift = _shifts.find(object); shift != _shifts.end()) place = shift->second * place;
  Things.push_back({_current, mesh, place, castsShadow});
}
}  // namespace engine
