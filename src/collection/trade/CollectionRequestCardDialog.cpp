#include "collection/trade/CollectionRequestCardDialog.h"

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/RewardDisplay.h"
#include "social/chat/cards/CardRequestService.h"
#include "social/teams/SocialPage.h"
#include "system/CameraService.h"
#include "ui/CardViewBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/GridScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(CollectionSetTitleEntry);
COMPONENT(CollectionRequestCardEntry);
COMPONENT(CollectionRequestCardDialog);

void CollectionSetTitleEntry::Initialize(SetId set, int missingCardCount) {
  const SetLook look = CardLooks::Set(set);
  _nameText->SetText(look.Name);
  _stateText->SetText(fmt::format("{0}/{1}", SetId::Cards - missingCardCount, int(SetId::Cards)));
  if (look.Colors) _background->SetColour(look.Colors->SetBackgroundGradientTop);
  _rewardDisplay->SetRewardData(CollectionService::Instance().GetSetRewardData(set));
}

void CollectionRequestCardEntry::Initialize(int cardId, InteractableObject& list, Callback<> onSelect) {
  if (const Card* card = CollectionCardService::GetCardDatumById(cardId)) _card->Initialize(CardLooks::Face(*card));
  _selectButton->SetTargetMask(&list);
  _selectButton->AssignAction(std::move(onSelect));
  Select(false);
}

void CollectionRequestCardDialog::Open(Callback<> onCancel) {
  DialogService::Instance().OpenDialog<CollectionRequestCardDialog>("Dialogs/Collection/CollectionRequestCardDialog",
                                                                    std::move(onCancel));
}
void CollectionRequestCardDialog::Initialize(Callback<> onCancel) {
  _onCancel = std::move(onCancel);
  _closeButton->AssignAction({this, [this] { Cancel(); }});
  _sendButton->AssignAction({this, [this] { SendRequest(); }});
  _sendButton->SetButtonActiveState(false);

  const auto make = [this](const char* name) -> RectFrame& {
    return *Instantiate(std::string("Dialogs/Collection/") + name, &_grid->Object()).Get<RectFrame>();
  };
  for (const auto& set : CollectionCardService::GetAvailableForRequestCards()) {
    if (set.CardIds.empty()) continue;
    const std::string id = std::to_string(set.Set.Number);
    RectFrame& title = make("CollectionSetTitleEntry");
    title.Object().Get<CollectionSetTitleEntry>()->Initialize(set.Set, set.MissingCardCount);
    _grid->AddChild("set_" + id, &title, {.WidthPercentage = 100});
    _grid->AddChild("cards_" + id, nullptr,
                    {.WidthPercentage = 100, .HorizontalAlignment = HorizontalAlignment::AlignToStart});
    for (const int cardId : set.CardIds) {
      RectFrame& frame = make("CollectionRequestCardEntry");
      auto& entry = *frame.Object().Get<CollectionRequestCardEntry>();
      entry.Initialize(cardId, *_scrollableArea, {this, [this, cardId, &entry] { SelectCard(cardId, entry); }});
      _grid->AddChild("card_" + std::to_string(cardId), &frame, {.WidthPercentage = 33.3f}, "cards_" + id);
    }
  }
  _scrollableArea->ScrollContentToStart();
}
void CollectionRequestCardDialog::SelectCard(int cardId, CollectionRequestCardEntry& entry) {
  if (_selected) _selected->Select(false);
  _selected = &entry;
  entry.Select(true);
  _cardId = cardId;
  _sendButton->SetButtonActiveState(true);
}

void CollectionRequestCardDialog::SendRequest() {
  const auto say = [this](const char* term) {
    const float height = _sendButton->Object().Position().y + 0.65f;
    MainSceneUI::Instance().ShowFloatingMessageAtPosition(FastLocalize::Get(term),
                                                          {CameraService::Instance().CameraX(), height, 0});
  };
  if (_cardId == 0) return say("pick_card_first");
  const auto& season = CollectionService::Instance();
  if (season.CanRequestCards()) {
    CardRequestService::Instance().SendCardRequest(_cardId, CardRequestService::From::Chat);
    return Close();
  }
  say(season.GetRefusal());
  if (season.IsSettling()) return;
  SocialPage::Find()->ReloadTeamPage();
  Cancel();
}
void CollectionRequestCardDialog::Cancel() {
  _onCancel();
  Close();
}
bool CollectionRequestCardDialog::CloseByBackButton() {
  Cancel();
  return true;
}
}  // namespace game
