#pragma once
#include "engine/core/Routines.h"
#include "engine/web/WebClient.h"

namespace engine {
// A request for which a routine waits:
//   WebCall call({.Url = address});
//   co_await call.End();
//   if (call.Result().IsGood()) ...
// If the routine ends first, the request is aborted.
class WebCall : public Life {
 public:
  explicit WebCall(WebRequest request)
      : _handle(WebClient::Instance().Send(std::move(request),
                                           {this, [this](const WebResult& result) { Finish(result); }})) {}
  ~WebCall() override {
    if (WebClient* client = WebClient::Find(); client && !_isDone) client->Abort(_handle);
  }
  // Ends the call soon, as Aborted.
  void Abort() { WebClient::Instance().Abort(_handle); }
  bool IsDone() const { return _isDone; }
  Wait End() const {
    return WhenOver([this] { return _isDone; });
  }
  const WebResult& Result() const { return _result; }

 private:
  void Finish(const WebResult& result) {
    _result = result;
    _isDone = true;
  }

  WebResult _result;
  bool _isDone = false;
  const WebClient::Handle _handle;
};
}  // namespace engine
