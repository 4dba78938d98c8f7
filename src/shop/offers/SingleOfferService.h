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
  // Frees all places and fills them anew, before the home screen shows anything.
  void ChooseAnew();
  void OnLevelWon(int starCount) override;
  void OnLevelEnd() override;
  void OnFullSync() override;

  // Fills the free places.
  void ProcessOffers();
  // Starts the starter offer, or continues one that was started on another device. With `endTime` 0 it lasts as usual.
  void TrySetupStarterOffer(int64_t endTime = 0);

  std::vector<SingleOffer*> ActiveOffers() const;
  // Null if that place is free. Place 0 is for the starter offer, 1 and 2 are for special offers.
  SingleOffer* TryGetOffer(size_t index) const { return index < _offers.size() ? _offers[index].get() : nullptr; }
  SingleOffer* TryGetOfferById(int64_t offerId) const;
  bool IsAnyAvailable() const;
  // Special offers and coin frenzies must begin later than that.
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
