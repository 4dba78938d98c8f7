/*
 * Keeps the server's segmentation values for the player in memory and in UserPropertiesDao. At the
 * start the stored copy is taken first, then a forced request goes out; logins, full syncs and
 * level ends ask again through TryFetchSegmentData. An answer is stored before TakeData replaces
 * the values in memory and fires OnSegmentationDataUpdated, so listeners find both already new.
 */
#include "abtest/UserSegmentationService.h"

#include <loginResponseMessage.pb.h>

#include "abtest/GetUserSegmentationInfoCommand.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"

namespace game {
static constexpr double SegmentationDataFetchCooldown = 300;

void UserSegmentationService::Initialize() {
  ControllerInjectorBase::Initialize();
  const auto fetch = [this](const ServerNews::Login& login) {
    if (login.Answer.restore() == 0) TryFetchSegmentData(true);
  };
  _loggedIn = ServerNews::Instance().LoggedIn.Subscribe({this, fetch}, LoginOrder::AbTests);
  if (const auto stored = UserPropertiesDao::Instance().UserSegmentationData()) TakeData(*stored);
  TryFetchSegmentData(true);
}

void UserSegmentationService::TryFetchSegmentData(bool force) {
  if (UserService::Instance().UserId() == 0)
    return LogManager::LogWarning(LogTag::Segmentation, "User ID is 0, will not fetch segmentation data!");
  const double now = Clock::Instance().RealTime();
  // After a request at second 1000, a level that ends at 1200 asks for nothing, and one that ends
  // at 1300 does. Never is minus infinity, which makes the difference infinite, so the first
  // request always passes.
  if (!force && now - _lastSegmentationDataFetchTime < SegmentationDataFetchCooldown)
    return LogManager::LogWarning(LogTag::Segmentation, "Segmentation data fetch is on cooldown!");
  // Noted when the request is sent, not when it is answered, so a failed request also starts the
  // cooldown.
  _lastSegmentationDataFetchTime = now;
  GameBackendService::Instance().Send(std::make_shared<GetUserSegmentationInfoCommand>(
      GetUserSegmentationInfoCommand::Success{this, [this](const pb::UserSegmentationData* data) {
    if (!data) return LogManager::LogWarning(LogTag::Segmentation, "Received segmentation data is null!");
    UserPropertiesDao::Instance().SetUserSegmentationData(*data);
    TakeData(*data);
  }}));
}

void UserSegmentationService::TakeData(const pb::UserSegmentationData& data) {
  _postCalcValues.clear();
  // For a key that comes twice, emplace keeps the first value.
  for (const auto& entry : data.postcalcentrylist()) _postCalcValues.emplace(entry.key(), entry.value());
  _totalPurchaseAmount = data.totalpurchaseamount();
  OnSegmentationDataUpdated();
}
std::optional<std::string> UserSegmentationService::GetPostCalcValue(const std::string& key) const {
  const auto found = _postCalcValues.find(key);
  return found == _postCalcValues.end() ? std::nullopt : std::optional(found->second);
}
}  // namespace game
