/*
 * Fills the dialog for three occasions: the _dialogType set in the template picks the texts and
 * the picture, and parts that a template may lack are set up only if present.
 */
#include "collection/dialogs/CollectionBookendDialog.h"

#include "collection/cards/CardLooks.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionBookendDialog);

void CollectionBookendDialog::Initialize() {
  using enum CollectionLocalizationKey;
  // The rows must keep the order of CollectionBookendDialogType, whose value is the index:
  // SecondStageStart is 1 and gets the golden name.
  static constexpr struct {
    CollectionLocalizationKey Title, Info;
    CollectionIllustration Picture;
  } looks[] = {{CollectionNameFull, JoinDialogInfoTextFirstStage, CollectionIllustration::Start},
               {CollectionNameGold, JoinDialogInfoTextSecondStage, CollectionIllustration::SecondStageStart},
               {CollectionNameFull, FinishDialogInfoText, CollectionIllustration::End}};
  const auto& look = looks[int(_dialogType)];
  _titleText->SetText(CardLooks::Text(look.Title));
  _infoText->SetText(CardLooks::Text(look.Info));
  if (SceneObject* const picture = CardLooks::Illustration(look.Picture, *_illustration))
    SortingExtensions::SetSortingLayer(*picture, SortingLayer::Dialog);
  // The timer gets a function instead of a number, so it can ask for the time left again.
  if (_timer) _timer->Initialize([] { return CollectionService::Instance().RemainingTime(); }, {});
  if (_eliteBadge) _eliteBadge->SetActive(CollectionService::Instance().IsCollectionEligibleForEliteRound());
  _playButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
