#pragma once
#include "engine/device/SupportKit.h"

namespace engine {
// Only asks whether the player writes a letter, and reports an answer.
class DeskSupportKit final : public SupportKit, public Life {
 public:
  void Start(const std::string& id, const std::string& domain, Options options) override;
  bool IsStarted() const override { return _isStarted; }

  void SignIn(const std::string& /*userId*/, const std::string& /*name*/, const std::string& /*proof*/) override {}
  void SignOut() override {}
  void SetPushToken(std::string /*token*/) override {}

  void Show(bool conversation, Facts facts, const Options& options) override;
  void AskUnread() override { UnreadChanged(_unread); }

 private:
  bool _isStarted = false;
  int _unread = 0;
};
}  // namespace engine
