#include "foundation/data/NotificationTemplates.h"

#include <algorithm>

#include "engine/core/Unicode.h"
#include "engine/device/Device.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/app/Constants.h"
#include "foundation/texts/FastLocalize.h"

namespace game {
namespace {
bool IsEmoji(char32_t c) {
  static constexpr std::pair<char32_t, char32_t> ranges[] = {
      {0x1F600, 0x1F64F}, {0x1F300, 0x1F5FF}, {0x1F680, 0x1F6FF}, {0x2600, 0x26FF}, {0x2700, 0x27BF}};
  return std::ranges::any_of(ranges, [c](const auto& range) { return c >= range.first && c <= range.second; });
}
std::string Localized(const std::string& term) {
  return term.empty() ? term : NotificationData::ClearUnsupportedEmojis(FastLocalize::Get(term));
}
template <class T, class I>
const T* Find(const std::vector<T>& all, I identifier) {
  const auto found = std::ranges::find(all, identifier, &T::Identifier);
  return found == all.end() ? nullptr : &*found;
}
}  // namespace

// Other characters above U+FFFF count as emoji as well. They are always removed, without asking the device.
std::string NotificationData::ClearUnsupportedEmojis(std::string_view text) {
  std::u32string characters = ToCharacters(text);
  std::erase_if(characters, [](char32_t c) { return IsEmoji(c) ? !Device::Instance().CanShowEmoji(c) : c > 0xFFFF; });
  return ToText(characters);
}

std::string NotificationData::Title() const {
  const std::string title = Localized(TitleKey);
  return title.empty() ? Constants::AppName() : title;
}
std::string NotificationData::Body() const {
  return Localized(BodyKey);
}
std::string NotificationData::Subtitle() const {
  return Localized(SubtitleKey);
}
std::string NotificationData::ToString() const {
  return fmt::format("{} - {} : {} - {} - {}", EnumText(CategoryIdentifier), EnumText(Identifier), Title(), Subtitle(),
                     Body());
}

std::shared_ptr<NotificationTemplateDictionary> NotificationTemplateDictionary::Read(const std::string& path) {
  return ReadRecordFile<NotificationTemplateDictionary>(path);
}
std::vector<NotificationData> NotificationTemplateDictionary::GetNotifications(NotificationCategory category) const {
  std::vector<NotificationData> found;
  std::ranges::copy_if(NotificationDataArray, std::back_inserter(found),
                       [category](const NotificationData& data) { return data.CategoryIdentifier == category; });
  return found;
}
const NotificationCategoryData* NotificationTemplateDictionary::FindCategory(NotificationCategory category) const {
  return Find(NotificationCategories, category);
}
const NotificationData* NotificationTemplateDictionary::FindNotification(NotificationIdentifier identifier) const {
  return Find(NotificationDataArray, identifier);
}
}  // namespace game
