#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequest {
  std::string Method = "GET";
  std::string Url;  // https; plain http only for this machine itself
  std::string Body;
  WebHeaders Headers;
  double ConnectTimeout = 5, Timeout = 10;  // seconds
  // Saves the body in this file instead. The file appears only when the whole body has arrived with a good status.
  std::filesystem::path SaveTo;
  // Appends a good body to this file as it arrives. What has arrived stays there, even if the request fails, so that a
  // later one with a "Range" header can fetch the rest.
  std::filesystem::path AppendTo = {};
  // Nothing is sent before this file is safe from a loss of power (SyncFile). The main thread does not wait for that.
  std::filesystem::path SyncFirst = {};
  uint64_t MostBytes = 16 << 20;  // a larger answer is an error
  bool FollowsRedirects = false;  // a few times
  bool TakesPacked = false;       // the answer may come packed; MostBytes limits what it unpacks to
};

// The server has heard nothing of a POST that ends as NotConnected or ConnectionTimedOut, unless it follows redirects.
enum class WebState { Finished, Error, Aborted, NotConnected, ConnectionTimedOut, TimedOut };
std::string_view NameOf(WebState state);
struct WebResult {
  WebState State = WebState::Error;
  int Status = 0;  // 0 if no answer came
  std::string Body;
  WebHeaders Headers;
  std::string Error;
  // Who has issued the server's certificate, and for whom; empty without https.
  std::string CertificateIssuer = {}, CertificateSubject = {};
  // 200 to 299, or "not modified".
  bool IsGood() const { return State == WebState::Finished && ((Status >= 200 && Status < 300) || Status == 304); }
  // Without regard to case; empty when absent.
  std::string_view Header(std::string_view name) const;
};

// Requests run in the background, and each ends in exactly one callback on the main thread, never inside `Send`.
class WebClient : public Single<WebClient> {
 public:
  using Handle = unsigned;
  virtual ~WebClient() = default;
  virtual Handle Send(WebRequest request, Callback<const WebResult&> done) = 0;
  // The request ends as Aborted. Does nothing if it has already ended.
  virtual void Abort(Handle request) = 0;
  // Runs the callbacks of finished requests. Called by the engine once per frame.
  virtual void Update() = 0;
  virtual void WaitUntilIdle() = 0;

  // The name by which servers know the game, like "Game/1.0 (linux)": some firewalls refuse whoever has none. The app
  // sets it once, before the first request.
  void SetAgent(std::string agent) { _agent = std::move(agent); }
  const std::string& Agent() const { return _agent; }

 private:
  std::string _agent;
};
}  // namespace engine
