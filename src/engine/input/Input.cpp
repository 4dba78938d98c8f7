#include "engine/input/Input.h"

#include <algorithm>

#include "engine/device/AdMediation.h"
#include "engine/device/Keyboard.h"

namespace engine {
namespace {
constexpr size_t MostFingers = 2;
bool IsOver(const Touch& touch) {
  return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled;
}
}  // namespace

bool Input::IsPressed(Key key) const {
  return std::find(_keys.begin(), _keys.end(), key) != _keys.end();
}

void Input::Feed(int finger, TouchPhase phase, Vec2 pixel) {
  _fed.push_back({finger, phase, pixel});
}

void Input::CancelAll() {
  for (const Touch& touch : _touches)
    if (!IsOver(touch)) Feed(touch.Finger, TouchPhase::Cancelled, touch.Pixel);
}

void Input::Read() {
  _keys = std::exchange(_fedKeys, {});
  if (auto* keyboard = Keyboard::Find(); keyboard && keyboard->IsOpen() && IsPressed(Key::Back)) {
    keyboard->Close();  // as on phones, where the game does not even learn of this key
    _keys.clear();
  }
  // Under an ad, the game only learns that its fingers were lifted.
  if (auto* ads = AdMediation::Find(); ads && ads->CoversGame()) {
    const bool isTouched = std::ranges::any_of(_fed, [](const Touch& t) { return t.Phase == TouchPhase::Began; });
    if (isTouched || IsPressed(Key::Back)) ads->AskToClose();
    _keys.clear();
    std::erase_if(_fed, [](const Touch& touch) { return !IsOver(touch); });
  }
  std::erase_if(_touches, IsOver);
  for (Touch& touch : _touches) touch.Phase = TouchPhase::Stationary;

  std::vector<int> begun;  // fingers for which all that follows must wait for the next frame
  std::vector<Touch> later;
  for (const Touch& fed : std::exchange(_fed, {})) {
    const auto known =
        std::find_if(_touches.begin(), _touches.end(), [&](const Touch& t) { return t.Finger == fed.Finger; });
    const bool waits = std::any_of(later.begin(), later.end(), [&](const Touch& t) { return t.Finger == fed.Finger; });
    const bool justBegan = std::find(begun.begin(), begun.end(), fed.Finger) != begun.end();
    if (fed.Phase == TouchPhase::Began) {
      if (waits || (known != _touches.end() && IsOver(*known))) {
        later.push_back(fed);
      } else if (known == _touches.end() && _touches.size() < MostFingers) {
        _touches.push_back(fed);
        begun.push_back(fed.Finger);
      }
    } else if (known == _touches.end()) {
      if (waits) later.push_back(fed);  // else a third finger, which nobody follows
    } else if (waits || justBegan) {
      later.push_back(fed);
    } else if (!IsOver(*known)) {
      known->Pixel = fed.Pixel;
      known->Phase = fed.Phase;
    }
  }
  _fed.insert(_fed.begin(), later.begin(), later.end());
}
}  // namespace engine
