#pragma once
#include <stdlib.h>

// How much a test does: in `./check --long` a lot more than usual.
template <class T>
T InLongRuns(T many, T usually) {
  const char* isLong = getenv("GEARLOOM_LONG");
  return isLong && *isLong ? many : usually;
}
