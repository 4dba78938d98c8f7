#pragma once
#include "engine/device/SupportKit.h"

namespace engine {
// Only asks whether the player writes a letter, and reports an answer.
class DeskSupportKit final : public SupportKit, public Life {
 public:
  void Start(const std::string& id, const std::string& domain, Options options) override;
  bool IsStarted() const override { return !_domain.empty(); }

  void SignIn(const std::string& userId, const std::string& name, const std::string& proof) override;
  void SignOut() override { _userId.clear(); }
  const std::string& UserId() const { return _userId; }
  void SetPushToken(std::string token) override { _pushToken = std::move(token); }
  const std::string& PushToken() const { return _pushToken; }

  void Show(bool conversation, Facts facts, const Options& options) override;
  const Facts& ShownFacts() const { return _facts; }
  // All that were given so far.
  const Options& GivenOptions() const { return _options; }
  void AskUnread() override { UnreadChanged(_unread); }

 private:
  std::string _domain, _userId, _pushToken;
  Facts _facts;
  Options _options;
  int _unread = 0;
};
}  // namespace engine
