#pragma once
#include <stdlib.h>

// How much a test does: in `./check --long` a lot more than usual.
template <class T>
T InLongRuns(T many, T usually) {
  const char* isLong = getenv("GEARLOOM_LONG");
  return isLong && *isLong ? many : usually;
}

// Where the chance of run `number` begins: always at the same place, and elsewhere for each SEED in the environment.
// `./check --long` takes another one each time and tells it, so that what it finds can be repeated.
inline unsigned SeedOf(int number) {
  const char* const seed = getenv("SEED");
  return unsigned(number) + (seed ? unsigned(atoi(seed)) * 100'003u : 0);
}
