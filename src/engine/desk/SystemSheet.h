#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"

namespace engine {
// The system's own message box. On a desktop it stands in for the sheets that a phone lays over the game: those of its
// store, of signing in, of support, of age. The game sleeps meanwhile, as under a phone's sheet:
//   SystemSheet::Instance().Ask("5 coins for 1 $?", {"Buy", "Not now"}, {this, [this](int answer) { ... }});
class SystemSheet : public Single<SystemSheet> {
 public:
  // A headless one shows nothing, and answers by itself two frames after the question.
  explicit SystemSheet(bool headless) : _headless(headless) {}

  // Tells the place of the chosen answer in the list, exactly once and never inside this call. The first answer is what
  // most players want. The last one is the way out: it also stands for a closed box, and for one that cannot be shown.
  void Ask(std::string text, std::vector<std::string> answers, Callback<int> onAnswered);

  // Sets the answers to the next questions of a headless game, one with each call. By default it is the first answer.
  void Next(int answer) { _next.push_back(answer); }
  // The last question.
  const std::string& Text() const { return _text; }

 private:
  int Show(const std::vector<std::string>& answers);
  int NextAnswer();

  const bool _headless;
  std::deque<int> _next;
  std::string _text;
};
}  // namespace engine
