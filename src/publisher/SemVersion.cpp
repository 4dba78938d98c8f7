/*
 * Turns a version text into its parts and back; a prerelease label is kept only if at most one
 * number follows it.
 */
#include "publisher/SemVersion.h"

#include <re2/re2.h>

#include "foundation/texts/TextForm.h"

namespace game {
// Of "2.0.1-rc.1.2" only the base counts, because nobody can say which of its numbers is the release candidate's.
SemVersion SemVersion::Parse(const std::string& text) {
  static const RE2 form(R"((\d+)\.(\d+)\.(\d+)(?:-([0-9A-Za-z]+)((?:\.\d+)*))?)");
  std::string major, minor, patch, label, numbers;
  // The whole text must match, so "1.2" and "v1.2.0" both give 0.0.0.
  if (!RE2::FullMatch(text, form, &major, &minor, &patch, &label, &numbers)) return {};
  const auto number = [](const std::string& digits) { return ParseNumber<int>(digits); };
  SemVersion version{number(major).value_or(0), number(minor).value_or(0), number(patch).value_or(0)};
  // The numbers keep their leading dot, so the search starts behind it: ".3" has no second dot and
  // goes on, ".1.2" has one and leaves only the base.
  if (label.empty() || numbers.find('.', 1) != numbers.npos) return version;
  version.Prerelease = label;
  if (!numbers.empty()) version.PrereleaseVersion = number(numbers.substr(1));
  return version;
}

std::string SemVersion::BaseVersion() const {
  return fmt::format("{}.{}.{}", Major, Minor, Patch);
}
std::string SemVersion::FullVersion() const {
  std::string text = BaseVersion();
  if (Prerelease) text += '-' + *Prerelease;
  if (Prerelease && PrereleaseVersion) text += fmt::format(".{}", *PrereleaseVersion);
  return text;
}
}  // namespace game
