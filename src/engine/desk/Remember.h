#pragma once
#include <vector>

#include "engine/Engine.h"

namespace engine {
// Notes what the device was told. Tests find all of it; a game in a window, which may run for days, keeps the latest.
template <class T>
void Remember(std::vector<T>& list, T entry) {
  constexpr size_t most = 1000;
  if (list.size() >= most && !Engine::Instance().Options().Headless) list.erase(list.begin(), list.begin() + most / 2);
  list.push_back(std::move(entry));
}
}  // namespace engine
