/*
 * Turns the colon-separated answer of an Android or iOS phone into an AgeData. Each reader splits
 * the text and takes the first part as the status. "SUCCESS" leads on to the bounds, and any other
 * status goes through Explain, which only writes to the log, and comes back with IsKnown false.
 * The readers keep no state, so the caller decides what an age means for the player.
 */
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
// A part that is missing, is no number or lies below -1 becomes NoBound. "SUCCESS:0:18" has no
// part 3, so its Upper is -1.
int Bound(const std::vector<std::string_view>& parts, size_t index) {
  return std::max(ParseNumber<int>(Part(parts, index)).value_or(AgeData::NoBound), AgeData::NoBound);
}

// What phones answer instead of an age. Most add a message of their own.
struct Refusal {
  std::string_view Status, Meaning;
  // Chooses the log level in Explain: true gives an info line, false an error report.
  bool IsExpected = false;
};
constexpr Refusal Refusals[] = {{"NULL_STATUS", "Status is null despite success result."},
                                {"FAILED_WITH_CODE", "Refer to Age Signals API documentation for more. API message:"},
                                {"UNKNOWN_CASE", "An enum was not handled on the native side."},
                                {"UNKNOWN_EXCEPTION", "An exception was caught on the native side. Message:"},
                                {"INVALID_REQUEST", "Native API call was made with invalid arguments. Message:", true},
                                {"NOT_AVAILABLE", "API could not provide age data, retry blocked. Message:", true},
                                {"OS_NOT_SUPPORTED", "iOS 26 and above is supported.", true},
                                {"DECLINED_SHARING", "The user declined to share age data.", true}};
void Explain(std::string_view status, std::string_view answer) {
  const auto refusal = std::ranges::find(Refusals, status, &Refusal::Status);
  if (refusal == std::end(Refusals)) return LogManager::ReportError(LogTag::Legal, "Unknown age status: {}", answer);
  // Skips the status and its colon. Without the min, a bare "NULL_STATUS" of 11 characters would
  // call substr(12), which throws; with it the message is empty.
  const std::string_view message = answer.substr(std::min(status.size() + 1, answer.size()));
  const std::string text = fmt::format("No age data available. Reason: {}. {} {}", status, refusal->Meaning, message);
  refusal->IsExpected ? LogManager::LogInfo(LogTag::Legal, "{}", text)
                      : LogManager::ReportError(LogTag::Legal, "{}", text);
}
}  // namespace

AgeData ReadAndroidAgeData(std::string_view text) {
  const auto parts = Split(text, ":");
  const std::string status = Part(parts, 0);
  AgeData data{.NativeVerificationStatus = status};
  if (status != "SUCCESS") {
    // Here the code in the second part says more than the status does. Explain still gets the
    // status itself, because Refusals is searched by it.
    if (status == "FAILED_WITH_CODE") data.NativeVerificationStatus = Part(parts, 1);
    Explain(status, text);
    return data;
  }
  // The position in this array is the number that the phone sends, so the order must not change:
  // "SUCCESS:1:13:15" gives "SUPERVISED".
  constexpr const char* names[] = {
      "VERIFIED", "SUPERVISED", "SUPERVISED_APPROVAL_PENDING", "SUPERVISED_APPROVAL_DENIED", "UNKNOWN", "DECLARED"};
  constexpr int verified = 0, unknown = 4;
  // A missing or unreadable number becomes -1 and so fails the range check below.
  const int code = ParseNumber<int>(Part(parts, 1)).value_or(-1);
  if (code < 0 || code >= int(std::size(names))) {
    data.NativeVerificationStatus = Part(parts, 1);
    LogManager::ReportError(LogTag::Legal,
                            "No age data available. Reason: Unknown success status {}. An enum was not handled on the "
                            "native side.",
                            data.NativeVerificationStatus);
    return data;
  }
  data.NativeVerificationStatus = names[code];
  // Returns before the bounds are read, so IsKnown stays false and both bounds stay NoBound.
  if (code == unknown) {
    LogManager::LogInfo(LogTag::Legal, "No age data available. Reason: {}. API responded with unknown age.",
                        data.NativeVerificationStatus);
    return data;
  }
  data.IsKnown = true;
  data.Lower = Bound(parts, 2);
  data.Upper = Bound(parts, 3);
  // "SUCCESS:0" therefore gives Lower 18 and Upper -1. With the other codes a missing lower bound
  // stays -1.
  if (code == verified && data.Lower == AgeData::NoBound) data.Lower = 18;  // phones say so only of adults
  LogManager::LogInfo(LogTag::Legal, "Age data parsed successfully. Lower: {0}, Upper: {1}", data.Lower, data.Upper);
  return data;
}

AgeData ReadIosAgeData(std::string_view text) {
  const auto parts = Split(text, ":");
  const std::string status = Part(parts, 0);
  AgeData data{.NativeVerificationStatus = status};
  if (status == "SUCCESS") {
    // The bounds stand one place earlier than on Android, as no number precedes them. The
    // assignment replaces the whole struct, so "selfDeclared" takes the place of "SUCCESS" as the
    // native status.
    data = {.Lower = Bound(parts, 1),
            .Upper = Bound(parts, 2),
            .NativeVerificationStatus = Part(parts, 3),
            .IsKnown = true};
    LogManager::LogInfo(LogTag::Legal, "Age data parsed successfully. Lower: {0}, Upper: {1}, VerificationMethod: {2}",
                        data.Lower, data.Upper, data.NativeVerificationStatus);
    return data;
  }
  Explain(status, text);
  // The Android reader leaves this false for every answer, so only iOS can start the retry block.
  data.IsRetryPointless = status == "NOT_AVAILABLE";
  return data;
}
}  // namespace game
