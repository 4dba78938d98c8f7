#pragma once

namespace game {
// The providers with which a player can sign in, to go on with his progress on another device. The numbers are stored.
enum class SocialAccountType { None = 0, Facebook = 1, Apple = 2, Google = 3 };
}  // namespace game
