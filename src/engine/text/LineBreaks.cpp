#include "engine/text/LineBreaks.h"

#include <string_view>

namespace engine {
namespace {
// Marks that close or go on with what stands before them; small letters and signs of repetition in Japanese.
constexpr std::u32string_view NeverFirst =
    U"!?:;,.%)]}»›”’…‥·°"
    U"、。，．・：；？！％）］｝」』】〉》〕〟～〜ー々ゝゞヽヾ"
    U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
constexpr char32_t InlinePicture = 0xfffc;
constexpr std::u32string_view NeverLast = U"([{«‹“‘¿¡#$£€¥₩（［｛「『【〈《〔〝￥";

bool IsOneOf(char32_t c, std::u32string_view characters) {
  return characters.find(c) != characters.npos;
}
bool IsBetween(char32_t c, char32_t first, char32_t last) {
  return c >= first && c <= last;
}

bool IsSpace(char32_t c) {
  return c == ' ' || c == 0x3000;
}
bool IsHiragana(char32_t c) {
  return IsBetween(c, 0x3041, 0x309f);
}
bool IsKatakana(char32_t c) {
  return IsBetween(c, 0x30a1, 0x30ff) && c != U'・';
}
bool IsHan(char32_t c) {
  return c == U'々' || IsBetween(c, 0x3400, 0x9fff) || IsBetween(c, 0xf900, 0xfaff);
}
bool IsWide(char32_t c) {
  return IsHan(c) || IsBetween(c, 0x3001, 0x30ff) || IsBetween(c, 0xff01, 0xff60);
}
}  // namespace

// Korean is written with spaces and breaks only there, like Latin. Japanese has none: a phrase mostly ends in Hiragana,
// often with を, and begins with another script; words in Katakana stay whole.
LineBreak BreakBetween(char32_t before, char32_t after) {
  if (IsSpace(after) || IsOneOf(after, NeverFirst) || IsOneOf(before, NeverLast)) return LineBreak::Never;
  if (IsSpace(before) || (before == InlinePicture && after == InlinePicture)) return LineBreak::Good;
  if (IsOneOf(before, U"-–—/") && !IsBetween(after, '0', '9')) return LineBreak::Allowed;
  if (!IsWide(before) && !IsWide(after)) return LineBreak::Never;
  if (IsKatakana(before) && IsKatakana(after)) return LineBreak::Never;
  if (!IsWide(before)) return LineBreak::Never;  // a number and what it counts
  if (IsOneOf(before, U"、。，．・：；？！を")) return LineBreak::Good;
  if (IsHiragana(after) || IsOneOf(before, U"おご")) return LineBreak::InsideWord;
  if (IsOneOf(before, U"）］｝」』】〉》〕")) return LineBreak::Good;
  if (IsHiragana(before)) return LineBreak::Good;
  return LineBreak::Allowed;
}
}  // namespace engine
