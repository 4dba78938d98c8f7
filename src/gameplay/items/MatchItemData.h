#pragma once
#include <memory>
#include <string>

#include "engine/drawing/Mesh.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// What an item looks like and how large it is: the file ItemData/<its name>.
struct MatchItemData : Record {
  std::shared_ptr<Mesh> RenderMesh, CollisionMesh;
  float Scale = 1;                                        // on the board
  float Width = 1, Height = 1, Depth = 1, Volume = 0.5f;  // before scaling
  std::shared_ptr<Sprite> GoalSprite;
  FIELDS(Record, RenderMesh, CollisionMesh, Scale, Width, Height, Depth, Volume, GoalSprite)

  static std::shared_ptr<MatchItemData> Read(const std::string& path);
};
}  // namespace game
