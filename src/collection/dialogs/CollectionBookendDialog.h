#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;
class TypesetterTemplate;
enum class CollectionBookendDialogType { Start, SecondStageStart, Complete };

// Introduces a season of the card collection or its second stage, or tells that the season is over. Each of these has a
// template of its own.
class CollectionBookendDialog final : public DialogBase {
 public:
  static constexpr const char *Start = "Dialogs/CollectionFlow/CollectionBookendDialog_Start",
                              *SecondStageStart = "Dialogs/CollectionFlow/CollectionBookendDialog_SecondStageStart",
                              *End = "Dialogs/CollectionFlow/CollectionBookendDialog_End";
  // Takes all that it shows from the present season, which may be another one afterwards.
  void Initialize();

 private:
  CollectionBookendDialogType _dialogType{};
  Ref<TypesetterTemplate> _titleText, _infoText;
  Ref<SceneObject> _illustration;
  Ref<ActionButton> _playButton;
  OptionalRef<DialogTimer> _timer;       // while there is time left
  OptionalRef<SceneObject> _eliteBadge;  // of a golden second stage
  FIELDS(DialogBase, _dialogType, _titleText, _infoText, _illustration, _playButton, _timer, _eliteBadge)
};
}  // namespace game

template <>
struct engine::EnumNames<game::CollectionBookendDialogType> {
  static constexpr std::string_view Names[] = {"Start", "SecondStageStart", "Complete"};
};
