// The card collection of the stand-in server. A newcomer's album is nearly full, so that a few packs complete a set and
// a few doubles open the gold chest. Friends send a card every few minutes.
#include <Collection/getCollectionInfoMessage.pb.h>
#include <Collection/getCollectionInfoResponseMessage.pb.h>
#include <Collection/getReceivedCardsResponseMessage.pb.h>
#include <Collection/joinCollectionInfoMessage.pb.h>
#include <Collection/joinCollectionInfoResponseMessage.pb.h>
#include <Collection/sendCardMessage.pb.h>
#include <Collection/sendCardResponseMessage.pb.h>
#include <Collection/setCollectionInfoMessage.pb.h>
#include <Collection/setCollectionInfoResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include <iterator>
#include <set>

#include "collection/season/CollectionAlbum.h"
#include "tools/live/LiveClock.h"
#include "tools/live/Team.h"

using namespace game;

namespace {
// One player's album. SyncId rises with each change that is accepted, and a device must send the
// current one to change a season it has joined. While JoinedAt is 0, no invented friend sends
// cards. ConsumedTrades holds the trades that the game has taken, which are not offered again.
struct Album {
  pb::CollectionInfoMeta Info = {};  // without a season until the player has joined one
  int SyncId = 0;
  std::time_t JoinedAt = 0;
  std::set<int64_t> ConsumedTrades = {};
};
// Refusals carry the whole album and its sync id too, so the game learns the server's state from
// any of these answers.
template <class Answer>
std::string Reply(const Album& album, int status) {
  Answer answer;
  answer.set_status(status);
  *answer.mutable_infometa() = album.Info;
  answer.set_syncid(album.SyncId);
  return answer.SerializeAsString();
}

pb::CollectionInfoMeta FirstAlbum(int64_t season) {
  CollectionAlbum album;
  // A card's number is its set times 100 plus its place, so these are 101 to 108, 201 to 208 and
  // 301 to 308, once each. A single card cannot be sent to a friend.
  for (int set = 1; set <= 3; ++set)
    for (int place = 1; place <= 8; ++place) album.Cards[set * 100 + place] = 1;
  // Places 1 to 4 of these sets are there twice, such as 402, so one of each can be given away;
  // the higher places are still missing.
  for (int set = 4; set <= 8; ++set)
    for (int place = 1; place <= 4; ++place) album.Cards[set * 100 + place] = 2;
  pb::CollectionInfoMeta info;
  info.set_collectionid(season);
  info.set_cards(album.CardsText());
  info.set_remainingcardsendlimit(3);
  info.set_zombieduckcounter(960);
  info.set_iswaitingfortutorial(true);
  return info;
}

const Listed<LiveAnswer> Join{{pb::JOIN_COLLECTION_INFO_MSG, [](LivePlayer& asker, LiveWorld& world) {
  auto& album = asker.Records.Of<Album>();
  const auto season = asker.LastSaid<pb::JoinCollectionInfoMessage>(pb::JOIN_COLLECTION_INFO_MSG).collectionid();
  // The season belongs to the whole team world and is set on every join, a repeated one too.
  LiveTeam::In(world).Season = season;
  // A repeated join for the same season keeps the album. A new season replaces all of it,
  // including the consumed trades, but the sync id goes on from the old one, so a device with the
  // former number is noticed.
  if (album.Info.collectionid() != season)
    album = {.Info = FirstAlbum(season), .SyncId = album.SyncId + 1, .JoinedAt = LiveClock::Now()};
  return Reply<pb::JoinCollectionInfoResponseMessage>(album, 0);
}}};
const Listed<LiveAnswer> Info{{pb::GET_COLLECTION_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  constexpr int known = 0, notJoined = 1, needSync = 3;
  const auto& album = asker.Records.Of<Album>();
  const auto asked = asker.LastSaid<pb::GetCollectionInfoMessage>(pb::GET_COLLECTION_INFO_MSG);
  const bool hasJoined = album.Info.collectionid() == asked.collectionid();
  // Whether the player has joined is asked first, because a sync id means nothing for another
  // season.
  return Reply<pb::GetCollectionInfoResponseMessage>(album, !hasJoined                       ? notJoined
                                                            : asked.syncid() == album.SyncId ? known
                                                                                             : needSync);
}}};
const Listed<LiveAnswer> State{{pb::SET_COLLECTION_INFO_MSG, [](LivePlayer& asker, LiveWorld&) {
  // Season ids must grow with time: a smaller one counts as a late message, which is answered as
  // taken without being stored.
  constexpr int taken = 0, needSync = 3;
  auto& album = asker.Records.Of<Album>();
  const auto said = asker.LastSaid<pb::SetCollectionInfoMessage>(pb::SET_COLLECTION_INFO_MSG);
  // The last state of a season may arrive after the player has joined the next one.
  if (said.collectionid() < album.Info.collectionid()) return Reply<pb::SetCollectionInfoResponseMessage>(album, taken);
  // The player may have joined before this server was started.
  const bool isNew = album.Info.collectionid() != said.collectionid();
  // Within a season the sync ids must agree, or the server's album goes back unchanged. For a new
  // season the id is not compared, since this album knows nothing of it.
  if (!isNew && said.syncid() != album.SyncId) return Reply<pb::SetCollectionInfoResponseMessage>(album, needSync);
  // The cards of the invented friends are counted from this moment.
  if (isNew) album.JoinedAt = LiveClock::Now();
  album.Info.set_collectionid(said.collectionid());
  album.Info.set_cards(said.cards());
  album.Info.set_remainingcardsendlimit(said.remainingcardsendlimit());
  album.Info.set_cardsendlimitwindowstartedat(said.cardsendlimitwindowstartedat());
  album.Info.set_pitypackcounter(said.pitypackcounter());
  album.Info.set_iswaitingfortutorial(said.iswaitingfortutorial());
  album.Info.set_prestigecounter(said.prestigecounter());
  album.Info.set_zombieduckcounter(said.zombieduckcounter());
  album.Info.set_iscollectioncompleted(said.iscollectioncompleted());
  album.Info.set_isfinished(said.isfinished());
  album.Info.set_hasseenstartdialog(said.hasseenstartdialog());
  // The ids add up over all messages, since Received works out the same trades anew each time and
  // must leave these out.
  album.ConsumedTrades.insert(said.tradeidstoconsume().begin(), said.tradeidstoconsume().end());
  // Raised after the state is stored. The answer brings the new number, which the next change has
  // to name.
  ++album.SyncId;
  return Reply<pb::SetCollectionInfoResponseMessage>(album, taken);
}}};

