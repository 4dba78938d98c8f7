#pragma once
#include <AgeAPI/getAgeDataResponseMessage.pb.h>
#include <AgeAPI/setAgeDataMessage.pb.h>
#include <AgeAPI/setAgeDataResponseMessage.pb.h>
#include <Legal/getCcpaEnableStateResponseMessage.pb.h>
#include <Legal/syncCcpaEnableStateMessage.pb.h>
#include <Legal/syncCcpaEnableStateResponseMessage.pb.h>
#include <Legal/syncVppaAcceptMessage.pb.h>
#include <Legal/syncVppaAcceptResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "foundation/logging/LogManager.h"

// Commands for what the law requires. After a failure none of them is sent again by itself.
namespace game {
// Base of the commands that the server can refuse.
template <pb::MessageTypes Type, class RequestMessage, class AnswerMessage>
class LegalCommand : public CommandOf<Type, RequestMessage, AnswerMessage> {
 protected:
  // `name` stands in the log.
  LegalCommand(const char* name, Callback<> onFail) : _name(name), _onFail(std::move(onFail)) {}
  virtual void OnAgreed(const AnswerMessage& answer) = 0;

 private:
  void OnReply(const AnswerMessage& answer) final {
    if (answer.status() == 0) {
      if constexpr (requires { answer.isenabled(); })
        LogManager::LogInfo(LogTag::Legal, "{} succeeded is enabled: {}", _name, answer.isenabled() ? "True" : "False");
      else
        LogManager::LogInfo(LogTag::Legal, "{} succeeded.", _name);
      return OnAgreed(answer);
    }
    LogManager::LogWarning(LogTag::Legal, "{} failed with status: {}", _name, answer.status());
    _onFail();
  }
  void OnFailure(ReplyReason) final { _onFail(); }

  const char* const _name;
  const Callback<> _onFail;
};

// Asks whether the player has forbidden that his data is sold or shared.
class GetCcpaEnableStateCommand final
    : public LegalCommand<pb::GET_CCPA_ENABLE_STATE_MSG, NoBody, pb::GetCcpaEnableStateResponseMessage> {
 public:
  GetCcpaEnableStateCommand(Callback<bool> onSuccess, Callback<> onFail)
      : LegalCommand("GetCcpaEnableState", std::move(onFail)), _onSuccess(std::move(onSuccess)) {}

 private:
  void OnAgreed(const Answer& answer) override { _onSuccess(answer.isenabled()); }
  const Callback<bool> _onSuccess;
};

class SyncCcpaEnableStateCommand final
    : public LegalCommand<pb::SYNC_CCPA_ENABLE_STATE_MSG, pb::SyncCcpaEnableStateMessage,
                          pb::SyncCcpaEnableStateResponseMessage> {
 public:
  // Times are in Unix milliseconds, here and below.
  SyncCcpaEnableStateCommand(int64_t stateChangeTime, bool isEnabled, Callback<> onSuccess, Callback<> onFail)
      : LegalCommand("SyncCcpaEnableState", std::move(onFail)), _onSuccess(std::move(onSuccess)) {
    _request.set_statechangetime(stateChangeTime);
    _request.set_isenabled(isEnabled);
  }

 private:
  void OnAgreed(const Answer&) override { _onSuccess(); }
  const Callback<> _onSuccess;
};

// Tells the server that the player agrees that others learn which videos he has watched.
class SyncVppaAcceptCommand final
    : public LegalCommand<pb::SYNC_VPPA_ACCEPT_MSG, pb::SyncVppaAcceptMessage, pb::SyncVppaAcceptResponseMessage> {
 public:
  SyncVppaAcceptCommand(int64_t acceptTime, Callback<> onSuccess, Callback<> onFail)
      : LegalCommand("SyncVppaAccept", std::move(onFail)), _onSuccess(std::move(onSuccess)) {
    _request.set_accepttime(acceptTime);
  }

 private:
  void OnAgreed(const Answer&) override { _onSuccess(); }
  const Callback<> _onSuccess;
};

// Asks how old the player is at least, as far as the server knows.
class GetAgeDataCommand final : public CommandOf<pb::GET_AGE_DATA_MSG, NoBody, pb::GetAgeDataResponseMessage> {
 public:
  GetAgeDataCommand(Callback<int> onSuccess, Callback<> onFail)
      : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

 private:
  void OnReply(const Answer& answer) override { _onSuccess(answer.lowerbound()); }
  void OnFailure(ReplyReason) override { _onFail(); }
  const Callback<int> _onSuccess;
  const Callback<> _onFail;
};

// Tells the server what the phone knows of the player's age; -1 for an unknown bound.
class SetAgeDataCommand final
    : public CommandOf<pb::SET_AGE_DATA_MSG, pb::SetAgeDataMessage, pb::SetAgeDataResponseMessage> {
 public:
  enum Platform { Ios = 1, Android = 2 };
  SetAgeDataCommand(int lowerBound, int upperBound, const std::string& nativeVerificationStatus, Platform platform,
                    Callback<int64_t> onSuccess)
      : _onSuccess(std::move(onSuccess)) {
    _request.set_lowerbound(lowerBound);
    _request.set_upperbound(upperBound);
    _request.set_nativeverificationstatus(nativeVerificationStatus);
    _request.set_platform(platform);
  }

 private:
  void OnReply(const Answer& answer) override { _onSuccess(answer.timestamp()); }
  void OnFailure(ReplyReason) override {}
  const Callback<int64_t> _onSuccess;
};
}  // namespace game
