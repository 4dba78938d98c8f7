#pragma once
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// A text of a screen or dialog. A template says either the text itself or the term under which it stands in the tables;
// docs/texts.md tells more.
class TypesetterTemplate : public TextRenderer {
 public:
  // A text that was set before the object was first active stays.
  void Created() override;
  // One text for each language, with English first, for content that brings its own.
  void SetLocalizations(const std::vector<std::string>& texts, const std::vector<std::string>& values = {});
  // Another look by its name, as "AguBlack_Green". A text inside a mask stays masked.
  void UpdateMaterial(const std::string& name);

 private:
  std::string _termLocalizationKey;
  FIELDS(TextRenderer, _termLocalizationKey)
};
}  // namespace game
