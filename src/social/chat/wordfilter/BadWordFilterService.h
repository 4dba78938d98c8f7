#pragma once
#include <array>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/texts/Texts.h"
#include "foundation/scopes/Service.h"
#include "social/chat/wordfilter/BadWordList.h"

namespace game {
// Decides whether others may read what a player has typed. The game ships words of each language, and the game server
// adds its own, some of which ban the player who writes them.
class BadWordFilterService final : public Service<BadWordFilterService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(Language language);

  // Checks a message word by word. `canBan`: the player himself wants to send it, and some words ban him for that.
  bool IsMessageValid(const std::string& message, bool canBan);
  // Checks a name or a search, which may hide a word behind blanks.
  bool IsWordValid(const std::string& word, bool canBan);
  // The message with stars in place of its bad words, each word with a blank behind it. Milder than the checks: what
  // merely looks like a bad word stays.
  std::string ReplaceWordsWithCharacters(const std::string& message) const;

 private:
  void LoadData();
  void AskForWords();
  bool ContainsBannedOrForbiddenWord(const std::string& text, bool canBan);
  bool Judge(const std::string& word, bool canBan);

  Subscription _synced;
  Language _language = Language::English;
  BadWordList _wordsOfLanguage, _wordsOfAll;
  std::array<std::shared_ptr<const re2::RE2>, 3> _remoteWords;  // null until they are first needed
  std::unordered_map<std::string, bool> _answers;               // of words that were asked for
};
}  // namespace game
