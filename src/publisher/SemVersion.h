#pragma once
#include <optional>
#include <string>

namespace game {
// The version of a library: "1.2.0", or "2.0.1-beta.3" before its release.
struct SemVersion {
  int Major = 0, Minor = 0, Patch = 0;
  std::optional<std::string> Prerelease{};  // "beta"
  std::optional<int> PrereleaseVersion{};

  // 0.0.0 if the text is no such version.
  static SemVersion Parse(const std::string& text);
  std::string BaseVersion() const;  // "2.0.1"
  std::string FullVersion() const;
};
}  // namespace game
