/*
 * Looks through the listed scene descriptions by scene, by scope, or for a scope that is active
 * now, and gives the first that fits.
 */
#include "foundation/scopes/GameScene.h"

#include <algorithm>

#include "foundation/scopes/ScopeManager.h"

namespace game {
template <class Condition>
static const GameScene* FirstWhere(Condition condition) {
  const auto& all = Listed<GameScene>::All();
  const auto found = std::ranges::find_if(all, condition);
  return found == all.end() ? nullptr : &*found;
}

const GameScene* GameScene::Find(SceneEnum scene) {
  return FirstWhere([scene](const GameScene& each) { return each.At == scene; });
}
const GameScene* GameScene::Find(ServiceScopeType scope) {
  return FirstWhere([scope](const GameScene& each) { return each.Scope == scope; });
}
const GameScene* GameScene::Open() {
  // Asks ScopeManager on each call and remembers nothing, so the answer follows the scopes as they
  // open and close.
  return FirstWhere([](const GameScene& each) { return ScopeManager::Instance().IsScopeActive(each.Scope); });
}
}  // namespace game
