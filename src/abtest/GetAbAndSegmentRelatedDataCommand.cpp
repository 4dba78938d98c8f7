/*
 * Builds the request for the player's tests, segments and events, and spreads the answer over the
 * services that own each part. The constructor sets what is known from the start, and FillLate
 * adds the player's state and the versions on the device. OnReply then feeds the services in a
 * fixed order and reports success last.
 */
#include "abtest/GetAbAndSegmentRelatedDataCommand.h"

#include "abtest/AbTestService.h"
#include "abtest/SegmentationService.h"
#include "collection/season/CollectionDataService.h"
#include "database/dao/FeatureDataDaos.h"
#include "database/dao/events/RivetPassEventDao.h"
#include "events/EventType.h"
#include "events/EventsDataService.h"
#include "events/GameEventCallbackService.h"
#include "events/dailybonus/DailyBonusService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "shop/flash/FlashOfferService.h"

namespace game {
GetAbAndSegmentRelatedDataCommand::GetAbAndSegmentRelatedDataCommand(const std::string& platform, bool force,
                                                                     Callback<> onSuccess, Callback<> onFailure)
    : _onSuccess(std::move(onSuccess)), _onFailure(std::move(onFailure)) {
  _request.set_platform(platform);
  _request.set_shouldforceabtestandsegmentationfetch(force);
  // Tells the server which types of events this game can handle.
  for (const int type : EventType::AvailableEventTypes) _request.add_availableeventtypes(type);
}

// Filled only when the command is sent: the first one is created before the events are set up, and a new player's waits
// until the server knows him.
void GetAbAndSegmentRelatedDataCommand::FillLate(Request& request) const {
  request.set_userid(UserService::Instance().UserId());
  request.set_level(InventoryService::Instance().CurrentLevel());
  // Events, collections and the pass share one list of known versions, by which the server can
  // tell what is newer. Something left out here would look to it as if the device did not have it.
  for (auto& known : GameEventCallbackService::Instance().GetLatestVersionData())
    *request.add_eventversiondata() = std::move(known);
  for (auto& known : CollectionDataService::GetKnownVersions()) *request.add_eventversiondata() = std::move(known);
  // The pass is added by hand from its own table. Without an active pass the list simply has no
  // entry for it.
  if (const auto pass = RivetPassEventDao::Instance().GetActiveEntry()) {
    auto& known = *request.add_eventversiondata();
    known.set_id(pass->Id);
    known.set_version(pass->Version);
    known.set_type(EventType::RivetPass);
  }
  request.set_dailybonusversion(DailyBonusFeatureDao::Instance().RemoteDataVersion());
  request.set_flashofferversion(FlashOfferDao::Instance().RemoteDataVersion());
}

// Tests and segments come first, because events may be meant for only some of them.
void GetAbAndSegmentRelatedDataCommand::OnReply(const Answer& answer) {
  // The flag tells a list that was not fetched from one that is empty. Without this check an
  // answer that leaves the segments out would make SegmentationService delete all of the player's
  // groups, as it takes each list as complete.
  if (answer.isabtestsandsegmentationsfetched()) {
    AbTestService::Instance().OnAbTestListReceived(answer.abtests());
    SegmentationService::Instance().OnSegmentationListReceived(answer.segments());
  }
  EventsDataService::Instance().OnEventDataListReceived(answer.events());
  DailyBonusService::Instance().OnDailyBonusDataReceived(answer.dailybonusdata(), answer.dailybonusversion());
  FlashOfferService::Instance().OnFlashOfferDataReceived(answer.flashofferdata(), answer.flashofferversion());
  // Comes last, so that the caller finds all the services up to date.
  _onSuccess();
}
}  // namespace game
