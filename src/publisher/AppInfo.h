#pragma once
#include "foundation/scopes/Service.h"
#include "publisher/SemVersion.h"

namespace game {
// What the publisher's kit knows of itself and of its first start. Facts about the game are in Constants.
class AppInfo final : public Service<AppInfo, ServiceScopeType::GeneralApplicationScope> {
 public:
  AppInfo();

  static SemVersion SdkVersion() { return {1, 2, 0}; }
  // When the kit first started here, in milliseconds since 1970.
  int64_t FirstLaunchTs() const { return _firstLaunchTs; }
  // Whether that was in this run of the game.
  bool IsFirstLaunch() const { return _isFirstLaunch; }

 private:
  int64_t _firstLaunchTs = 0;
  bool _isFirstLaunch = false;
};
}  // namespace game
