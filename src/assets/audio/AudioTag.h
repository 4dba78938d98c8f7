#pragma once
#include <span>
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// Every sound of the game, by the name that code, templates and animations call it. The recipes in content/Audio say
// which there are; a source file that plays one includes <AudioTags.h>, which the build makes of them.
enum class AudioTag : int;
}  // namespace game

template <>
struct engine::EnumNames<game::AudioTag> {
  static const std::span<const std::string_view> Names;
};
