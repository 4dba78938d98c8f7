#pragma once
#include <array>

#include "player/ControllerInjectorBase.h"
#include "shop/offers/SingleOffer.h"

namespace game {
// The offers that run now: the starter offer, which begins at a certain level, and when it is over up to two special
// offers of the server. A place stays taken until the next home screen.
class SingleOfferService final
    : public ControllerInjectorBase<SingleOfferService, ServiceScopeType::ApplicationScope, ListenerPlace::Offers> {
 public:
  void Initialize() override;
  // Before the home screen shows anything: all places are free again.
  void ChooseAnew();
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override;

  // Fills the free places.
  void ProcessOffers();
  // Begins it, or goes on with one that has begun on another device. 0 gives it its usual time.
  void TrySetupStarterOffer(int64_t endTime = 0);

  std::vector<SingleOffer*> ActiveOffers() const;
  // Null where nobody has that place: 0 is the starter offer's, then come two for special offers.
  SingleOffer* TryGetOffer(size_t index) const { return index < _offers.size() ? _offers[index].get() : nullptr; }
  SingleOffer* TryGetOfferById(int64_t offerId) const;
  bool IsAnyAvailable() const;
  // A special offer must begin later than that.
  int64_t GetMinimumStartTimeForSpecialOfferAndProgressiveOffers() const;
  bool DidPassStarterOfferTriggerLevel() const;

  Event<> OnActiveOffersUpdated;

 private:
  void LoadStarterOffer();
  std::unique_ptr<SingleOffer> Make(SingleOffer::Kind kind, std::shared_ptr<OfferEntity> entity);

  std::array<std::unique_ptr<SingleOffer>, 3> _offers;
  // How the starter offer is set up.
  std::string _data, _dlcKey;
  bool _isAvailable = false;
  int _triggerLevel = 0, _duration = 0, _blockDuration = 0, _priority = 0;
};
}  // namespace game
