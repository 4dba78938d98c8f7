/*
 * Finds installed fonts for characters that the game's own fonts lack. Register only stores a
 * function; the search runs when Fonts calls it, and adds at most one font for each script. If
 * none is found, a warning is logged and the list stays as it was.
 */
#include "system/OSFontFallback.h"

#include <fmt/format.h>

#include "engine/text/Fonts.h"
#include "foundation/Namespace.h"
#include "foundation/logging/LogManager.h"

namespace game {
// Families are tried in the order given, each with all six styles before the next, so the
// preferred family wins even in a less preferred style.
static void AddOSFallback(std::string_view script, std::initializer_list<const char*> families) {
  for (const char* family : families)
    for (const char* style : {"Regular", "", "Medium", "W4", "W3", "Book"})
      if (auto font = Font::FindInstalled(family, style)) {
        Fonts::Instance().Fallbacks.push_back(std::move(font));
        return LogManager::LogInfo(LogTag::Engine, "[OSFontFallback] {}: registered OS font '{}' (style '{}').", script,
                                   family, style);
      }
  LogManager::LogWarning(LogTag::Engine, "[OSFontFallback] No system font resolved for {}: {}", script,
                         fmt::join(families, ", "));
}

void OSFontFallback::Register() {
  Fonts::Instance().FindFallbacks = [] {
    AddOSFallback("Japanese", {"Hiragino Sans", "Hiragino Kaku Gothic ProN", "Noto Sans CJK JP", "Noto Sans JP"});
    AddOSFallback("Korean", {"Apple SD Gothic Neo", "Noto Sans CJK KR", "Noto Sans KR"});
  };
}
}  // namespace game
