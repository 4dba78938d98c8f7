/*
 * Takes the player from the filled-in form to a request to found a team. The fee is paid before
 * the request is sent, and if coins are short the shop gets one chance to help. SocialPage
 * supplies the callback for the outcome.
 */
#include "social/teams/TeamCreateView.h"

#include <teamMetaData.pb.h>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/Prices.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamFee.h"
#include "social/teams/TeamMetaDataContainer.h"
#include "ui/ShopService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamCreateView);

void TeamCreateView::Initialize() {
  _createTeamButton->AssignAction({this, [this] { TryCreateTeam(); }});
  _teamCreateAmount->SetText(
      fmt::format("{}  <sprite name=\"coin\"><size=95%> {}", FastLocalize::Get("create"), Prices::FoundTeam));
  _teamMetaDataContainer->Initialize();
}
void TeamCreateView::Resize(float resizeOffset) {
  _contentContainer->SetLocalPosition(_contentContainer->LocalPosition() - Vec3(0, resizeOffset, 0));
}
void TeamCreateView::ShowInternal(bool show) {
  InnerView::ShowInternal(show);
  // Hiding empties the form, so the next showing starts afresh with a random badge.
  if (!show) return _teamMetaDataContainer->Clear();
  _teamMetaDataContainer->SelectBadge(Random::Instance().Int(0, SocialService::LastBadgeId));
}

void TeamCreateView::TryCreateTeam() {
  const auto team = _teamMetaDataContainer->GetTeamMetaData();
  // Without usable data from the form nothing is paid.
  if (!team) return;
  if (TeamFee::TryPay()) return CreateTeam(*team);
  // The team is copied into the callback, because the local one is gone by the time the shop
  // answers. Payment is tried again whatever the purchase result, and nothing is sent if the coins
  // still fall short.
  ShopService::OfferCoins(ShopTrigger::TeamCreate, {this, [team = *team](const PurchaseResult&) {
    if (TeamFee::TryPay()) CreateTeam(team);
  }});
}
void TeamCreateView::CreateTeam(const pb::TeamMetaData& team) {
  SocialService::Instance().CreateTeam(team, SocialPage::Find()->WaitForOutcome());
}
}  // namespace game
