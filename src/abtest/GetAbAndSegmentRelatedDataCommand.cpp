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
#include "shop/flash/FlashOfferService.h"

namespace game {
GetAbAndSegmentRelatedDataCommand::GetAbAndSegmentRelatedDataCommand(int64_t userId, const std::string& platform,
                                                                     int level, bool force, Callback<> onSuccess,
                                                                     Callback<> onFailure)
    : _onSuccess(std::move(onSuccess)), _onFailure(std::move(onFailure)) {
  _request.set_userid(userId);
  _request.set_platform(platform);
  _request.set_level(level);
  _request.set_shouldforceabtestandsegmentationfetch(force);
  for (const int type : EventType::AvailableEventTypes) _request.add_availableeventtypes(type);
  for (auto& known : GameEventCallbackService::Instance().GetLatestVersionData())
    *_request.add_eventversiondata() = std::move(known);
  for (auto& known : CollectionDataService::GetKnownVersions()) *_request.add_eventversiondata() = std::move(known);
  if (const auto pass = RivetPassEventDao::Instance().GetActiveEntry()) {
    auto& known = *_request.add_eventversiondata();
    known.set_id(pass->Id);
    known.set_version(pass->Version);
    known.set_type(EventType::RivetPass);
  }
}

void GetAbAndSegmentRelatedDataCommand::FillLate(Request& request) const {
  request.set_dailybonusversion(DailyBonusFeatureDao::Instance().RemoteDataVersion());
  request.set_flashofferversion(FlashOfferDao::Instance().RemoteDataVersion());
}

// Events may be meant for a variant or segment, which are therefore known first.
void GetAbAndSegmentRelatedDataCommand::OnReply(const Answer& answer) {
  if (answer.isabtestsandsegmentationsfetched()) {
    AbTestService::Instance().OnAbTestListReceived(answer.abtests());
    SegmentationService::Instance().OnSegmentationListReceived(answer.segments());
  }
  EventsDataService::Instance().OnEventDataListReceived(answer.events());
  DailyBonusService::Instance().OnDailyBonusDataReceived(answer.dailybonusdata(), answer.dailybonusversion());
  FlashOfferService::Instance().OnFlashOfferDataReceived(answer.flashofferdata(), answer.flashofferversion());
  _onSuccess();
}
}  // namespace game
