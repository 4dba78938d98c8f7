#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// A title in the colours of the event: three layers of the same text, dark below, then its face, and light on top.
class MergeDialogTitle final : public Component {
 public:
  void Initialize(const std::string& title);
  void Started() override;

 private:
  std::string _lookText;  // key of the text in the event's look; empty if Initialize is called with another one
  Ref<TypesetterTemplate> _titleTextUnderlay, _titleTextDefault, _titleTextHighlight;
  FIELDS(Component, _lookText, _titleTextUnderlay, _titleTextDefault, _titleTextHighlight)
};

// The name of the event, in two lines.
class MergeTitleView final : public Component {
 public:
  void Initialize();

 private:
  Ref<MergeDialogTitle> _upTitle, _downTitle;
  FIELDS(Component, _upTitle, _downTitle)
};
}  // namespace game
