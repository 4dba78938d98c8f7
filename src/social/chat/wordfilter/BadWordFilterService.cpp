#include "social/chat/wordfilter/BadWordFilterService.h"

#include <re2/re2.h>

#include <algorithm>

#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "backend/commands/GetForbiddenWordsCommand.h"
#include "backend/commands/SetDevicePerformanceCommand.h"
#include "engine/core/Unicode.h"
#include "engine/files/Resources.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/InvisibleCharacterUtils.h"
#include "foundation/texts/TextParts.h"
#include "social/chat/socket/SocketService.h"

namespace game {
namespace {
// The server's lists of bad words, each with the ban for whoever writes one, in the order in which they are checked. A
// list is stored as one pattern, so that it also works before the server has answered.
struct RemoteList {
  const KeyPreference<std::string>& Stored;
  DevicePerformanceType Ban;
};
const RemoteList RemoteLists[] = {{KeyPrefsUtils::RemoteBanWord, DevicePerformanceType::Chat},
                                  {KeyPrefsUtils::RemoteDeviceBanWord, DevicePerformanceType::Device},
                                  {KeyPrefsUtils::RemoteForbiddenWord, DevicePerformanceType::None}};

std::string ToPattern(const GetForbiddenWordsCommand::Words& words) {
  std::string pattern;
  for (const std::string& word : words)
    if (!word.empty()) pattern += (pattern.empty() ? "(" : "|") + re2::RE2::QuoteMeta(word);
  return pattern.empty() ? "" : pattern + ")";
}
std::shared_ptr<const re2::RE2> BuildWordRegex(const std::string& pattern) {
  re2::RE2::Options options(re2::RE2::Quiet);
  options.set_case_sensitive(false);
  options.set_max_mem(64 << 20);  // for thousands of words
  return std::make_shared<re2::RE2>(pattern, options);
}

// A word may be hidden between blanks and emoji.
std::string WithoutEmojiAndBlanks(const std::string& text) {
  std::u32string characters = ToCharacters(text);
  std::erase_if(characters, [](char32_t c) {
    return c == U' ' || (c >= 0x2600 && c <= 0x27BF) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0x200D || c == 0x20E3 ||
           c >= 0x1F000;
  });
  return engine::ToText(characters);
}
std::u32string InSmallLettersOnly(const std::string& word) {
  std::u32string clear = ToCharacters(Texts::Instance().ToLower(word));
  std::erase_if(clear, [](char32_t c) {
    return c < 0x80 && std::string_view("_+,-.!@#$%^&*();/|<>\"'").find(char(c)) != std::string_view::npos;
  });
  return clear;
}
// The words of all languages are written with a dot on each i. In Turkish, the small form of "I" has none.
std::u32string WithDots(std::u32string clear) {
  std::ranges::replace(clear, U'ı', U'i');
  return clear;
}

void BanUserFromChat(DevicePerformanceType type) {
  auto& backend = GameBackendService::Instance();
  backend.Send(std::make_shared<SetDevicePerformanceCommand>(type, "CHTBN"));
  if (type == DevicePerformanceType::Device) backend.Ping();
  // The chat then opens another line, on which the server says what the player may still do. One that is just being
  // opened stays, because the chat would not hear of its end.
  auto& socket = SocketService::Instance();
  if (type == DevicePerformanceType::Chat && socket.IsConnected()) socket.Disconnect();
}
}  // namespace

void BadWordFilterService::Initialize(Language language) {
  _language = language;
  LoadData();
  AskForWords();
}

void BadWordFilterService::AskForWords() {
  const auto store = [this](const auto& soft, const auto& hard, const auto& deviceBan) {
    KeyPrefsUtils::RemoteBanWord.Set(ToPattern(hard));
    KeyPrefsUtils::RemoteForbiddenWord.Set(ToPattern(soft));
    KeyPrefsUtils::RemoteDeviceBanWord.Set(ToPattern(deviceBan));
    _remoteWords = {};
    _answers.clear();
    _synced = {};
  };
  // On a new phone the server first wants a full sync, which cancels this question.
  const auto askLater = [this] {
    LogManager::LogWarning(LogTag::Debug, "Failed to get remote chat ban list");
    _synced = ServerNews::Instance().Synced.Subscribe({this, [this](auto&) { AskForWords(); }}, SyncOrder::Chat);
  };
  GameBackendService::Instance().Send(std::make_shared<GetForbiddenWordsCommand>(
      GetForbiddenWordsCommand::Success{this, store}, Callback<>{this, askLater}));
}

void BadWordFilterService::LoadData() {
  const auto lists = ServerJson::Parse(Resources::Instance().ReadText("badwords").value_or(""));
  if (lists.IsMissing()) return LogManager::LogError(LogTag::Social, "There is an error loading bad word filter data!");
  _wordsOfLanguage = BadWordList(lists[NamesOf(_language).Code]);
  _wordsOfAll = BadWordList(lists["dflt"]);
  _answers.clear();
  LogManager::LogInfo(LogTag::Social, "Bad words loaded successfully for language \"{}\".", NamesOf(_language).Code);
}

bool BadWordFilterService::ContainsBannedOrForbiddenWord(const std::string& text, bool canBan) {
  const std::string plain = WithoutEmojiAndBlanks(text);
  for (size_t i = 0; i < _remoteWords.size(); ++i) {
    const auto& [stored, ban] = RemoteLists[i];
    if (!_remoteWords[i]) _remoteWords[i] = BuildWordRegex(stored());
    if (_remoteWords[i]->pattern().empty() || !re2::RE2::PartialMatch(plain, *_remoteWords[i])) continue;
    if (canBan && ban != DevicePerformanceType::None) BanUserFromChat(ban);
    return true;
  }
  return false;
}

bool BadWordFilterService::IsMessageValid(const std::string& message, bool canBan) {
  const std::string visible = InvisibleCharacterUtils::RemoveInvisibleCharacters(message);
  if (visible.find_first_not_of(' ') == visible.npos || ContainsBannedOrForbiddenWord(visible, canBan)) return false;
  const bool hasShortWords = _language == Language::Japanese || _language == Language::Korean;
  for (const std::string_view word : Split(visible, " "))
    if (ToCharacters(word).size() >= (hasShortWords ? 1 : 2) && !Judge(std::string(word), canBan)) return false;
  return true;
}
bool BadWordFilterService::IsWordValid(const std::string& word, bool canBan) {
  return Judge(InvisibleCharacterUtils::RemoveInvisibleCharacters(word), canBan);
}
std::string BadWordFilterService::ReplaceWordsWithCharacters(const std::string& message) const {
  const std::string visible = InvisibleCharacterUtils::RemoveInvisibleCharacters(message);
  std::string masked;
  for (const std::string_view word : Split(visible, " ")) {
    std::u32string letters = ToCharacters(word);
    const std::u32string clear = InSmallLettersOnly(std::string(word));
    if (letters.size() > 2 && !(_wordsOfLanguage.Allows(clear, true) && _wordsOfAll.Allows(WithDots(clear), true)))
      std::ranges::replace_if(letters, [](char32_t letter) { return letter < U'0' || letter > U'9'; }, U'*');
    masked += engine::ToText(letters) + ' ';
  }
  return masked;
}

// Remembers the answers, because most words of a chat occur often.
bool BadWordFilterService::Judge(const std::string& word, bool canBan) {
  constexpr size_t MaxWordValidityCacheSize = 4000;
  if (const auto known = _answers.find(word); known != _answers.end()) return known->second;
  const std::u32string clear = InSmallLettersOnly(word);
  const bool isValid = !ContainsBannedOrForbiddenWord(word, canBan) && _wordsOfLanguage.Allows(clear) &&
                       _wordsOfAll.Allows(WithDots(clear));
  if (_answers.size() >= MaxWordValidityCacheSize) _answers.clear();
  return _answers[word] = isValid;
}
}  // namespace game
