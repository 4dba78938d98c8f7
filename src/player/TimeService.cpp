#include "player/TimeService.h"

#include "analytics/GameAnalytics.h"
#include "backend/BackendService.h"
#include "database/dao/GeneralDao.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(TimeService, -50);  // updated after the touches, and before all that read the time

namespace {
constexpr int64_t ToleratedShift = 120;  // seconds

int64_t StoredDifference() {
  GeneralDao* general = GeneralDao::Find();
  return general ? general->ServerTimeDifference() : 0;
}

int64_t ToLocal(TimeUtils::Utc time) {
  return TimeUtils::ToUnixTimeInSeconds(time + Clock::Instance().LocalOffset());
}
TimeUtils::Utc Corrected(int64_t difference) {
  return Clock::Instance().UtcNow() - std::chrono::seconds(difference);
}
}  // namespace

void TimeService::Initialize() {
  _serverTimeDifference = StoredDifference();
  _currentDateTime = Corrected(_serverTimeDifference);
  _currentLocalTimeInSeconds = ToLocal(_currentDateTime);
  UpdateNextLocalMidnightTimeInSeconds();
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focused) {
    if (!focused) return;
    _toldDifference.reset();
    Tick();
  }});
}

int64_t TimeService::CurrentTimeInSeconds() const {
  return TimeUtils::ToUnixTimeInSeconds(_currentDateTime);
}
int64_t TimeService::CurrentTimeInMilliseconds() const {
  return TimeUtils::ToUnixTimeInMilliseconds(_currentDateTime);
}
int64_t TimeService::GetCurrentDateTimeInMilliseconds() {
  const TimeService* service = Find();
  return TimeUtils::ToUnixTimeInMilliseconds(Corrected(service ? service->_serverTimeDifference : StoredDifference()));
}

void TimeService::UpdateNextLocalMidnightTimeInSeconds() {
  const int64_t tomorrow = ToLocal(_currentDateTime) + Constants::OneDayInSeconds;
  _nextLocalMidnightTimeInSeconds = tomorrow - tomorrow % Constants::OneDayInSeconds;
}

void TimeService::Tick() {
  _currentDateTime = Corrected(_serverTimeDifference);
  const int64_t second = CurrentTimeInSeconds();
  if (std::exchange(_tickedSecond, second) == second) return;
  _currentLocalTimeInSeconds = ToLocal(_currentDateTime);
  // More than a day: the clock was set back.
  if (const int64_t left = LeftLocalTimeUntilNextMidnightInSeconds(); left < 0 || left > Constants::OneDayInSeconds)
    UpdateNextLocalMidnightTimeInSeconds();
  if (_isTimeActionsEnabled) OnSecondPass();
}

void TimeService::SetTimeActionsEnabled(bool enabled) {
  LogManager::LogInfo(LogTag::Timer, "Time service time action enabled state changed: {}", enabled ? "True" : "False");
  _isTimeActionsEnabled = enabled;
}

bool TimeService::UpdateServerTime(int64_t serverTime) {
  auto& general = GeneralDao::Instance();
  const bool isFirst = !general.IsServerTimeDifferenceValueExist();
  const int64_t now = TimeUtils::CurrentUtcTimeInSeconds() - serverTime;
  const int64_t before = std::exchange(_serverTimeDifference, now);
  _currentDateTime = Corrected(now);  // what is told to the server in this frame counts from the new time
  if (now != before || isFirst) general.ServerTimeDifference.Set(now);
  if (isFirst || std::abs(before - now) <= ToleratedShift) return false;
  LogManager::LogInfo(LogTag::Device, "Device performance updated: 2/{}:{}", now, before);
  GameAnalytics::SendDevicePerformanceData(2);
  return true;
}

void TimeService::OnServerTime(int64_t serverTime) {
  _toldDifference = TimeUtils::CurrentUtcTimeInSeconds() - serverTime;
}
bool TimeService::IsSurelyPast(int64_t second) const {
  if (BackendService::BaseUri().empty()) return CurrentTimeInSeconds() >= second;
  return _toldDifference && TimeUtils::CurrentUtcTimeInSeconds() - *_toldDifference >= second;
}
}  // namespace game
