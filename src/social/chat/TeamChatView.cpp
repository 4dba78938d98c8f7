#include "social/chat/TeamChatView.h"

namespace game {
void TeamChatView::Place(const Ref<PoolableScrollEntry>& row, bool, bool isSeen, Direction appearsFrom) {
  if (isSeen && row && row->View()) row->View()->PlayAppearAnimation(appearsFrom);
}
}  // namespace game
