#pragma once
#include <memory>

#include "foundation/containers/Listed.h"

namespace engine {
struct Sprite;
}

namespace game {
// A feature's own picture for changes of scenes, in place of the usual one. If several features have one, the first is
// shown:
//   static const Listed<LoadingPicture> Rescue{{LoadingPicture::Place::Rescue, &PictureOfPendingLevel}};
struct LoadingPicture {
  enum class Place { Rescue, TreasureCave } At;
  std::shared_ptr<Sprite> (*Find)();  // null while the feature has none to show
};
}  // namespace game
