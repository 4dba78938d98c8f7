#pragma once
#include <algorithm>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// An event whose subscribers say where they stand: lower orders are called first, equal ones as they came. As with
// Event, who subscribes while it runs is called from the next time on, and who has left is not called any more.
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
