#include "engine/drawing/Canvas.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>

#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/device/Keyboard.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Target.h"
#include "engine/files/ParsedFiles.h"
#include "engine/input/Input.h"

namespace engine {
Canvas::Canvas(Kind kind) {
  const bool shows = kind == Kind::Window;
  // SDL would turn Ctrl-C into an event, and without a window nobody reads them.
  if (!shows) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // The video driver is never stopped: some drivers leak memory when they stop, and all are slow to start.
  if (!SDL_GetCurrentVideoDriver() && SDL_VideoInit(shows ? nullptr : "offscreen"))
    throw std::runtime_error(SDL_GetError());
  // Without a display, SDL would choose the offscreen driver, and nobody would see the game.
  if (shows && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    throw std::runtime_error("there is no display");
  for (const auto& [attribute, value] : {std::pair{SDL_GL_CONTEXT_PROFILE_MASK, int(SDL_GL_CONTEXT_PROFILE_ES)},
                                         {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                                         {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                         {SDL_GL_RED_SIZE, 8},  // otherwise a phone may show 16-bit colours
                                         {SDL_GL_DEPTH_SIZE, shows ? 24 : 0},
                                         {SDL_GL_STENCIL_SIZE, shows ? 8 : 0}})
    SDL_GL_SetAttribute(attribute, value);
  if (SDL_GL_LoadLibrary(nullptr)) throw std::runtime_error(SDL_GetError());
  // A window is multisampled for smooth edges if the card can do that. Fine screens use a smooth target, as pictures in
  // memory do: the game draws fewer pixels than they have, and cards cannot stretch into a multisampled window.
  _isSmooth = shows && !Device::Instance().About().HasFineScreen && Open(4, shows);
  if (!_isSmooth && !Open(0, shows)) throw std::runtime_error(SDL_GetError());
  int frameBuffer = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frameBuffer);
  _frameBuffer = unsigned(frameBuffer);
  _graphics = std::make_unique<Graphics>();
  if (!shows) return;
  SDL_GL_SetSwapInterval(1);
  FitScreen();
}

bool Canvas::Open(int samples, bool shows) {
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  int width = 1, height = 1;
  if (shows) {
    const Screen& screen = Screen::Instance();
    constexpr int titleBar = 40;
    SDL_Rect room;
    const bool isKnown = SDL_GetDisplayUsableBounds(0, &room) == 0;
    const float scale = isKnown ? std::min(1.0f, float(room.h - titleBar) / float(screen.Height())) : 1;
    width = int(float(screen.Width()) * scale);
    height = int(float(screen.Height()) * scale);
  }
  _window = SDL_CreateWindow("Gearloom", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                             SDL_WINDOW_OPENGL | (shows ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0u));
  _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
  if (!_context && _window) SDL_DestroyWindow(_window);
  return _context;
}

Canvas::~Canvas() {
  _target.reset();
  _graphics.reset();
  SDL_GL_DeleteContext(_context);
  SDL_DestroyWindow(_window);
}

void Canvas::Look() {
  _viewCount = 0;
  const auto look = [&](const Camera& camera) {
    if (++_viewCount > _views.size()) _views.emplace_back();
    _views[_viewCount - 1].Collect(camera);
  };
  if (const Camera* main = Camera::Main()) look(*main);
  for (const auto& camera : Drawing::Instance().Cameras.Tidy())
    if (camera->IsOverlay()) look(*camera);
}
void Canvas::Draw(unsigned frameBuffer, int width, int height) {
  const Camera* main = Camera::Main();
  _graphics->Draw({_views.data(), _viewCount}, frameBuffer, width, height,
                  main ? main->Background() : Colour{0, 0, 0, 1});
  for (View& view : _views) view.Covered.clear();  // otherwise the pictures of a closed scene would stay loaded
}

// If nobody touches the screen and nothing moves faster than a glow, every second frame is skipped to save work.
bool Canvas::MayRest() {
  constexpr double patience = 3;    // seconds
  constexpr float slowly = 0.015f;  // units from picture to picture
  std::swap(_places, _lastPlaces);
  _places.clear();
  for (const View& view : std::span(_views).first(_viewCount)) {
    for (const FlatCorner& corner : view.Corners) _places.push_back(corner.Position);
    for (const View::Thing& thing : view.Things) _places.push_back(Vec3(thing.Place[3]));
  }
  const auto isNear = [](Vec3 a, Vec3 b) { return glm::all(glm::lessThan(glm::abs(a - b), Vec3(slowly))); };
  const bool isStill = std::ranges::equal(_places, _lastPlaces, isNear);
  return isStill && Clock::Instance().RealTime() - _lastTouch > patience;
}

const Target& Canvas::DrawTarget() {
  const Screen& screen = Screen::Instance();
  if (!_target || _target->Width() != screen.Width() || _target->Height() != screen.Height())
    _target = std::make_unique<Target>(screen.Width(), screen.Height());
  Draw(_target->FrameBuffer(), screen.Width(), screen.Height());
  _target->Finish();
  return *_target;
}

void Canvas::Show() {
  if (_sleeps) return;  // an iPhone ends games that draw in the background
  Look();
  _rests = MayRest() && !_rests;
  if (_rests) return;
  const Vec2 window = WindowSize();
  if (_isSmooth) {
    Draw(_frameBuffer, int(window.x), int(window.y));
    constexpr unsigned done[] = {GL_DEPTH, GL_STENCIL};
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 2, done);
  } else {
    const Target& target = DrawTarget();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _frameBuffer);
    glBlitFramebuffer(0, 0, target.Width(), target.Height(), 0, 0, int(window.x), int(window.y), GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
  }
  SDL_GL_SwapWindow(_window);
}

bool Canvas::Save(const std::filesystem::path& file) {
  Look();
  const Target& target = DrawTarget();
  const size_t size = size_t(target.Width()) * size_t(target.Height());
  std::vector<uint8_t> pixels(size * 4), picture(size * 3);
  glReadPixels(0, 0, target.Width(), target.Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // Rows run upwards in OpenGL, and downwards in the file.
  SDL_ConvertPixels(target.Width(), target.Height(), SDL_PIXELFORMAT_RGBA32,
                    &pixels[size_t(target.Width()) * size_t(target.Height() - 1) * 4], -target.Width() * 4,
                    SDL_PIXELFORMAT_RGB24, picture.data(), target.Width() * 3);
  return SavePicture(file, target.Width(), target.Height(), std::move(picture));
}

Vec2 Canvas::WindowSize() const {
  int width, height;
  SDL_GL_GetDrawableSize(_window, &width, &height);
  return {width, height};
}

void Canvas::FitScreen() {
  const Vec2 size = WindowSize();
  Screen::Instance().SetSize(int(size.x), int(size.y));
  DescribeDisplay();
}
void Canvas::DescribeDisplay() {
  Device::Facts facts = Device::Instance().About();
  SDL_DisplayMode mode;
  if (SDL_GetWindowDisplayMode(_window, &mode) == 0 && mode.refresh_rate > 0) facts.RefreshRate = mode.refresh_rate;
  facts.Displays = std::max(SDL_GetNumVideoDisplays(), 1);
  if (SDL_GetDisplayDPI(0, &facts.DotsPerInch, nullptr, nullptr)) facts.DotsPerInch = 0;
  facts.HasTouchScreen = SDL_GetNumTouchDevices() > 0;
  const auto ask = [](unsigned what) {
    const auto* answer = reinterpret_cast<const char*>(glGetString(what));
    return std::string(answer ? answer : "");  // a phone may have taken the context away
  };
  facts.GraphicsMaker = ask(GL_VENDOR);
  facts.GraphicsName = ask(GL_RENDERER);
  facts.GraphicsVersion = ask(GL_VERSION);
  Device::Instance().SetFacts(std::move(facts));
}

// Opens the keyboard of a phone, and the help that some languages need for writing, only while somebody writes.
void Canvas::FollowKeyboard() {
  const Keyboard& keyboard = Keyboard::Instance();
  if (keyboard.IsOpen() == bool(SDL_IsTextInputActive())) return;
  if (!keyboard.IsOpen()) return SDL_StopTextInput();
  const Vec2 scale = WindowSize() / Vec2(Screen::Instance().Width(), Screen::Instance().Height());
  const Rect& place = keyboard.Place();
  const SDL_Rect area{int(place.X * scale.x), int(WindowSize().y - place.Top() * scale.y), int(place.Width * scale.x),
                      int(place.Height * scale.y)};
  SDL_SetTextInputRect(&area);
  SDL_StartTextInput();
}
void Canvas::Write(const SDL_Keysym& key) {
  using enum Keyboard::EditKey;
  static constexpr std::pair<SDL_Keycode, Keyboard::EditKey> keys[] = {
      {SDLK_BACKSPACE, Erase}, {SDLK_DELETE, Delete}, {SDLK_LEFT, Left},    {SDLK_RIGHT, Right},
      {SDLK_HOME, Start},      {SDLK_END, End},       {SDLK_RETURN, Enter}, {SDLK_KP_ENTER, Enter}};
  for (const auto& [code, edit] : keys)
    if (code == key.sym) Keyboard::Instance().Press(edit);
  if (key.sym != SDLK_v || !(key.mod & KMOD_CTRL)) return;
  const std::unique_ptr<char, void (*)(void*)> copied(SDL_GetClipboardText(), SDL_free);
  if (copied) Keyboard::Instance().Type(copied.get());
}

void Canvas::ReadEvents() {
  FollowKeyboard();
  SDL_Event event;
  if (_sleeps && SDL_WaitEvent(&event)) Read(event);
  while (SDL_PollEvent(&event)) Read(event);
}

void Canvas::Read(const SDL_Event& event) {
  Input& input = Input::Instance();
  const Screen& screen = Screen::Instance();
  const auto feed = [&](int finger, TouchPhase phase, Vec2 share) {
    _lastTouch = Clock::Instance().RealTime();
    input.Feed(finger, phase, Vec2(share.x, 1 - share.y) * Vec2(screen.Width(), screen.Height()));
  };
  const auto feedMouse = [&](TouchPhase phase, int x, int y) {
    int width, height;
    SDL_GetWindowSize(_window, &width, &height);
    feed(0, phase, (Vec2(x, y) + 0.5f) / Vec2(width, height));
  };
  // SDL reports the touch of a finger a second time, as one of the mouse.
  const bool isMouse = event.button.which != SDL_TOUCH_MOUSEID;
  const auto feedFinger = [&](TouchPhase phase) {
    feed(1 + int(event.tfinger.fingerId), phase, {event.tfinger.x, event.tfinger.y});
  };
  const auto sleep = [this](bool sleeps) {
    _sleeps = sleeps;
    Engine::Instance().NotifyPause(sleeps);
  };
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (isMouse && event.button.button == SDL_BUTTON_LEFT)
        feedMouse(TouchPhase::Began, event.button.x, event.button.y);
      break;
    case SDL_MOUSEBUTTONUP:
      if (isMouse && event.button.button == SDL_BUTTON_LEFT)
        feedMouse(TouchPhase::Ended, event.button.x, event.button.y);
      break;
    case SDL_MOUSEMOTION:
      if (isMouse && event.motion.state & SDL_BUTTON_LMASK)
        feedMouse(TouchPhase::Moved, event.motion.x, event.motion.y);
      break;
    case SDL_FINGERDOWN:
      feedFinger(TouchPhase::Began);
      break;
    case SDL_FINGERMOTION:
      feedFinger(TouchPhase::Moved);
      break;
    case SDL_FINGERUP:
      feedFinger(TouchPhase::Ended);
      break;
    case SDL_KEYDOWN:
      if (!event.key.repeat && (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK))
        input.Feed(Key::Back);
      Write(event.key.keysym);
      break;
    case SDL_TEXTINPUT:
      Keyboard::Instance().Type(event.text.text);
      break;
    case SDL_TEXTEDITING:
      Keyboard::Instance().Compose(event.edit.text);
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FitScreen();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Device::Instance().FocusChanged(false);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Device::Instance().FocusChanged(true);
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) sleep(true);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) sleep(false);
      break;
    case SDL_APP_LOWMEMORY:
      Resources::Instance().ReleaseSpare();  // assets that closed dialogs have left behind
      ParsedFiles::Instance().All.clear();
      break;
    case SDL_QUIT:
      Engine::Instance().Quit();
      break;
    default:
      break;
  }
}
}  // namespace engine
