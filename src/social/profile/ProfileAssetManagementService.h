#pragma once
#include <memory>

#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"
#include "social/profile/ProfileAssetsSettings.h"

namespace game {
// Where the pictures of profiles come from: frames and the first avatars are part of the game, all other avatars and
// the badges are downloaded.
class ProfileAssetManagementService final
    : public Service<ProfileAssetManagementService, ServiceScopeType::ApplicationScope> {
 public:
  ProfileAssetManagementService();
  const ProfileAssetsSettings& Settings() const { return *_settings; }

  // The download is complete: whoever shows players looks again.
  // PENDING(assets): the group "ProfileAssetBundleInfo" of the feature catalogue; its download begins when the
  // catalogue is known, and again with each home screen until it is complete
  Event<> OnDLCAssetsReady;

 private:
  const std::shared_ptr<ProfileAssetsSettings> _settings;
};
}  // namespace game
