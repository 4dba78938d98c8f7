#pragma once
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
class InteractableObject;

// Makes links in legal texts work: Read our <tarvo-link="https://...">Terms</tarvo-link>. The tags are taken out of the
// text, and invisible buttons are laid over the words.
class GlyphTextHyperlinkUtils {
 public:
  struct CustomLinkInfo {
    int StartIndex, Length;  // of its words among the characters of the text without tags
    std::string Url;
  };
  struct LinkedText {
    std::string Text;  // without the tags
    std::vector<CustomLinkInfo> Links;
  };
  static LinkedText ParseCustomLinks(const std::string& text);

  struct LinkRules {
    InteractableObject* TargetMask = nullptr;  // links are touched only inside of it
    // For texts that are shown before the home screen: links work while input is locked, and make no sound and no
    // vibration.
    bool IsBeforeHome = false;
    Callback<std::string> OnClicked = {};  // with the link, after it was opened
  };
  // Adds one button to `container` for each line of each link. A click opens the link if it is a web address.
  static void ParseAndCreateLinkButtons(TextRenderer& text, SceneObject& container, const LinkRules& rules);
  static void ParseAndCreateLinkButtons(TextRenderer& text, SceneObject& container) {
    ParseAndCreateLinkButtons(text, container, {});
  }

 private:
  static void CreateSingleLineButton(const TextRenderer& text, int first, int last, const std::string& url,
                                     SceneObject& container, const LinkRules& rules);
};
}  // namespace game
