#include "publisher/LogServiceClient.h"

#include <fmt/chrono.h>
#include <re2/re2.h>

#include <algorithm>
#include <cmath>

#include "analytics/Payload.h"
#include "engine/core/TypeName.h"
#include "foundation/app/Constants.h"
#include "foundation/texts/TimeUtils.h"
#include "publisher/AppInfo.h"
#include "publisher/HelvixIdentity.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/PublisherDevice.h"

namespace game {
LogServiceClient::LogServiceClient(PublisherClient& client, const PublisherSettings& settings,
                                   const HelvixIdentityStore& identities)
    : _client(client), _settings(settings), _identities(identities) {
  _written = PublisherLog::Instance().Written.Subscribe({this, [this](const PublisherLog::Line& line) { Take(line); }});
}

// A rule whose pattern matches the message goes before one for its level.
bool LogServiceClient::ShouldSample(const PublisherSettings& settings, PublisherLogLevel level,
                                    const std::string& message) {
  const auto& rules = settings.Logs.Sampling;
  const auto isMeant = [&](const PublisherSettings::LogRule& rule) {
    RE2::Options quiet;
    quiet.set_log_errors(false);
    const RE2 pattern(rule.Pattern, quiet);
    return !rule.Pattern.empty() && pattern.ok() && RE2::PartialMatch(message, pattern);
  };
  auto rule = std::ranges::find_if(rules, isMeant);
  if (rule == rules.end()) rule = std::ranges::find(rules, std::optional(level), &PublisherSettings::LogRule::Level);
  const double rate = rule == rules.end() ? 0 : rule->SamplingRate;
  if (rate >= 0.9999 || rate <= 0.0001) return rate > 0.5;
  constexpr int steps = 1000;
  return Random::Instance().Int(0, steps) <= int(std::nearbyint(rate * steps));
}

// "void game::Kit::Start(bool)" is the member "Start".
static std::string NameOfMember(std::string_view signature) {
  const std::string_view name = signature.substr(0, signature.find('('));
  return std::string(name.substr(name.find_last_of(" :*&") + 1));
}

// There is no stack trace, so the place in the sources has to do.
static Payload DescribeException(const std::exception_ptr& exception) {
  if (!exception) return {};
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return Payload()
        .Add("exceptionType", TypeName(typeid(error)))
        .Add("exceptionMessage", error.what())
        .Add("exceptionStackTrace", "");
  } catch (...) {
    return Payload().Add("exceptionType", "unknown").Add("exceptionMessage", "").Add("exceptionStackTrace", "");
  }
}

// Until the server has said which ones it wants, the latest lines wait.
void LogServiceClient::Take(const PublisherLog::Line& line) {
  if (_isStarted && !IsWanted(line.Level, line.Text)) return;
  constexpr size_t most = 200;
  if (_waiting.size() >= most) _waiting.pop_front();
  const std::string file = line.Place.file_name(), level(NameOf(line.Level));
  const int64_t now = TimeUtils::CurrentUtcTimeInMilliseconds();
  const std::string time = fmt::format("{:%F %T}.{:03}", fmt::gmtime(std::time_t(now / 1000)), now % 1000);
  _waiting.push_back(
      {line.Level, line.Text,
       Payload()
           .Add("level", level)
           .Add("logLevel", level)
           .Add("message", line.Text)
           .Add("logSourceFile", fmt::format("{}:{}", file.substr(file.rfind('/') + 1), line.Place.line()))
           .Add("logSourceMember", NameOfMember(line.Place.function_name()))
           .Add("occurredAt", time)
           .Append(DescribeException(line.Exception))});
}
bool LogServiceClient::IsWanted(PublisherLogLevel level, const std::string& message) const {
  return _settings.Logs.IsEnabled && ShouldSample(_settings, level, message);
}
void LogServiceClient::Start() {
  _isStarted = true;
  std::erase_if(_waiting, [this](const Waiting& line) { return !IsWanted(line.Level, line.Text); });
  Routines::Instance().Start(SendBatches());
}
void LogServiceClient::Stop() {
  _written = {};
  _waiting.clear();
}

Payload LogServiceClient::DescribeDevice(const Payload& entry) const {
  return Payload()
      .Append(entry)
      .Add("playerId", _identities.PlayerId())
      .Add("appBundleId", Constants::AppIdentifier())
      .Add("appVersion", Constants::GameVersion().ToString())
      .Add("packageName", HelvixPublishing::PackageName)
      .Add("packageVersion", AppInfo::SdkVersion().FullVersion())
      .Add("engineVersion", AppInfo::SdkVersion().FullVersion())
      .Add("deviceId", PublisherDevice::DeviceUniqueIdentifier())
      .Add("deviceManufacturer", PublisherDevice::Manufacturer())
      .Add("deviceModel", PublisherDevice::DeviceModel())
      .Add("deviceOs", PublisherDevice::OperatingSystem())
      .Add("deviceOsVersion", PublisherDevice::OperatingSystemVersion())
      .Add("devicePlatform", PublisherDevice::Platform())
      .Add("deviceClientId", PublisherDevice::ClientId())
      .Add("deviceLocale", PublisherDevice::PreferredLanguage());
}

Routine LogServiceClient::SendBatches() {
  while (true) {
    const double start = Clock::Instance().RealTime();
    const auto& rules = _settings.Logs;
    std::vector<Payload> entries;
    for (; _identities.IsReady() && !_waiting.empty() && int64_t(entries.size()) < rules.MaxBatchSize;
         _waiting.pop_front())
      entries.push_back(DescribeDevice(_waiting.front().Entry));
    if (!entries.empty()) {
      const StepwiseResult<PublisherClient::Answer> ignored;
      co_await _client.Send("POST", "log/v1/app/" + _client.GameId() + "/levels", Payload().Add("data", entries).Text(),
                            0, ignored);
    }
    // A full batch does not wait.
    do co_await NextFrame();
    while (Clock::Instance().RealTime() < start + double(rules.MaxBatchInterval) &&
           int64_t(_waiting.size()) < rules.MaxBatchSize);
  }
}
}  // namespace game
