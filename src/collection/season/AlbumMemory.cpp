/*
 * Keeps three texts among the player's properties: the accepted album, the albums sent since then,
 * and the claimed trades. AddSent collects states until SetAccepted replaces the accepted one and
 * empties the list. FindAccepted searches that list for the state that the server seems to have,
 * and falls back to the accepted one.
 */
#include "collection/season/AlbumMemory.h"

#include <algorithm>

#include "collection/season/CollectionAnswers.h"
#include "database/UserProperty.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"

namespace game {
namespace {
// Each state is stored as its command. `Sent` has one in each line.
constexpr UserProperty<std::string> Accepted{"collection_accepted"}, Sent{"collection_sent"},
    Trades{"collection_claimed_trades"};

// Gives nothing for an empty or unreadable text and for another season, so callers need not check
// the season themselves.
std::optional<CollectionAlbum> Read(std::string_view stored, int collectionId) {
  SetCollectionInfoCommand command;
  if (stored.empty() || !command.Deserialize(std::string(stored)) || command.State().collectionid() != collectionId)
    return std::nullopt;
  return AlbumOf(command.State());
}
void KeepTrades(const std::vector<int64_t>& trades) {
  std::string text;
  for (const int64_t trade : trades) text += fmt::format("{}{}", text.empty() ? "" : ",", trade);
  Trades.Set(text);
}
}  // namespace

void AlbumMemory::AddSent(const pb::SetCollectionInfoMessage& state) {
  constexpr size_t most = 10;  // as many as may get lost on a bad line
  // Has to outlive the lines, which are views into it.
  const std::string sent = Sent(), text = SetCollectionInfoCommand(state).Serialize();
  auto lines = sent.empty() ? std::vector<std::string_view>() : Split(sent, "\n");
  if (std::ranges::count(lines, text) > 0) return;
  lines.push_back(text);
  // The oldest line goes first: an eleventh state pushes out the first one. A state that is stored
  // already returned above and keeps its place.
  if (lines.size() > most) lines.erase(lines.begin());
  std::string all;
  for (const std::string_view line : lines) (all += all.empty() ? "" : "\n") += line;
  Sent.Set(all);
}
void AlbumMemory::SetAccepted(const pb::SetCollectionInfoMessage& state) {
  // An answer about the last season may come after the next one was joined.
  SetCollectionInfoCommand known;
  // With season 7 stored, an answer about season 6 changes neither text, while one about 7 or 8
  // replaces the accepted state. If nothing readable is stored, any answer is taken.
  if (!known.Deserialize(Accepted()) || known.State().collectionid() <= state.collectionid()) {
    Accepted.Set(SetCollectionInfoCommand(state).Serialize());
    Sent.Set("");
  }
  auto trades = ClaimedTrades();
  // Done for a late answer about an earlier season too, because the trades named in it need not be
  // reported again.
  std::erase_if(trades, [&](int64_t trade) { return std::ranges::count(state.tradeidstoconsume(), trade) > 0; });
  KeepTrades(trades);
}
// Unlike the other overload, this one replaces the state without comparing seasons and leaves the
// claimed trades alone.
void AlbumMemory::SetAccepted(int collectionId, const CollectionAlbum& album) {
  Accepted.Set(SetCollectionInfoCommand(StateOf(collectionId, album)).Serialize());
  Sent.Set("");
}
void AlbumMemory::Forget() {
  Accepted.Set("");
  Sent.Set("");
}
std::optional<CollectionAlbum> AlbumMemory::GetAccepted(int collectionId) {
  return Read(Accepted(), collectionId);
}
std::optional<CollectionAlbum> AlbumMemory::FindAccepted(int collectionId, const CollectionAlbum& server) {
  const std::string sent = Sent();
  // Goes from the oldest state to the newest and takes the first match.
  for (const std::string_view line : Split(sent, "\n"))
    if (const auto album = Read(line, collectionId); album && album->HasSameCards(server)) return album;
  return GetAccepted(collectionId);
}

std::vector<int64_t> AlbumMemory::ClaimedTrades() {
  const std::string text = Trades();
  std::vector<int64_t> trades;
  // Pieces that are no number are passed over, so an empty text gives no trades.
  for (const std::string_view trade : Split(text, ","))
    if (const auto id = ParseNumber<int64_t>(trade)) trades.push_back(*id);
  return trades;
}
void AlbumMemory::AddClaimedTrades(const std::vector<int64_t>& trades) {
  auto all = ClaimedTrades();
  for (const int64_t trade : trades)
    if (std::ranges::count(all, trade) == 0) all.push_back(trade);
  KeepTrades(all);
}
void AlbumMemory::ForgetClaimedTrades() {
  KeepTrades({});
}
}  // namespace game
