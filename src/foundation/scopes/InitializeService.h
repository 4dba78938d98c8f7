#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// For lists of services that are set up one after the other: {InitializeService<LifeService>, ...}
template <class T>
void InitializeService() {
  T::Instance().Initialize();
}
}  // namespace game
