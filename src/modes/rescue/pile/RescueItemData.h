#pragma once
#include <memory>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
enum class RescueMovementSoundType { StoneTumble, MarbleRoll };

// In which ways a thing may lie on the flat board, and how much room it takes then: the file Rescue/Looks/<its name>,
// which the build makes from its mesh.
struct RescueMatchItemData : Record {
  struct Angle : Record {
    Vec4 Rotation{0, 0, 0, 1};  // x, y, z, w
    std::vector<Vec2> Path;     // its outline then
    float Area = 0;             // within the outline; computed if it is 0
    FIELDS(Record, Rotation, Path, Area)
  };
  float Scale = 1;
  std::vector<Angle> Angles;
  FIELDS(Record, Scale, Angles)
};

// One kind of thing, or of rock, as a level has it.
struct RescueLevelItemData {
  int ItemId = 0;
  std::shared_ptr<const RescueMatchItemData> MatchItemData;
  std::shared_ptr<engine::Mesh> RenderMesh;
  float ScaleMultiplier = 1;
  RescueMovementSoundType MovementSound{};  // of rocks

  float Scale() const { return MatchItemData->Scale * ScaleMultiplier; }
  int AngleCount() const { return int(MatchItemData->Angles.size()); }
  // An index beyond the ends gives the nearest angle.
  const RescueMatchItemData::Angle& AngleAt(int index) const;
  // Measures of the thing as large as it is on the board, around its middle.
  float AngleArea(int index) const;
  float AngleRadius(int index) const;
  float MaxFootprintRadius() const;
  // The outline, turned by `spinStep` sixteenths of a circle.
  std::vector<Vec2> Footprint(int index, int spinStep) const;

  static constexpr int SpinSteps = 16;
  static float SpinDegrees(int step) { return float((step % SpinSteps + SpinSteps) % SpinSteps) * 360 / SpinSteps; }
};
}  // namespace game