const Listed<LiveAnswer> Send{{pb::SEND_CARD_MSG, [](LivePlayer& asker, LiveWorld& world) {
  constexpr int sent = 0, needSync = 3, notEnough = 4;
  auto& album = asker.Records.Of<Album>();
  const auto said = asker.LastSaid<pb::SendCardMessage>(pb::SEND_CARD_MSG);
  if (said.syncid() != album.SyncId) return Reply<pb::SendCardResponseMessage>(album, needSync);
  auto cards = CollectionAlbum::ReadCards(album.Info.cards());
  const auto card = cards.find(said.cardid());
  // The last copy stays with its owner: with two of card 402 the first sending leaves one, and a
  // second is refused.
  if (card == cards.end() || card->second < 2) return Reply<pb::SendCardResponseMessage>(album, notEnough);
  --card->second;
  // The album keeps its cards as text, so the changed map has to be written back.
  album.Info.set_cards(CollectionAlbum{.Cards = cards}.CardsText());
  ++album.SyncId;
  LiveTeam& teams = LiveTeam::In(world);
  // The card waits under the receiver's id until he asks for his cards. Entries must stay in
  // place, because their position becomes the trade id.
  teams.Cards[said.receiveruserid()].push_back({{asker.Id, LiveTeam::MemberOf(asker).nickname()}, said.cardid()});
  if (said.isrequested()) teams.FulfilCardRequest(said.receiveruserid());
  return Reply<pb::SendCardResponseMessage>(album, sent);
}}};
const Listed<LiveAnswer> Received{{pb::GET_RECEIVED_CARDS_MSG, [](LivePlayer& asker, LiveWorld& world) {
  constexpr std::time_t pause = 3 * 60;
  static constexpr struct {
    const char* Name;
    int Avatar, Frame, Card;
  } friends[] = {{"Pippa", 3, 4, 405}, {"Cogsworth", 7, 11, 101}, {"Marigold", 12, 9, 506}, {"Otto", 5, 2, 902}};
  const auto& album = asker.Records.Of<Album>();
  pb::GetReceivedCardsResponseMessage answer;
  // The first card of a teammate is trade 100001. The number rises for consumed cards as well, so
  // each card keeps its id from one request to the next. These ids stay clear of the small ones
  // below for the first 100,000 pauses.
  for (int64_t trade = 100'000; const auto& [from, cardId] : LiveTeam::In(world).Cards[asker.Id]) {
    if (album.ConsumedTrades.contains(++trade)) continue;
    auto& card = *answer.add_receivedcards();
    card.set_tradeid(trade);
    card.set_cardid(cardId);
    card.set_senderid(from.SenderId);
    card.set_sendernickname(from.SenderName);
  }
  // These trades are not stored but follow from the time: 600 seconds after joining, 600 / 180
  // gives trades 1, 2 and 3. A player who has not joined gets none.
  for (int64_t trade = 1; album.JoinedAt > 0 && trade <= (LiveClock::Now() - album.JoinedAt) / pause; ++trade) {
    if (album.ConsumedTrades.contains(trade)) continue;
    // The trade's number picks the friend, so the same trade shows the same card whenever it is
    // asked for: trade 1 takes friends[1], and trade 4 begins again with friends[0].
    const auto& from = friends[size_t(trade) % std::size(friends)];
    auto& card = *answer.add_receivedcards();
    card.set_tradeid(trade);
    card.set_cardid(from.Card);
    // The id follows the trade, not the friend, so two cards from the same name have different
    // senders.
    card.set_senderid(2000 + trade);
    card.set_sendernickname(from.Name);
    card.set_senderavatarid(from.Avatar);
    card.set_senderframeid(from.Frame);
  }
  return answer.SerializeAsString();
}}};
}  // namespace
