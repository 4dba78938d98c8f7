#pragma once
#include <SuperBall/superBallState.pb.h>

#include "superball/SuperBallService.h"

// The server says that the player has won that many levels towards the super ball, and has yet to see its lesson.
inline void JoinSuperBall(int progress, bool isLessonDue = false) {
  game::pb::SuperBallState state;
  state.set_progress(progress);
  state.set_iswaitingfortutorial(isLessonDue);
  game::SuperBallService::Instance().OnJoinSuccessReceived(state, 1);
}
