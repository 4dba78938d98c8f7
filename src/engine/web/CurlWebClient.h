#pragma once
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/web/WebClient.h"

namespace engine {
// Runs all requests on a thread of its own.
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

  // Used by the main thread.
  struct Answer {
    Handle Request;
    WebResult Result;
    double Late = 0;  // seconds for which it is kept back
  };
  std::map<Handle, Callback<const WebResult&>> _callbacks;
  std::multimap<double, Answer> _arriving;  // by the time of their arrival
  Handle _last = 0;

  // Shared by both threads, under the lock.
  std::mutex _mutex;
  std::condition_variable _cameHome;
  std::vector<std::pair<Handle, WebRequest>> _asked;
  std::vector<Handle> _unwanted;
  std::vector<Answer> _finished;
  size_t _underWay = 0;
  bool _ends = false;

  // Used by the worker.
  void* _multi;
  std::map<Handle, std::unique_ptr<Transfer>> _transfers;
  std::thread _thread;
};
}  // namespace engine
