#include "publisher/AppInfo.h"

#include "engine/files/Preferences.h"
#include "foundation/texts/TimeUtils.h"
#include "publisher/IsoTime.h"

namespace game {
// Stored as a time in quotes.
AppInfo::AppInfo() {
  constexpr auto key = "HelvixPublishing.FirstLaunchTs";
  auto& preferences = Preferences::Instance();
  const std::string kept = preferences.Text(key);
  const auto time = kept.size() > 2 ? ParseIsoTime(kept.substr(1, kept.size() - 2)) : std::nullopt;
  _isFirstLaunch = !time;
  _firstLaunchTs = time.value_or(TimeUtils::CurrentUtcTimeInMilliseconds());
  if (_isFirstLaunch) preferences.SetText(key, '"' + ToIsoTime(_firstLaunchTs) + '"');
}
}  // namespace game
