#pragma once
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "Voice.h"
#include "Wave.h"

namespace sounds {

// What all recipes share: the instruments, and how loud each kind of sound is.
struct Kit {
  explicit Kit(const Fields& fields);

  std::map<std::string, Instrument> Instruments;
  std::map<std::string, double> Kinds;  // decibels below full scale
};

// One clip from its recipe, as loud as its kind wants. Throws with the field's place when something is wrong.
//
// An effect has "layers": an instrument (by name, or its "voices" on the spot) and the notes that it plays "step"
// seconds apart, each louder than the last by "growth" and as uneven as "loose" (0 to 1) says. Music has a "score". It
// starts again at its end without a seam, and so does an effect that goes "round" after so many seconds.
Wave Cook(const Kit& kit, const Fields& recipe, unsigned seed);

}  // namespace sounds
