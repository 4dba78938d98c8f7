#pragma once
#include <limits>
#include <map>
#include <optional>

#include "player/ControllerInjectorBase.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class UserSegmentationData;
}

namespace game {
// What the server has calculated about the player, such as how good he is and how much he has paid.
class UserSegmentationService final
    : public ControllerInjectorBase<UserSegmentationService, ServiceScopeType::ApplicationScope> {
 public:
  // What was last known holds until the server answers.
  void Initialize() override;
  void OnLevelEnd() override { TryFetchSegmentData(false); }
  void OnFullSync() override { TryFetchSegmentData(true); }

  // Without `force` the server is not asked again within a few minutes.
  void TryFetchSegmentData(bool force);
  // The player has paid: the end of the next level brings new values.
  void ResetFetchCooldown() { _lastSegmentationDataFetchTime = Never; }

  // By its name, such as "glicko_rating".
  std::optional<std::string> GetPostCalcValue(const std::string& key) const;
  int TotalPurchaseAmount() const { return _totalPurchaseAmount; }
  Event<> OnSegmentationDataUpdated;

 private:
  static constexpr double Never = -std::numeric_limits<double>::infinity();
  void TakeData(const pb::UserSegmentationData& data);

  std::map<std::string, std::string> _postCalcValues;
  int _totalPurchaseAmount = 0;
  double _lastSegmentationDataFetchTime = Never;  // in real seconds
  Subscription _loggedIn;
};
}  // namespace game
