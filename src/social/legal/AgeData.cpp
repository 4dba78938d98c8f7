#include "social/legal/AgeData.h"

#include <algorithm>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
namespace {
std::string Part(const std::vector<std::string_view>& parts, size_t index) {
  return index < parts.size() ? std::string(parts[index]) : "";
}
int Bound(const std::vector<std::string_view>& parts, size_t index) {
  return std::max(ParseNumber<int>(Part(parts, index)).value_or(AgeData::NoBound), AgeData::NoBound);
}
void Explain(bool isError, const std::string& reason) {
  const std::string text = "No age data available. Reason: " + reason;
  isError ? LogManager::ReportError(LogTag::Legal, "{}", text) : LogManager::LogInfo(LogTag::Legal, "{}", text);
}
}  // namespace

AgeData ReadAndroidAgeData(std::string_view text) {
  const auto parts = Split(text, ":");
  const std::string status = Part(parts, 0);
  AgeData data{.NativeVerificationStatus = status};
  if (status != "SUCCESS") {
    const bool hasCode = status == "FAILED_WITH_CODE";
    if (hasCode) data.NativeVerificationStatus = Part(parts, 1);
    Explain(true,
            hasCode ? data.NativeVerificationStatus + ". Refer to Age Signals API documentation for more." : status);
    return data;
  }
  constexpr const char* names[] = {
      "VERIFIED", "SUPERVISED", "SUPERVISED_APPROVAL_PENDING", "SUPERVISED_APPROVAL_DENIED", "UNKNOWN", "DECLARED"};
  constexpr int verified = 0, unknown = 4;
  const int code = ParseNumber<int>(Part(parts, 1)).value_or(-1);
  if (code < 0 || code >= int(std::size(names))) {
    data.NativeVerificationStatus = Part(parts, 1);
    Explain(true, "Unknown success status. An enum was not handled on the native side.");
    return data;
  }
  data.NativeVerificationStatus = names[code];
  if (code == unknown) {
    Explain(false, "UNKNOWN. API responded with unknown age.");
    return data;
  }
  data.IsKnown = true;
  data.Lower = Bound(parts, 2);
  data.Upper = Bound(parts, 3);
  if (code == verified && data.Lower == AgeData::NoBound) data.Lower = 18;  // phones say so only of adults
  LogManager::LogInfo(LogTag::Legal, "Age data parsed successfully.");
  return data;
}

AgeData ReadIosAgeData(std::string_view text) {
  const auto parts = Split(text, ":");
  const std::string status = Part(parts, 0);
  AgeData data{.NativeVerificationStatus = status};
  if (status == "SUCCESS") {
    data = {.Lower = Bound(parts, 1),
            .Upper = Bound(parts, 2),
            .NativeVerificationStatus = Part(parts, 3),
            .IsKnown = true};
    LogManager::LogInfo(LogTag::Legal, "Age data parsed successfully.");
    return data;
  }
  constexpr std::string_view expected[] = {"INVALID_REQUEST", "NOT_AVAILABLE", "OS_NOT_SUPPORTED", "DECLINED_SHARING"};
  Explain(std::ranges::find(expected, status) == std::end(expected), status);
  data.IsRetryPointless = status == "NOT_AVAILABLE";
  return data;
}
}  // namespace game
