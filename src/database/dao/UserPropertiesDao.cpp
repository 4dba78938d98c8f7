/*
 * Stores those of the player's values that need more than a plain property: sealed tokens, the
 * device id, and lists or a message packed into the text of one key. They all go through GetValue
 * and SetValue, so each setter must write the form that its getter reads. Setting a device id also
 * starts a task that keeps the analytics id beside it. Opening the table prunes old notes.
 */
#include "database/dao/UserPropertiesDao.h"

#include <Segmentation/userSegmentationData.pb.h>

#include "analytics/AnalyticsCommonDataService.h"
#include "database/StoredMessage.h"
#include "engine/core/Secrets.h"
#include "engine/device/KeyStore.h"
#include "foundation/helpers/JsonUtils.h"

namespace game {
namespace {
constexpr std::string_view SealedMark = "sealed:";
constexpr int KeptNotes = 500;
constexpr auto DeviceIdKey = "device_id", ChatBlockedKey = "chat_blocked_user_list",
               PurchasedOffersKey = "purchased_offers", SegmentationKey = "user_segmentation_data";
}  // namespace

UserPropertiesDao::UserPropertiesDao() : InDataScope("user_properties") {}

// Each paid prize leaves a note (ServerClaim, PaidClaims). All but the newest ones are deleted, because their events
// ended many months ago. Notes of purchases stay.
void UserPropertiesDao::Opened() {
  // GLOB takes the underscore literally, where LIKE would match any character. The key must end in
  // a digit: "paid_12" is a note, "paid_x" is not, and "claim_purchase_7" fits the second pattern
  // but is taken out by the last. The parentheses keep the OR from escaping the AND that follows.
  constexpr auto isNote = "(key GLOB 'paid_*[0-9]' OR key GLOB 'claim_*[0-9]') AND key NOT GLOB 'claim_purchase_*'";
  // The condition is needed twice. The inner one picks the notes with the highest ids; the outer
  // one restricts the deletion to notes, without which every other property would be deleted too.
  // With 500 notes or fewer nothing goes.
  Delete(fmt::format("{0} AND id NOT IN (SELECT id FROM user_properties WHERE {0} ORDER BY id DESC LIMIT ?)", isNote),
         {KeptNotes});
}

// Earlier versions stored secrets unsealed. They are sealed when they next change.
std::string UserPropertiesDao::Secret(std::string_view key) {
  const auto stored = GetValue<std::string>(key);
  if (!stored.starts_with(SealedMark)) return stored;
  const auto secret = KeyStore::Instance().Open(std::string_view(stored).substr(SealedMark.size()));
  if (!secret) LogManager::LogError(LogTag::Database, "{} was sealed on another device", key);
  // A secret that cannot be opened reads as empty, just like one that was never set. The stored
  // text is left as it is.
  return secret.value_or("");
}
void UserPropertiesDao::SetSecret(std::string_view key, const std::string& secret) {
  // An empty secret is written without the mark, so a cleared token reads back as empty without
  // asking the key store.
  SetValue(key, secret.empty() ? secret : std::string(SealedMark) + KeyStore::Instance().Seal(secret));
}

// With this id the game notices that the player's data was moved to another device.
static Routine KeepAnalyticsDeviceId() {
  // The service is looked up anew at each check, since it may not exist yet, or may not know its
  // id yet, when the task starts.
  const auto id = []() -> std::optional<std::string> {
    const auto* known = AnalyticsCommonDataService::Find();
    return known ? known->DeviceId() : std::nullopt;
  };
  co_await Until([id] { return id().has_value(); });
  UserPropertiesDao::Instance().AnalyticsDeviceId.Set(*id());
}

std::string UserPropertiesDao::DeviceId() {
  auto id = GetValue<std::string>(DeviceIdKey);
  return id.empty() ? AssignNewDeviceId() : id;
}
void UserPropertiesDao::SetDeviceId(const std::string& id) {
  SetValue(DeviceIdKey, id);
  ScopeManager::Instance().CreateTask(ServiceScopeType::UserDataScope, KeepAnalyticsDeviceId());
}
std::string UserPropertiesDao::AssignNewDeviceId() {
  std::string id = ToBase64Url(RandomBytes(16));
  SetDeviceId(id);
  LogManager::LogInfo(LogTag::Device, "Setting new device id");  // not the id itself, which lets anybody log in
  return id;
}

std::vector<int64_t> UserPropertiesDao::ChatBlockedUserList() {
  // Text that does not parse gives an empty list, so nobody is blocked then.
  return JsonUtils::ParseJsonNumbers(GetValue<std::string>(ChatBlockedKey)).value_or(std::vector<int64_t>());
}
void UserPropertiesDao::SetChatBlockedUserList(const std::vector<int64_t>& userIds) {
  SetValue(ChatBlockedKey, JsonUtils::ConvertToJson(userIds));
}

std::vector<int64_t> UserPropertiesDao::PurchasedSpecialOffersList() {
  std::vector<int64_t> ids;
  // Parts that are not numbers are skipped: "12,x,7" gives 12 and 7.
  for (const auto part : std::views::split(GetValue<std::string>(PurchasedOffersKey), ','))
    if (const auto id = ParseNumber<int64_t>({part.begin(), part.end()})) ids.push_back(*id);
  return ids;
}
void UserPropertiesDao::SetPurchasedSpecialOffersList(const std::vector<int64_t>& offerIds) {
  SetValue(PurchasedOffersKey, fmt::format("{}", fmt::join(offerIds, ",")));
}

std::optional<pb::UserSegmentationData> UserPropertiesDao::UserSegmentationData() {
  return FromStoredText<pb::UserSegmentationData>(GetValue<std::string>(SegmentationKey));
}
void UserPropertiesDao::SetUserSegmentationData(const pb::UserSegmentationData& data) {
  SetValue(SegmentationKey, ToStoredText(data));
}

std::vector<std::string> UserPropertiesDao::GetSetTutorialKeys() {
  std::vector<std::string> keys;
  // A key may have a row that holds UnsetValue, so the presence of a row alone does not mean that
  // the tutorial was set.
  for (const Row& row : Select("WHERE key LIKE 'tutorial%' AND value<>?", {std::string(UnsetValue)}))
    keys.push_back(row->Key);
  return keys;
}
}  // namespace game
