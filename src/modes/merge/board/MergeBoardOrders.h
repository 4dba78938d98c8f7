#pragma once

// Sorting orders on the merge board, counted from the first order of its dialog.
namespace game::MergeBoardOrders {
constexpr int Touch = 9;
constexpr int Items = 60;  // those of lower rows stand in front
constexpr int Flying = 75, FlyingTogether = 12;
constexpr int Lifted = 90;
constexpr int Rewards = 800;
}  // namespace game::MergeBoardOrders
