#pragma once
#include "database/DataScopes.h"
#include "database/KeyValueDao.h"

namespace card::protobuf::messages {
class UserSegmentationData;
}

namespace game {
// What is known of the player and has no table of its own, one value for each key.
class UserPropertiesDao final : public InUserData<UserPropertiesDao, KeyValueDao> {
 public:
  UserPropertiesDao();

  // The player's accounts. Tokens are secrets and are stored sealed.
  std::string Token() { return Secret("user_token"); }
  void SetToken(const std::string& token) { SetSecret("user_token", token); }
  std::string FacebookToken() { return Secret("facebook_token"); }
  void SetFacebookToken(const std::string& token) { SetSecret("facebook_token", token); }
  const Property<std::string> AppleUserId{this, "apple_user_id"}, FacebookId{this, "facebook_id"},
      GoogleId{this, "google_id"};

  // The player's team, name and chat.
  const Property<int64_t> TeamId{this, "team_id"};
  const Property<std::string> Nickname{this, "user_nickname"};
  const Property<std::string> NicknameChangeCount{this, "user_nickname_change_count", "0"};
  const Property<bool> SocialInfoReceivedBefore{this, "social_info_received"};
  std::vector<int64_t> ChatBlockedUserList();
  void SetChatBlockedUserList(const std::vector<int64_t>& userIds);

  // The server counts the states of the player's data and of his shown events. These are the last numbers that this
  // device has heard.
  const Property<int> SyncId{this, "sync_id"}, ShownEventsSyncId{this, "shown_events_sync_id"};
  // Assigned by the first call.
  std::string DeviceId();
  void SetDeviceId(const std::string& id);
  std::string AssignNewDeviceId();
  const Property<std::string> AnalyticsDeviceId{this, "analytics_device_id"};

  // Counted since the last won level, except for WinStreak.
  const Property<int> WinStreak{this, "win_streak"}, TryCount{this, "try_count"};
  const Property<int> FailCount{this, "fail_count"}, FailQuitCount{this, "fail_quit_count"},
      FailSpaceCount{this, "fail_space_count"}, FailTimeCount{this, "fail_time_count"};
  const Property<int> NonBoughtSpaceEgoCountBeforeLevelWin{this, "ub_space_ego_count"};
  const Property<int> NonBoughtTimeEgoCountBeforeLevelWin{this, "ub_time_ego_count"};
  const Property<int> LastLevelWonTime{this, "last_level_won_time"};  // the server's second

  // The level that was loaded last.
  const Property<bool> LastSessionKilledOnGameplay{this, "killed_on_gameplay"};
  const Property<std::string> LastSessionGameplayStateSave{this, "gameplay_save"};
  const Property<int> LastLoadedLevel{this, "last_loaded_level"};
  const Property<int> LastLoadedLevelLoaderType{this, "last_loaded_level_loader_type"};
  const Property<int> LoadedSuperBallTutorialLevel{this, "loaded_super_ball_tutorial_level", -1};
  const Property<int> LastLoadedLevelIntroductionMapping{this, "last_loaded_level_introduction_mapping"};
  const Property<std::string> LastLoadedLevelHash{this, "last_loaded_level_hash", "0"};
  bool LastLevelLoadFailed() { return GetValue<std::string>("last_level_load_failed") == "1"; }
  void SetLastLevelLoadFailed(bool failed) { SetValue("last_level_load_failed", int(failed)); }
  const Property<int> LastBlockedIntroductionPackId{this, "last_blocked_introduction_pack_id", -1};

  // Events and offers.
  const Property<int> DiviVoriLastSeenRank{this, "mine_dash_last_rank"};
  const Property<bool> IsSafeToInitializeFirstMissionCenter{this, "is_safe_to_initialize_first_mission_center"};
  bool DidShowPassTutorialBefore() { return GetValue<std::string>("event_tutorial_100") == "1"; }
  void SetPassTutorialAsShown() { SetValue("event_tutorial_100", 1); }
  std::vector<int64_t> PurchasedSpecialOffersList();
  void SetPurchasedSpecialOffersList(const std::vector<int64_t>& offerIds);
  const Property<int64_t> StarterOfferFinishTime{this, "starter_offer_time"};
  const Property<bool> IsStarterOfferPurchased{this, "starter_offer_purchased"};
  std::optional<card::protobuf::messages::UserSegmentationData> UserSegmentationData();
  void SetUserSegmentationData(const card::protobuf::messages::UserSegmentationData& data);

  // Ads and what the law asks for.
  const Property<bool> AdSeen{this, "ad_seen"};
  const Property<double> LastLoadedAdEcpm{this, "last_loaded_ad_ecpm"};
  const Property<std::string> DownloadedCampaignName{this, "downloaded_campaign_name"};
  const Property<int> LastTosWarningSeenId{this, "last_tos_warning_seen_id"};
  const Property<int> LastTosAcceptId{this, "last_tos_accept_id"};
  const Property<bool> IsCcpaEnabled{this, "is_ccpa_enabled"};
  const Property<bool> IsThirdPartySharingDisabledByBackend{this, "is_third_party_disabled_by_backend"};
  const Property<bool> ShouldVerifyAgeWithApi{this, "should_verify_age_with_api"};
  const Property<int> VerificationState{this, "verificiation_state"};
  const Property<int64_t> AgeVerificationSDKRetryBlockEndDate{this, "age_verification_retry_block_end_date"};
  int64_t GetFirstPartyBlockTime(std::string_view key) { return GetValue<int64_t>(key); }  // 0 without a block

  // The tutorials that the player has seen.
  std::vector<std::string> GetSetTutorialKeys();
  void IncreaseKey(std::string_view key) { SetValue(key, GetValue<int>(key) + 1); }

 private:
  void Opened() override;
  std::string Secret(std::string_view key);
  void SetSecret(std::string_view key, const std::string& secret);
};
}  // namespace game
