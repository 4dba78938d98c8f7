/*
 * Turns tagged links in a text into touchable areas. FindLink cuts out one link at a time, and
 * ParseCustomLinks joins the pieces without the link tags and notes where the words stand.
 * ParseAndCreateLinkButtons shows that text and lays buttons over its lines. Indices count
 * laid-out characters, not bytes, so parsing and layout must count alike.
 */
#include "ui/interactables/GlyphTextHyperlinkUtils.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Fonts.h"
#include "foundation/texts/InvisibleCharacterUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
constexpr std::string_view OpeningTag = "<tarvo-link", ClosingTag = "</tarvo-link>";

// Only the text is put in lower case, so the tag must be passed in lower case. The unsigned
// parameter keeps UTF-8 bytes from becoming negative, for which tolower is undefined.
size_t FindTag(std::string_view text, std::string_view tag, size_t from) {
  const auto isSame = [](unsigned char a, char b) { return std::tolower(a) == b; };
  const auto found = std::search(text.begin() + long(from), text.end(), tag.begin(), tag.end(), isSame);
  return found == text.end() ? text.npos : size_t(found - text.begin());
}

// One whole link from its first tag to its last.
struct Link {
  size_t Begin = std::string_view::npos, End = 0;
  std::string_view Url, Words;
};
// Gives the next complete link, or one whose Begin is npos. After a malformed tag the search goes
// on one character further, and the tag stays in the text. In <tarvo-link="u">A</tarvo-link> the
// address begins at 13, the words at 16, and End is 30.
Link FindLink(std::string_view text, size_t from) {
  for (Link link; (link.Begin = FindTag(text, OpeningTag, from)) != text.npos; from = link.Begin + 1) {
    const auto skip = [text](size_t at, char wanted) {
      return text.substr(at).starts_with(wanted) ? at + 1 : text.npos;
    };
    // Limited to the size, because substr throws when it is given npos.
    const auto skipSpaces = [text](size_t at) { return std::min(text.find_first_not_of(" \t\n", at), text.size()); };
    const size_t sign = skip(skipSpaces(link.Begin + OpeningTag.size()), '=');
    const size_t url = sign == text.npos ? sign : skip(skipSpaces(sign), '"');
    const size_t urlEnd = url == text.npos ? url : text.find('"', url);
    if (urlEnd == text.npos || urlEnd == url || !text.substr(urlEnd).starts_with("\">")) continue;
    const size_t words = urlEnd + 2, end = FindTag(text, ClosingTag, words);
    if (end == text.npos) continue;
    link.Url = text.substr(url, urlEnd - url);
    link.Words = text.substr(words, end - words);
    link.End = end + ClosingTag.size();
    return link;
  }
  return {};
}

// The characters as the layout counts them: without other tags, which may stand around or inside the words.
std::pmr::vector<MarkedCharacter> Characters(std::string_view text) {
  return ReadMarkup(text, true, Fonts::Instance().Sprites());
}
}  // namespace

GlyphTextHyperlinkUtils::LinkedText GlyphTextHyperlinkUtils::ParseCustomLinks(const std::string& text) {
  LinkedText found;
  size_t from = 0;
  for (Link link; (link = FindLink(text, from)).Begin != text.npos; from = link.End) {
    found.Text.append(text, from, link.Begin - from);
    // Counted in the text built so far, so link tags cut out earlier do not shift the index.
    const auto before = Characters(found.Text);
    const auto words = Characters(link.Words);
    const auto isSpace = [](const MarkedCharacter& c) { return InvisibleCharacterUtils::IsWhiteSpace(c.Character); };
    const auto first = std::ranges::find_if_not(words, isSpace);
    // Searches backwards, but not past `first`, so words made of spaces alone get length 0. For "
    // Terms " `first` is 1 and `last` is 6: the length is 5, and the spaces stay in the text.
    const auto last = std::find_if_not(words.rbegin(), std::make_reverse_iterator(first), isSpace).base();
    found.Links.push_back({int(before.size()) + int(first - words.begin()), int(last - first), std::string(link.Url)});
    found.Text += link.Words;
  }
  found.Text.append(text, from);
  return found;
}

void GlyphTextHyperlinkUtils::ParseAndCreateLinkButtons(TextRenderer& text, SceneObject& container,
                                                        const LinkRules& rules) {
  const LinkedText found = ParseCustomLinks(text.Text());
  // Must come before the layout is read, since the indices belong to the text without link tags.
  text.SetText(found.Text);
  const auto& characters = text.Layout().Characters;
  for (const CustomLinkInfo& link : found.Links) {
    const int end = std::min(link.StartIndex + link.Length, int(characters.size()));
    // A link from 10 to 17 that wraps after 13 gives the buttons 10 to 13 and 14 to 17. Testing
    // for the end first keeps i + 1 inside the layout.
    for (int first = link.StartIndex, i = first; i < end; ++i)
      if (i + 1 == end || characters[size_t(i) + 1].Line != characters[size_t(i)].Line) {
        CreateSingleLineButton(text, first, i, link.Url, container, rules);
        first = i + 1;
      }
  }
}

void GlyphTextHyperlinkUtils::CreateSingleLineButton(const TextRenderer& text, int first, int last,
                                                     const std::string& url, SceneObject& container,
                                                     const LinkRules& rules) {
  Bounds area;
  for (int i = first; i <= last; ++i) {
    const TextCharacter& character = text.Layout().Characters[size_t(i)];
    if (!character.IsVisible) continue;
    area.Add(Vec3(character.BottomLeft, 0));
    area.Add(Vec3(character.TopRight, 0));
  }
  if (area.IsEmpty()) return;
  auto& button = Instantiate<GenericActionButton>("Generic/GenericActionButton", &container);
  button.Object().SetPosition(text.Object().ToWorld(area.Centre()));
  button.Object().Get<BoxCollider>()->SetSize(area.Size());
  button.SetSorting(text.Layer(), text.Order() + 1);
  button.SetTargetMask(rules.TargetMask);
  // The address and the callback are copied, because the click comes after the parsed links are
  // gone.
  button.AssignAction({&button, [url, onClicked = rules.OnClicked] {
    Device::Instance().OpenLink(url);
    onClicked(url);
  }});
  if (!rules.IsBeforeHome) return;
  button.SetSoundEnabled(false);
  button.SetHapticEnabled(false);
  button.AssignLockCheck([] { return false; });
}
}  // namespace game
