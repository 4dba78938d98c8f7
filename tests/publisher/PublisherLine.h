#pragma once
#include <deque>

#include "engine/core/Clock.h"
#include "engine/web/WebClient.h"
#include "tools/live/LivePage.h"
#include "tools/live/LiveWorld.h"
#include "tools/live/Publisher.h"

// The line to the publisher's services of the stand-in server. Each request takes a frame, and the test may spoil it.
class PublisherLine : public engine::WebClient {
 public:
  static constexpr auto Address = "https://publisher.example/publisher";
  static PublisherLine& Instance() { return static_cast<PublisherLine&>(WebClient::Instance()); }

  // Shared by all runs of a story.
  explicit PublisherLine(LiveWorld& world) : _world(world) {}
  TrackedEvents& Heard() { return _world.Records.Of<TrackedEvents>(); }

  // What happens to the next requests whose path contains `Part`. With `Seconds` they get a sound answer, but late.
  // Otherwise the service has done nothing, unless `IsHeard` is set.
  struct Mishap {
    std::string Part;
    int Status = 0;        // 0: no answer comes
    bool IsHeard = false;  // the service has done its work all the same
    int Times = 1;
    double Seconds = 0;  // by which the answer is late
    std::string Body{};  // of the answer with that Status
  };
  std::deque<Mishap> Mishaps;
  std::vector<engine::WebRequest> Requests;

  Handle Send(engine::WebRequest request, engine::Callback<const engine::WebResult&> done) override {
    Requests.push_back(request);
    _waiting.push_back(
        {++_last, std::move(request), std::move(done), Mishap(), false, engine::Clock::Instance().RealTime()});
    return _last;
  }
  void Abort(Handle handle) override {
    std::erase_if(_waiting, [&](const Exchange& exchange) { return exchange.Number == handle; });
  }
  void Update() override {
    std::deque<Exchange> all = std::exchange(_waiting, {});
    for (Exchange& exchange : all) {
      if (!exchange.IsMet) Meet(exchange);
      if (engine::Clock::Instance().RealTime() < exchange.Since + exchange.What.Seconds)
        _waiting.push_back(std::move(exchange));
      else
        exchange.Done(exchange.Result);
    }
  }
  void WaitUntilIdle() override {}

 private:
  struct Exchange {
    Handle Number;
    engine::WebRequest Request;
    engine::Callback<const engine::WebResult&> Done;
    Mishap What;
    bool IsMet;
    double Since;
    engine::WebResult Result{};
  };
  void Meet(Exchange& exchange) {
    exchange.IsMet = true;
    bool isSpoiled = false;
    for (Mishap& mishap : Mishaps)
      if (mishap.Times > 0 && exchange.Request.Url.find(mishap.Part) != std::string::npos) {
        --mishap.Times;
        exchange.What = mishap;
        isSpoiled = mishap.Seconds == 0;
        break;
      }
    LiveRequest request;
    request.Method = exchange.Request.Method;
    request.Path = exchange.Request.Url.substr(std::string("https://publisher.example").size());
    request.Body = exchange.Request.Body;
    for (const auto& [name, value] : exchange.Request.Headers)
      if (name == "Content-Encoding") request.Headers["content-encoding"] = value;
    engine::WebResult& result = exchange.Result;
    result.State = engine::WebState::Finished;
    result.Status = 200;
    if (!isSpoiled || exchange.What.IsHeard) result.Body = LivePage::Find(request.Path)->Reply(request, _world).Body;
    if (!isSpoiled) return;
    result.Body = exchange.What.Body;
    result.Status = exchange.What.Status;
    if (result.Status == 0) result.State = engine::WebState::TimedOut;
  }

  LiveWorld& _world;
  Handle _last = 0;
  std::deque<Exchange> _waiting;
};
