#pragma once
#include <stdlib.h>

#include <string>

// Lets a test do more in `./check --long` than usual.
template <class T>
T InLongRuns(T many, T usually) {
  const char* isLong = getenv("GEARLOOM_LONG");
  return isLong && *isLong ? many : usually;
}

// The random seed of run `number`. It is always the same, unless SEED in the environment shifts it: `./check --long`
// sets another SEED each time and prints it, so that a failure can be repeated.
inline unsigned SeedOf(int number) {
  const char* const seed = getenv("SEED");
  return unsigned(number) + (seed ? unsigned(atoi(seed)) * 100'003u : 0);
}

// Leaves out letters of a random story for as long as it still fails.
template <class Fails>
std::string Shortened(std::string words, Fails fails) {
  for (size_t i = words.size(); i-- > 0;) {
    std::string shorter = words;
    shorter.erase(i, 1);
    if (fails(shorter)) words = shorter;
  }
  return words;
}
