/*
 * One list of names is expanded twice, into the values of an enum and into their texts, so that
 * both stay in the same order. The value of a tag is the index of its text.
 */
#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

// The areas of the game that log lines speak of. Logs are searched for these names, so they stay as they are.
// clang-format off
#define LOG_TAGS(Tag) \
  Tag(AppsFlyer) Tag(Debug) Tag(Device) Tag(Native) Tag(Logger) Tag(Engine) Tag(JobBatch) Tag(User) Tag(Scope) \
  Tag(Scene) Tag(Service) Tag(Database) Tag(Life) Tag(Dialog) Tag(Timer) Tag(Gameplay) Tag(Analytics) \
  Tag(Notification) Tag(Pooling) Tag(Firebase) Tag(Backend) Tag(Socket) Tag(Social) Tag(Purchase) Tag(Inventory) \
  Tag(Level) Tag(Audio) Tag(Haptic) Tag(AbTest) Tag(FlowTask) Tag(Leaderboard) Tag(Support) Tag(Marathon) \
  Tag(HelmetRush) Tag(DailyBonus) Tag(DuckRace) Tag(TeamChest) Tag(JetpackRide) Tag(WebRequest) Tag(PackJourney) \
  Tag(Display) Tag(SpaceTrip) Tag(RivetPass) Tag(DynamicLevel) Tag(RiriDuda) Tag(TeamBattle) Tag(AssetManagement) \
  Tag(Offer) Tag(StartupProfiler) Tag(MissionCenter) Tag(Tooltip) Tag(Helvix) Tag(WelcomeBack) Tag(TreasureCave) \
  Tag(RemoteConfig) Tag(Shop) Tag(Segmentation) Tag(FlashOffer) Tag(Legal) Tag(SuperBall) Tag(EarlyException) \
  Tag(Ads) Tag(EarlyAbTest) Tag(CoinFrenzy) Tag(Profile) Tag(Collection) Tag(Merge) Tag(ItemHunt) Tag(ApplovinMax) \
  Tag(RescueLevel)
// clang-format on

namespace game {
#define AS_ENUMERATOR(name) name,
// The 70 tags of the list take the values 0 to 69. WebPurchase is fixed at 71, which leaves 70
// without a tag.
enum class LogTag { LOG_TAGS(AS_ENUMERATOR) WebPurchase = 71 };
#undef AS_ENUMERATOR
}  // namespace game

template <>
struct engine::EnumNames<game::LogTag> {
#define AS_TEXT(name) #name,
  // The empty text fills index 70, so that "WebPurchase" lands on 71, its value. A tag added to
  // the list moves this text to 72, and the fixed value must then move along.
  static constexpr std::string_view Names[] = {LOG_TAGS(AS_TEXT) "", "WebPurchase"};
#undef AS_TEXT
};
#undef LOG_TAGS
