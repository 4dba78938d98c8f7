#pragma once
#include <string>
#include <vector>

namespace sounds {

struct Note {
  double Pitch;  // semitones, 60 is middle C
  double Force;
};

double Hertz(double pitch);

// The tones of a chord name such as "Bbmaj7" or "C/E", as semitones above C. The bass tone comes first.
std::vector<int> ReadChord(const std::string& name);

// One step of written music:
//   C5       a note; C5+E5+G5 some at once; C5! is struck harder, C5~ softer
//   1 2 3    tones of the chord from `base` upwards, R and V its bass tone and fifth
//   .        nothing new
// Throws with the step's text when it cannot be read.
std::vector<Note> ReadStep(const std::string& step, const std::vector<int>& chord, int base);

// Splits at blanks.
std::vector<std::string> Steps(const std::string& text);

}  // namespace sounds
