/*
 * Lists the lives that wait in the inbox and lets the player take them one by one. Initialize
 * builds the rows and rebuilds all of them whenever the inbox or the team changes. A row's button
 * leads to GetLife, which claims the life by its id, sends a heart to the life panel and slides
 * the row out. Until that row is gone, `_isRowMovingOut` holds back further taps.
 */
#include "social/inbox/InboxDialog.h"

#include <fmt/format.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/toparea/LifeAnimation.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/ClaimService.h"
#include "player/InboxService.h"
#include "player/LifeService.h"
#include "player/Prices.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialService.h"
#include "system/CameraService.h"
#include "ui/ShopService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/CenterAttractScrollableArea.h"
#include "ui/scroll/VerticalDefaultScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(InboxLifeEntry);
COMPONENT(InboxDialog);

static constexpr int AboveTheDialog = 1000;

void InboxLifeEntry::Initialize(const InboxEntity& life, VerticalScrollableArea& list, Callback<> onGet) {
  const auto say = [this](const std::string& sender, const std::string& message) {
    _senderText->SetText(sender);
    _sendMessageText->SetText(message);
  };
  switch (life.SourceType) {
    case InboxSourceType::TeamHelp: {
      // A negative user id becomes 0 before it goes into the report's identifier.
      const auto identify = [id = std::max<int64_t>(life.UserId, 0)] {
        return ReportableContentIdentifier::OfUser(id);
      };
      // The sender's name was written by another player, so it is shown through ForeignText and
      // can be reported; the other sources use the game's own texts.
      say(ForeignText::Shown(life.From, ForeignText::Name), FastLocalize::Get("sent_life"));
      ReportableText::Make(*_senderText,
                           {.ReportType = UserGeneratedContentReportType::Nick, .GetIdentifier = identify})
          .SetTargetMask(&list);
      break;
    }
    case InboxSourceType::GiftBox:
      say(FastLocalize::Get("gift_box"), FastLocalize::Get("free_life"));
      break;
    case InboxSourceType::Chest:
      say(FastLocalize::Get("star_chest"), FastLocalize::Get("free_life"));
      break;
    default:
      say(FastLocalize::Get("exclaimed", FastLocalize::Get("free_life")),
          "1 " + FastLocalize::Get("extra_life_option"));
  }
  _getButton->SetTargetMask(&list);
  _getButton->AssignAction(std::move(onGet));
}

// Goes through the button, so that it takes the same path as a tap.
void InboxLifeEntry::Get() {
  _getButton->Click();
}

void InboxDialog::Open() {
  const auto& social = SocialService::Instance();
  // Only a player without a team, while the social part is open, gets the layout with the team
  // entry.
  const bool canJoin = social.IsOpen() && social.TeamId() == 0;
  DialogService::Instance().OpenDialog<InboxDialog>(canJoin ? "Dialogs/InboxDialogWithTeamEntry"
                                                            : "Dialogs/InboxDialog");
}
void InboxDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Close(); }});
  // May be null, since Open chooses between two layouts.
  if (_teamButton)
    _teamButton->AssignAction([] {
      DialogService::Instance().CloseAllDialogsSilent();
      MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true, PageTriggerSourceType::Inbox);
    });
  CreateEntries();
  auto& social = SocialService::Instance();
  // One callback serves all three events; OnTeamJoin also passes a number, which its wrapper
  // drops.
  const Callback<> rebuild{this, [this] { CreateEntries(); }};
  _subscriptions.push_back(InboxService::Instance().OnInboxEntryUpdated.Subscribe(rebuild));
  _subscriptions.push_back(social.OnTeamLeave.Subscribe(rebuild));
  _subscriptions.push_back(social.OnTeamJoin.Subscribe({this, [rebuild](int) { rebuild(); }}));
  // Lifts the life panel by 1000. OnCloseAnimationCompleted takes the same amount off again, so
  // the two calls must stay a pair.
  MainSceneUI::Instance().TopPanel().ChangeLifePanelSorting(true, AboveTheDialog);
  if (ShopService* shop = ShopService::Find())
    shop->FillBannerRow({*_offers, ShopType::ShopInboxBanner, ShopTrigger::Inbox, "InboxDialog", Prices::AllLives, {}});
}
void InboxDialog::OnCloseAnimationCompleted() {
  // Find instead of Instance, because the main scene may be gone by now, and then there is nothing
  // to lower.
  if (auto* home = MainSceneUI::Find()) home->TopPanel().ChangeLifePanelSorting(false, -AboveTheDialog);
  DialogBase::OnCloseAnimationCompleted();
}

