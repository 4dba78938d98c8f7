/*
 * Checks how texts are cleaned before the game shows or counts them. Tags and characters that
 * can't be shown are cut, invisible characters don't count towards a length, and emojis become
 * single characters listed in a table file. The emoji tests put that table into a World before
 * they parse.
 */
#include <gtest/gtest.h>

#include "foundation/texts/EmojiUtils.h"
#include "foundation/texts/InvisibleCharacterUtils.h"
#include "foundation/texts/RegexUtil.h"
#include "tests/support/World.h"

namespace game {
namespace {
TEST(TypedTexts, LoseTagsAndSpareSpaces) {
  const std::pair<const char*, const char*> texts[] = {{"  <b>Hi</b>  there", "Hi there"},
                                                       {"it’s ‘fine’ ", "it's 'fine' "},
                                                       {"<B>loud</B> <3 1<2>", "<B>loud</B> <3 1<2>"},
                                                       {"a<!-- b -->c<br/>d</ e", "acd</ e"},
                                                       {"<<b>>", "<>"}};
  for (const auto& [typed, tidy] : texts) EXPECT_EQ(RegexUtil::TrimTags(typed), tidy);
  // Letters with marks, the space and the won sign stay; the quote, signs, line break and katakana
  // go.
  EXPECT_EQ(RegexUtil::TrimUnavailableCharacters("Şıı\"k*#@ ₩5\nアé|"), "Şıık ₩5é");
}

TEST(TypedTexts, AreEmptyWhenNobodySeesThem) {
  // An emoji outside the basic plane counts as 2, and spaces count only between visible
  // characters.
  const std::pair<const char*, int> texts[] = {
      {"", 0}, {"\u3164\u200B", 0}, {" a ", 1}, {"\U0001F600", 2}, {"a\u200Bb c", 4}};
  for (const auto& [typed, length] : texts)
    EXPECT_EQ(InvisibleCharacterUtils::GetVisibleLength(typed), length) << typed;
  EXPECT_EQ(InvisibleCharacterUtils::RemoveInvisibleCharacters("a\nb\u00ADc\x01"), "a bc");
}

TEST(Emoji, BecomeCharactersOfTheGame) {
  // Keys are hexadecimal and values decimal, so 57344 is U+E000. Of the two lines for 1f600 the
  // first wins.
  World world({{"Fonts/EmojiUnicodeLib.txt", "2764:57344\n1f600:57345\r\n1f1f9-1f1f7:57346\n\n1f600:1"}});
  // The replaced heart takes its variation selector along. Two regional letters form one flag, and
  // the third stays alone.
  EXPECT_EQ(EmojiUtils::ParseEmojis("hi\u2764\uFE0F \U0001F600\U0001F1F9\U0001F1F7\U0001F1F7"),
            "hi\uE000 \uE001\uE002\U0001F1F7");
  EXPECT_TRUE(EmojiUtils::IsEmoji("\U0001F600"));
  EXPECT_FALSE(EmojiUtils::IsEmoji("\U0001F600!"));
}

TEST(Emoji, StayAsTheyAreWithoutAWholeTable) {
  // The key "heart" is no hexadecimal number, and this one line makes the sound line before it
  // useless too.
  World world({{"Fonts/EmojiUnicodeLib.txt", "2764:57344\nheart:57345\n"}});
  world.ExpectError("Error occured while loading emoji dictionary!");
  EXPECT_EQ(EmojiUtils::ParseEmojis("\u2764"), "\u2764");
}
}  // namespace
}  // namespace game
