#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class LoadingAnimationContainer;

// Asks the team for something, which is possible again after some hours.
class AskHelpButtonControllerBase : public Component {
 public:
  // `onRequestSent` gets what the chat shows of the request.
  virtual void Initialize(Callback<const std::string&> onRequestSent);
  virtual void SetNextRequestTime(int64_t milliseconds);

 protected:
  virtual void AskHelp() = 0;
  // The term of the text that says why the player has to wait.
  virtual const char* GetWaitingInformText() const = 0;

  // For the time in which an answer is on its way, or a dialog is open.
  void ShowLoading();
  // A status of 0 means that the server has accepted the request. Otherwise only `nextRequestTime` counts.
  void OnAnswer(int status, const std::string& request, int64_t nextRequestTime);
  // No answer has come: the button is as before.
  void OnNoAnswer() { Refresh(); }
  void ShowMessage(const char* term) const;

 private:
  void Refresh();

  Ref<ActionButton> _enabledButton, _waitingButton;
  Ref<LoadingAnimationContainer> _loadingAnimation;
  Ref<TextRenderer> _remainingTimeText;
  int64_t _nextRequestTime = 0;  // in seconds
  bool _isLoading = false, _isWaiting = false;
  Callback<const std::string&> _onRequestSent;
  Subscription _secondPassed;
  FIELDS(Component, _enabledButton, _waitingButton, _loadingAnimation, _remainingTimeText)
};
}  // namespace game
