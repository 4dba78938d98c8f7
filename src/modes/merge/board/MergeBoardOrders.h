#pragma once

// What covers what on the merge board, within the band of orders that its dialog has.
namespace game::MergeBoardOrders {
constexpr int Touch = 9;
constexpr int Items = 60;  // those of lower rows stand in front
constexpr int Flying = 75, FlyingTogether = 12;
constexpr int Lifted = 90;
constexpr int Rewards = 800;
}  // namespace game::MergeBoardOrders
