/*
 * The stay and close buttons only close the dialog, while the quit button first goes through the
 * queued warning pages and leaves the level when none is left.
 */
#include "gameplay/dialogs/QuitLevelDialog.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/dialogs/WarningFlow.h"
#include "gameplay/session/GameManager.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(QuitLevelDialog);

// The first page is up at once, so at most two presses bring another warning and the third one
// quits.
static constexpr size_t MaxQuitDialogCount = 3;

QuitLevelDialog::QuitLevelDialog() = default;
QuitLevelDialog::~QuitLevelDialog() = default;

void QuitLevelDialog::Initialize() {
  _quitWarningFlow = std::make_unique<QuitWarningFlow>(*_contentContainer, MaxQuitDialogCount);
  for (const auto& button : {_closeButton, _stayButton}) button->AssignAction({this, [this] { Close(); }});
  _quitButton->AssignAction({this, [this] { QuitLevel(); }});
}

void QuitLevelDialog::QuitLevel() {
  const bool isWarned = _quitWarningFlow->TryShowWarning({this, [this] { SetInteractionsActive(false); }},
                                                         {this, [this] { SetInteractionsActive(true); }});
  if (isWarned) return;
  Close();
  GameManager::Instance().Quit();
}
}  // namespace game
