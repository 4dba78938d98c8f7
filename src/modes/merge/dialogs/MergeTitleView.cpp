#include "modes/merge/dialogs/MergeTitleView.h"

#include "engine/drawing/Material.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "modes/merge/MergeLook.h"

namespace game {
COMPONENT(MergeDialogTitle);
COMPONENT(MergeTitleView);

void MergeDialogTitle::Initialize(const std::string& title) {
  const MergeLook& look = MergeLookService::Instance().Look();
  _titleTextUnderlay->SetColour(look.TitleUnderlay);
  MaterialValues outline;
  outline.Set("_OutlineWidth", 0.1f);
  for (const char* part : {"_OutlineColor", "_UnderlayColor"}) outline.Set(part, look.TitleOutline);
  _titleTextUnderlay->SetOverrides(std::move(outline));
  _titleTextDefault->SetGradient(look.TitleDefault);
  _titleTextHighlight->SetGradient(look.TitleHighlight);
  for (const auto& layer : {_titleTextUnderlay, _titleTextDefault, _titleTextHighlight}) layer->SetText(title);
}
void MergeDialogTitle::Started() {
  if (const auto look = MergeLookService::Instance().Loaded(); look && !_lookText.empty())
    Initialize(look->Text(_lookText));
}

void MergeTitleView::Initialize() {
  const MergeLook& look = MergeLookService::Instance().Look();
  _upTitle->Initialize(look.Text("TitleUp"));
  _downTitle->Initialize(look.Text("TitleDown"));
}
}  // namespace game
