#pragma once
#include <request.pb.h>
#include <response.pb.h>

#include <deque>

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/web/WebClient.h"
#include "protocol/Messages.h"

// The network and the game server in one: each request of the game waits here until the test answers it, well or badly.
//   World world({}, {.MakeWebClient = [] { return std::make_unique<FakeServer>(); }});
//   FakeServer::Instance().Answer();
class FakeServer : public engine::WebClient {
 public:
  static FakeServer& Instance() { return static_cast<FakeServer&>(WebClient::Instance()); }

  struct Exchange {
    Handle Number;
    engine::WebRequest Http;
    game::pb::Request Request;
    engine::Callback<const engine::WebResult&> Done;
    double Since;
  };
  // Oldest first.
  std::deque<Exchange> Waiting;
  // Every request so far, as the types of its messages.
  std::vector<std::vector<int>> Heard;
  // The connection hangs: requests do not even time out.
  bool IsDead = false;

  // The answer of a sound server: for each message of the request an empty reply with the same id.
  static game::pb::Response ReplyTo(const game::pb::Request& request) {
    game::pb::Response response;
    response.set_syncid(request.syncid() + 1);
    for (const auto& message : request.messages()) {
      auto& reply = *response.add_messages();
      reply.set_id(message.id());
      reply.set_type(game::pb::MessageTypes(message.type() + 1));
    }
    return response;
  }
  // Ends the oldest request.
  void End(engine::WebResult result) {
    const Exchange exchange = std::move(Waiting.front());
    Waiting.pop_front();
    exchange.Done(result);
  }
  void Answer(const std::string& body, int status = 200) {
    engine::WebResult result;
    result.State = engine::WebState::Finished;
    result.Status = status;
    result.Body = body;
    End(std::move(result));
  }
  void Answer(const game::pb::Response& response) { Answer(response.SerializeAsString()); }
  void Answer() { Answer(ReplyTo(Waiting.front().Request)); }

  Handle Send(engine::WebRequest request, engine::Callback<const engine::WebResult&> done) override {
    if (!request.SyncFirst.empty()) engine::SyncFile(request.SyncFirst);
    game::pb::Request asked;
    asked.ParseFromString(request.Body);
    Heard.emplace_back();
    for (const auto& message : asked.messages()) Heard.back().push_back(message.type());
    Waiting.push_back({++_last, std::move(request), asked, std::move(done), engine::Clock::Instance().RealTime()});
    return _last;
  }
  void Abort(Handle request) override {
    const auto found = std::ranges::find(Waiting, request, &Exchange::Number);
    if (found == Waiting.end()) return;
    _aborted.push_back(std::move(*found));
    Waiting.erase(found);
  }
  void Update() override {
    engine::WebResult result;
    result.State = engine::WebState::Aborted;
    for (const Exchange& exchange : std::exchange(_aborted, {})) exchange.Done(result);
    result.State = engine::WebState::TimedOut;
    while (!IsDead && !Waiting.empty() &&
           engine::Clock::Instance().RealTime() >= Waiting.front().Since + Waiting.front().Http.Timeout)
      End(result);
  }
  void WaitUntilIdle() override {}

 private:
  Handle _last = 0;
  std::vector<Exchange> _aborted;
};
