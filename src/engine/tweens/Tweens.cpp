#include "engine/tweens/Tweens.h"

#include <algorithm>

#include "engine/tweens/Motion.h"

namespace engine {
Tweens::Tweens() = default;
Tweens::~Tweens() = default;

void Tweens::Step(float seconds) {
  for (size_t i = 0, count = _running.size(); i < count; ++i)
    if (Motion* motion = _running[i].get()) motion->Step(seconds);

  // Destroying a motion with what its callbacks hold may start or kill others, so the list is put in order first.
  size_t kept = 0;
  for (auto& motion : _running) {
    if (motion && motion->IsOver()) _ended.push_back(std::move(motion));
    if (motion) std::swap(_running[kept++], motion);
  }
  _running.resize(kept);
  _ended.clear();
}

void Tweens::KillAll(const Life& target) {
  for (size_t i = 0; i < _running.size(); ++i)
    if (Motion* motion = _running[i].get()) motion->EndAllOf(target);
}

Motion* Tweens::Add(std::unique_ptr<Motion> motion) {
  return _running.emplace_back(std::move(motion)).get();
}
std::unique_ptr<Motion> Tweens::Take(const Motion& motion) {
  const auto place =
      std::find_if(_running.rbegin(), _running.rend(), [&](auto& each) { return each.get() == &motion; });
  Assert(place != _running.rend(), "a tween or sequence has its place already, in another sequence");
  return std::move(*place);
}
}  // namespace engine
