#pragma once
#include <algorithm>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// An event that calls its handlers by their order: lower ones first, equal ones in the order of subscription. As with
// Event, a handler that is subscribed while the event runs is first called the next time, and one whose subscription
// has ended is not called any more.
template <class... A>
class OrderedEvent {
 public:
  Subscription Subscribe(Callback<A...> handler, int order) {
    auto& all = _list->All;
    all.insert(std::ranges::upper_bound(all, order, {}, &Entry::Order), {order, ++_list->LastId, std::move(handler)});
    return Subscription(_list, _list->LastId);
  }
  void operator()(A... a) const {
    const auto list = _list;
    for (const Entry& entry : std::vector(list->All))
      if (std::ranges::find(list->All, entry.Id, &Entry::Id) != list->All.end()) entry.Handler(a...);
  }

 private:
  struct Entry {
    int Order;
    unsigned Id;
    Callback<A...> Handler;
  };
  struct List : SubscriberList {
    void Remove(unsigned id) override {
      std::erase_if(All, [id](const Entry& entry) { return entry.Id == id; });
    }
    std::vector<Entry> All;
    unsigned LastId = 0;
  };
  std::shared_ptr<List> _list = std::make_shared<List>();
};
}  // namespace game
