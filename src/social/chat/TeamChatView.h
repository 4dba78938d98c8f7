#pragma once
#include "ui/InnerView.h"
#include "ui/scroll/PoolableScrollContent.h"

namespace game {
// The chat of the player's team, as a view of the SocialPage.
class TeamChatView final : public InnerView {
 public:
  void Initialize() override {}
  void Resize(float) override {}

  // Adds a row at the lower end. What comes while the player reads there is scrolled into sight, from that side.
  template <class Data>
  void AddEntry(PoolableScrollEntryView<Data>& protoform, std::shared_ptr<std::type_identity_t<Data>> data,
                bool receivedNow, Direction appearsFrom) {
    const bool isSeen = receivedNow && _scrollContent->IsLastEntryVisible();
    Place(_scrollContent->AddChild(protoform, std::move(data), isSeen), receivedNow, isSeen, appearsFrom);
  }

 private:
  void Place(const Ref<PoolableScrollEntry>& row, bool receivedNow, bool isSeen, Direction appearsFrom);

  Ref<PoolableScrollContent> _scrollContent;
  FIELDS(InnerView, _scrollContent)
};
}  // namespace game
