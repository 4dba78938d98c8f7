#pragma once
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/web/WebClient.h"

namespace engine {
// One thread of its own carries all requests.
class CurlWebClient : public WebClient {
 public:
  CurlWebClient();
  ~CurlWebClient() override;
  Handle Send(WebRequest request, Callback<const WebResult&> done) override;
  void Abort(Handle request) override;
  void Update() override;
  void WaitUntilIdle() override;

 private:
  struct Transfer;
  void Work();
  void Begin(Handle handle, WebRequest request);
  void Finish(Handle handle, WebResult result, double late = 0);

  // Main thread.
  struct Answer {
    Handle Request;
    WebResult Result;
    double Late = 0;  // seconds for which it is kept back
  };
  std::map<Handle, Callback<const WebResult&>> _callbacks;
  std::multimap<double, Answer> _arriving;  // by their time
  Handle _last = 0;

  // Between the threads, under the lock.
  std::mutex _mutex;
  std::condition_variable _cameHome;
  std::vector<std::pair<Handle, WebRequest>> _asked;
  std::vector<Handle> _unwanted;
  std::vector<Answer> _finished;
  size_t _underWay = 0;
  bool _ends = false;

  // The worker's.
  void* _multi;
  std::map<Handle, std::unique_ptr<Transfer>> _transfers;
  std::thread _thread;
};
}  // namespace engine
