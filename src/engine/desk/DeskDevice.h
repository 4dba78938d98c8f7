#pragma once
#include "engine/device/Device.h"

namespace engine {
// The functions of a phone, as a desktop can offer them.
class DeskDevice final : public Device, public Life {
 public:
  static DeskDevice& Instance() { return dynamic_cast<DeskDevice&>(Device::Instance()); }
  // A headless device opens no link and shows nothing.
  explicit DeskDevice(bool headless);

  int64_t FreeMemory() const override;
  void SetFreeMemory(int64_t bytes) { _freeMemory = bytes; }
  int64_t FreeDiskSpace(const std::filesystem::path& place) const override;
  void SetFreeDiskSpace(int64_t bytes) { _freeDiskSpace = bytes; }
  BatteryState Battery() const override;
  Reachability Network() const override;
  void SetNetwork(Reachability network) { _network = network; }

  const std::vector<std::string>& OpenedLinks() const { return _links; }
  const std::string& OwnLinks() const override { return _ownLinks; }
  void SetOwnLinks(std::string start) { _ownLinks = std::move(start); }

  void AskAge(Callback<const std::string&> onAnswered) override;  // asks the player
  void ShowTrackingAuthorizationPopup() override { _tracking = ATTAuthorizationStatus::Authorized; }
  ATTAuthorizationStatus TrackingAuthorizationStatus() const override { return _tracking; }
  void SetTrackingAuthorizationStatus(ATTAuthorizationStatus status) { _tracking = status; }

  bool CanVibrate() const override { return true; }
  void Vibrate(Vibration vibration) override;
  const std::vector<Vibration>& Vibrations() const { return _vibrations; }

  void RequestReview() override { ++_reviews; }
  int RequestedReviews() const { return _reviews; }

 private:
  void Open(const std::string& link) override;

  const bool _headless;
  int64_t _freeMemory = -1, _freeDiskSpace = -1;  // negative until somebody sets them
  Reachability _network = Reachability::LocalNetwork;
  std::vector<std::string> _links;
  std::string _ownLinks = "gearloom.oauth:";
  ATTAuthorizationStatus _tracking = ATTAuthorizationStatus::Authorized;
  std::vector<Vibration> _vibrations;
  int _reviews = 0;
};
}  // namespace engine
