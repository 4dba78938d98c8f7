#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"

namespace engine {
// What a subscription knows of its event. The event owns the list, and subscriptions only refer to it.
struct SubscriberList {
  virtual ~SubscriberList() = default;
  virtual void Remove(unsigned id) = 0;
};

// Ends the subscription in its destructor.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  Subscription(std::weak_ptr<SubscriberList> list, unsigned id) : _list(std::move(list)), _id(id) {}
  Subscription(Subscription&& other) noexcept : _list(std::exchange(other._list, {})), _id(other._id) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      End();
      _list = std::exchange(other._list, {});
      _id = other._id;
    }
    return *this;
  }
  ~Subscription() { End(); }
  void End() {
    if (const auto list = std::exchange(_list, {}).lock()) list->Remove(_id);
  }

 private:
  std::weak_ptr<SubscriberList> _list;
  unsigned _id = 0;
};

// Calls its handlers in the order in which they subscribed. While the event runs, a handler may subscribe, unsubscribe,
// or destroy its owner or the event itself. A handler that is added meanwhile is first called at the next call.
template <class... A>
class Event {
 public:
  Subscription Subscribe(Callback<A...> handler) {
    if (!_list) _list = std::make_shared<List>();
    _list->All.push_back({++_list->LastId, std::move(handler)});
    return Subscription(_list, _list->LastId);
  }
  void operator()(A... a) const {
    const auto list = _list;
    if (!list) return;
    ++list->Running;
    for (size_t i = 0, count = list->All.size(); i < count; ++i) {
      // A copy, because a handler that subscribes may move the list.
      if (const auto entry = list->All[i]; entry.Id) entry.Handler(a...);
    }
    if (--list->Running == 0) std::erase_if(list->All, [](auto& entry) { return !entry.Id; });
  }

 private:
  struct Entry {
    unsigned Id;  // 0 after the subscription has ended
    Callback<A...> Handler;
  };
  struct List : SubscriberList {
    void Remove(unsigned id) override {
      for (size_t i = 0; i < All.size(); ++i)
        if (All[i].Id == id) {
          if (Running)
            All[i].Id = 0;
          else
            All.erase(All.begin() + long(i));
          return;
        }
    }
    std::vector<Entry> All;
    unsigned LastId = 0;
    int Running = 0;
  };
  std::shared_ptr<List> _list;
};
}  // namespace engine