void InboxDialog::CreateEntries() {
  _scrollContent->RemoveAllChildren(true);
  // A row that was sliding out has just been removed with the rest. If the flag stayed set,
  // GetLife would ignore every later tap.
  _isRowMovingOut = false;
  const auto lives = InboxService::Instance().GetAllInboxEntities();
  for (const auto& life : lives) {
    auto& entry = Instantiate<InboxLifeEntry>("Dialogs/InboxLifeEntry", &_scrollContent->Object());
    // The id is copied because `lives` ends with this method, while the button can be tapped long
    // after.
    entry.Initialize(*life, *_scrollableArea, {this, [this, id = *life->Id, &entry] { GetLife(id, entry); }});
    // A new row does not have the dialog's sorting offset yet, so it is added here.
    SortingExtensions::AddSortingOffset(entry.Object(), GetDialogSortingOrderOffset());
    _scrollContent->AddChild(entry.RectFrame());
  }
  UpdateCount(int(lives.size()));
}
void InboxDialog::UpdateCount(int count) {
  _emptyText->SetActive(count == 0);
  // With 3 lives this reads "3/", then the limit, then the label.
  _infoText->SetText(fmt::format("{}/{} {}", count, InboxService::LifeAskLimit, FastLocalize::Get("free_lives")));
}

void InboxDialog::GetLife(int id, InboxLifeEntry& entry) {
  if (_isRowMovingOut) return;
  auto& lives = LifeService::Instance();
  // With full or unlimited lives the entry stays in the inbox, and the player only sees why.
  if (lives.State() == LifeState::Unlimited || lives.State() == LifeState::Full) {
    const char* reason = lives.State() == LifeState::Full ? "lives_full" : "unlimited_lives_info";
    return MainSceneUI::Instance().ShowFloatingMessageAtPosition(
        FastLocalize::Get(reason), {CameraService::Instance().CameraX(), entry.Object().Position().y - 2, 0});
  }
  // Filled by `take`, which holds it by reference. The claim must therefore run `take` before it
  // returns; the log below already reads the row.
  InboxDao::Row life;
  const auto take = [&life, id] {
    life = InboxService::Instance().RemoveById(id);
    // The id must still be in the inbox; an empty row means that it was not found.
    Assert(bool(life), "this life was taken already");
  };
  ClaimService::Instance().ClaimReward({InventoryType::Life, 1}, take,
                                       {.Reason = ClaimReason{"InboxLifeUse"}, .IsSeenArriving = true});
  lives.UpdateCurrentLifeStates();
  LogManager::LogInfo(LogTag::Life, "Life used {0}, from {1} sourceType: {2}", id, life->From,
                      EnumText(life->SourceType));

  LifePanel& panel = MainSceneUI::Instance().TopPanel().Lives();
  // Hangs beside the panel and not in the row, because the row is destroyed below while the heart
  // still flies. Its start is read from the row before that.
  auto& heart = Instantiate<LifeAnimation>("UI/LifeAnimation", panel.Object().Parent());
  heart.Object().SetPosition(entry.HeartPosition());
  heart.StartAnimation(SortingLayer::Dialog, panel, 0, 1);

  // Set before RemoveChild, so that the callback has the last word even if it were called at once.
  _isRowMovingOut = true;
  // The callback uses only the dialog, as the entry is destroyed right after this call. The count
  // is taken from the rows that are left.
  _scrollContent->RemoveChild(entry.RectFrame(), true, {this, [this] {
    _isRowMovingOut = false;
    UpdateCount(_scrollContent->ChildCount());
  }});
  entry.Object().Destroy();
}
}  // namespace game
