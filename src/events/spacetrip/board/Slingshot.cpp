/*
 * Turns a downward drag into a pull between 0 and MaxPullAmount, shows it on the pouch, the bands
 * and the ball, and passes it to the shoot callback on release. `_inputStarted` marks a drag in
 * progress; moves and ends of a touch are ignored without it. ShowPull places pouch and bands both
 * during the drag and while they swing back. Initialize has to set the callbacks before the first
 * touch.
 */
#include "events/spacetrip/board/Slingshot.h"

#include <AudioTags.h>

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/Ball.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(Slingshot);

namespace {
constexpr float Notch = 0.19f;     // the band creaks at each
constexpr float PouchWay = 0.62f;  // share of the pull that the pouch follows
const Vec3 WholeScreen{60, 60, 0};

// Puts the band from one point to the other.
void Stretch(SpriteRenderer& band, Vec3 from, Vec3 to) {
  // The sprite lies centred on its position and runs along its own x axis. From (0, 0) to (3, 4)
  // it is put at (1.5, 2), turned by about 53 degrees and made 5 long, with its height kept.
  const Vec3 way = to - from;
  band.Object().SetPosition((from + to) / 2.f);
  band.Object().SetEuler({0, 0, std::atan2(way.y, way.x) * 180 / Pi});
  band.SetSize({glm::length(way), band.Size().y});
}
}  // namespace

void Slingshot::Created() {
  InteractableObject::Created();
  // Has to be read before the first ShowPull, which places the pouch relative to it.
  _pouchRest = _pouch->LocalPosition();
  OnTouchStarted = {this, [this](Vec2 touch) { TouchStarted(touch); }};
  OnTouchMoved = {this, [this](Vec2 touch) { TouchMoved(touch); }};
  // A cancelled touch takes the same way as a lifted finger, so the pull is let go in both cases.
  OnTouchEnded = OnTouchCancelled = {this, [this](Vec2) { TouchEnded(); }};
  ShowPull(0);
}
void Slingshot::Initialize(Callback<float> onShoot, Callback<> onWarning) {
  _onShoot = std::move(onShoot);
  _onWarning = std::move(onWarning);
}
int Slingshot::GetOrder() const {
  return _inputStarted ? INT_MAX : RenderOrder(_pullButton->Layer(), _pullButton->Order());
}

void Slingshot::TouchStarted(Vec2 touch) {
  if (IsInputLocked()) return;
  // Returns before the drag is marked as started, so the rest of this touch neither pulls nor
  // shoots.
  if (_warningsEnabled) return _onWarning();
  // A swing still running would go on moving the pouch against the finger.
  _swing.Kill();
  _inputStarted = true;
  _lastTouchY = touch.y;
  _touchArea->SetSize(WholeScreen);  // the finger may go anywhere
}
void Slingshot::TouchMoved(Vec2 touch) {
  if (!_inputStarted || IsInputLocked()) return;
  // Downward movement counts as positive. Dividing by the scale turns world into local units: 0.5
  // down at a scale of 0.5 pulls by 1.
  const float way = (std::exchange(_lastTouchY, touch.y) - touch.y) / Object().WorldScale().y;
  // The clamp applies to each move, so way beyond the end is not stored up. At 1.9, a finger that
  // goes 1 further down and then 0.1 up loosens the pull to 1.8 at once.
  const float before = std::exchange(_pullAmount, std::clamp(_pullAmount + way, 0.f, MaxPullAmount));
  ShowPull(_pullAmount);
  PlayFeedback(before, _pullAmount);
}
void Slingshot::PlayFeedback(float from, float to) {
  const long frame = Clock::Instance().FrameNumber();
  // At least four frames lie between two haptic pulses, however fast the finger moves.
  if (std::abs(to - from) > 0.0015f && frame - _lastHapticFrame > 3) {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    _lastHapticFrame = frame;
  }
  const int notch = int(to / Notch);
  if (std::abs(to - from) <= 0.001f || notch == int(from / Notch)) return;
  static constexpr AudioTag sounds[] = {AudioTag::SlingShot_Strech_0, AudioTag::SlingShot_Strech_1,
                                        AudioTag::SlingShot_Strech_2, AudioTag::SlingShot_Strech_3,
                                        AudioTag::SlingShot_Strech_4, AudioTag::SlingShot_Strech_5,
                                        AudioTag::SlingShot_Strech_6, AudioTag::SlingShot_Strech_7,
                                        AudioTag::SlingShot_Strech_8, AudioTag::SlingShot_Strech_9};
  // A notch sounds the same both ways: from 0.18 to 0.20 enters notch 1 and plays sound 0, and
  // going back enters notch 0 and plays sound 0 again. A move across several notches plays one
  // sound.
  AudioService::Instance().Play(sounds[std::clamp(to > from ? notch - 1 : notch, 0, 9)]);
}

void Slingshot::ShowPull(float pull) {
  const float way = pull * PouchWay;
  _pouch->SetLocalPosition(_pouchRest - Vec3(0, way, 0));
  Stretch(*_leftBand, _leftPost->Position(), _pouch->Position());
  Stretch(*_rightBand, _pouch->Position(), _rightPost->Position());
  // After the release only the pouch and bands swing; the ball no longer follows them.
  if (_inputStarted) _ball->SetPull(way);
}

void Slingshot::TouchEnded() {
  // Cleared before the swing starts, since ShowPull would otherwise keep moving the ball.
  if (!std::exchange(_inputStarted, false)) return;
  _touchArea->SetSize(Vec3(-1));
  const float pull = std::exchange(_pullAmount, 0);
  // The pouch swings out from where it was let go.
  const auto swinging = std::make_shared<float>(pull);
  // Getter and setter share the value on the heap because they outlive this method. `_pullAmount`
  // is already 0, so a new drag during the swing starts from rest.
  _swing = Tween::To(this, [swinging] { return *swinging; }, [this, swinging](float now) { ShowPull(*swinging = now); },
                     0.f, 0.8f)
               .SetEase(Ease::OutElastic);
  if (!CanBeTouched() || IsInputLocked()) return _ball->SetPull(0);  // the dialog may be closing
  AudioService::Instance().Play(AudioTag::SlingShot_Release);
  // After a strong pull the slingshot is seen to jump for one frame before the ball is off.
  const Callback<> shoot{this, [this, pull] { Shoot(pull); }};
  // With a maximum of 1.9, pulls above 0.95 wait and others shoot at once. A tap without movement
  // also gets here, with a pull of 0.
  if (pull / MaxPullAmount > 0.5f)
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndInvoke(shoot, 1 / 60.f));
  else
    shoot();
}
void Slingshot::Shoot(float pull) {
  // The ball is back at rest before the callback takes over.
  _ball->SetPull(0);
  _onShoot(pull);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}
}  // namespace game
