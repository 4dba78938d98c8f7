#include "collection/packs/PackShow.h"

namespace game {
Routine PackShow::Play(CardPacks::Results, Vec3) {
  co_return;
}
}  // namespace game
