/*
 * Makes players on demand and finds them by id or by device, so a lookup here also creates what it
 * does not find.
 */
#include "tools/live/LiveWorld.h"

LiveWorld::LiveWorld() {
  Player(FirstPlayer);
  Player(SecondPlayer);
}

LivePlayer& LiveWorld::Player(int64_t id) {
  const auto [found, isNew] = Players.try_emplace(id);
  LivePlayer& player = found->second;
  if (isNew) {
    player.Id = id;
    player.Token = TokenOf(id);
    player.State.set_avatarid(1);  // everybody has a picture
    player.State.set_frameid(1);
  }
  return player;
}

LivePlayer& LiveWorld::GuestOf(const std::string& device) {
  std::erase_if(Guests, [this](const auto& guest) { return Player(guest.second).IsDeleted(); });
  const auto [found, isNew] = Guests.try_emplace(device, FirstPlayer);
  // Steps past players who have already sent something: if 1001 has, the device gets 1002, whom
  // `Player` makes on the way.
  if (isNew)
    while (!Player(found->second).Said.empty()) ++found->second;
  return Player(found->second);
}

std::string LiveWorld::TokenOf(int64_t id) {
  return "secret" + std::to_string(id == FirstPlayer ? 1 : id == SecondPlayer ? 2 : id);
}
