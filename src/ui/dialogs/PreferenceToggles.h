#pragma once
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class DialogToggle;

// The switches that the settings and the pause of a level share.
class PreferenceToggles final : public Component {
 public:
  // Each press calls `showMessage` with the term of a short text that tells the new state.
  void Initialize(const Callback<std::string_view>& showMessage);

 private:
  Ref<DialogToggle> _musicToggle, _sfxToggle, _hapticToggle, _hintToggle;
  FIELDS(Component, _musicToggle, _sfxToggle, _hapticToggle, _hintToggle)
};
}  // namespace game
