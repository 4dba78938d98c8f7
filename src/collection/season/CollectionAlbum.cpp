#include "collection/season/CollectionAlbum.h"

#include <algorithm>

#include "collection/cards/CardCatalogue.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
static int AmountIn(const std::map<int, int>& cards, int id) {
  const auto found = cards.find(id);
  return found == cards.end() ? 0 : found->second;
}

std::string CollectionAlbum::CardsText() const {
  std::string text;
  for (const auto& [id, amount] : Cards) text += fmt::format("{}{}:{}", text.empty() ? "" : ",", id, amount);
  return text;
}
std::map<int, int> CollectionAlbum::ReadCards(std::string_view text) {
  constexpr int most = 1'000'000;  // so that sums of ducks do not overflow
  constexpr size_t lettersToLog = 60;
  std::map<int, int> cards;
  bool isSound = true;
  if (text.empty()) return cards;
  for (const std::string_view piece : Split(text, ",")) {
    const auto parts = Split(piece, ":");
    // A piece without exactly two parts gets id 0, which the check below has to refuse, because
    // parts[1] is read after it.
    const int id = parts.size() == 2 ? ParseSafe(parts[0], 0) : 0;
    const int place = id - SetId::OfCard(id).CardId(0);
    if (SetId::OfCard(id).IsSound() && place >= 1 && place <= SetId::Cards) {
      const int amount = std::clamp(ParseSafe(parts[1], 0), 0, most);
      // An id that comes twice is added up: "101:1,101:2" gives 3. An amount of 0, below 0 or
      // unreadable makes no entry.
      if (amount > 0) cards[id] = std::min(cards[id] + amount, most);
    } else if (std::exchange(isSound, false)) {
      // Only the first bad piece of a text is logged; the others are left out silently.
      LogManager::LogWarning(LogTag::Collection, "Invalid card data: {} in backend data: {}",
                             piece.substr(0, lettersToLog), text.substr(0, lettersToLog));
    }
  }
  return cards;
}

CollectionAlbum CollectionAlbum::Join(const CollectionAlbum& accepted, const CollectionAlbum& ours,
                                      const CollectionAlbum& server) {
  CollectionAlbum joined = server;
  // A later stage wins as a whole. If the server is ahead, its cards, ducks and counter stay as
  // they were copied above.
  if (ours.Stage > server.Stage) {
    joined.Cards = ours.Cards;
    joined.Ducks = ours.Ducks;
    joined.PityPackCounter = ours.PityPackCounter;
    joined.Stage = ours.Stage;
  } else if (ours.Stage == server.Stage) {
    // Cards of an earlier stage are gone, on both sides.
    const CollectionAlbum base = accepted.Stage == ours.Stage ? accepted : CollectionAlbum();
    // Cards that only the server has need no visit, as `joined` started as its copy. An id found
    // in both maps gives the same sum twice, because the sum reads `server` and not `joined`.
    for (const auto* cards : {&ours.Cards, &base.Cards})
      for (const auto& [id, amount] : *cards) {
        const int theirs = AmountIn(server.Cards, id), own = AmountIn(ours.Cards, id);
        // Both may have spent the same second copies on chests, but nobody ever gives his last copy away.
        const int sum = std::max(theirs + own - AmountIn(base.Cards, id), std::min({theirs, own, 1}));
        if (sum > 0)
          joined.Cards[id] = sum;
        else
          joined.Cards.erase(id);
      }
    // Accepted 10, ours 4 and server 12 give 6: the two won there and the six spent here both
    // count.
    joined.Ducks = std::max(server.Ducks + ours.Ducks - base.Ducks, 0);
    if (ours.PityPackCounter != base.PityPackCounter) joined.PityPackCounter = ours.PityPackCounter;
  }
  // The tutorial is no longer waited for once either side is past it, whereas the flags below are
  // set once either side has them.
  joined.IsWaitingForTutorial = ours.IsWaitingForTutorial && server.IsWaitingForTutorial;
  joined.IsCompleted |= ours.IsCompleted;
  joined.IsFinished |= ours.IsFinished;
  joined.HasSeenStartDialog |= ours.HasSeenStartDialog;
  return joined;
}
CollectionAlbum CollectionAlbum::LeastOf(const CollectionAlbum& ours, const CollectionAlbum& server) {
  CollectionAlbum least = ours;
  // With 2 of ours and 5 on the server the least is 2, and Join gets 5 + 2 - 2 = 5. The stage
  // stays ours, so Join accepts this album as its base.
  for (auto& [id, amount] : least.Cards) amount = std::min(amount, AmountIn(server.Cards, id));
  least.Ducks = std::min(ours.Ducks, server.Ducks);
  return least;
}
}  // namespace game
