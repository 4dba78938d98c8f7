#include "engine/desk/SystemSheet.h"

#include <SDL_error.h>
#include <SDL_messagebox.h>
#include <SDL_video.h>

#include "engine/Engine.h"

namespace engine {
// The game hears that it sleeps before the box opens, and that it wakes before the answer.
void SystemSheet::Ask(std::string text, std::vector<std::string> answers, Callback<int> onAnswered) {
  Assert(!answers.empty(), "a question without answers: " + text);
  Engine& engine = Engine::Instance();
  engine.NotifyPause(true);
  engine.PostToMain([this, &engine, text = std::move(text), answers = std::move(answers), onAnswered] {
    _text = text;
    const int answer = Show(answers);
    engine.NotifyPause(false);
    engine.PostToMain([onAnswered, answer] { onAnswered(answer); });
  });
}

int SystemSheet::NextAnswer() {
  if (_next.empty()) return 0;
  const int answer = _next.front();
  _next.pop_front();
  return answer;
}

int SystemSheet::Show(const std::vector<std::string>& answers) {
  const int last = int(answers.size()) - 1;
  if (_headless) return std::clamp(NextAnswer(), 0, last);
  std::vector<SDL_MessageBoxButtonData> buttons;
  for (int i = 0; i <= last; ++i) buttons.push_back({0, i, answers[size_t(i)].c_str()});
  buttons.front().flags |= SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
  buttons.back().flags |= SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
  const SDL_MessageBoxData box{.flags = SDL_MESSAGEBOX_INFORMATION | SDL_MESSAGEBOX_BUTTONS_LEFT_TO_RIGHT,
                               .window = SDL_GL_GetCurrentWindow(),
                               .title = "Gearloom",
                               .message = _text.c_str(),
                               .numbuttons = int(buttons.size()),
                               .buttons = buttons.data(),
                               .colorScheme = nullptr};
  int answer = -1;
  if (SDL_ShowMessageBox(&box, &answer) != 0) Log::Error("The system cannot ask \"{}\": {}", _text, SDL_GetError());
  return answer < 0 ? last : answer;
}
}  // namespace engine
