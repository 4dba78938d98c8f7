// Coins that fall behind the coin machine, in columns beside it.
#include <vector>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/tweens/Tween.h"
#include "foundation/helpers/ShuffleUtils.h"

namespace game {
class CoinFrenzyCoinAnimation final : public Component {
 public:
  void Started() override {
    for (int i = 0; i < _coinsCount; ++i) Drop(Random::Instance().Float(0, 1));
    Start(Rain());
  }

 private:
  Routine Rain() {
    for (;;) {
      co_await Seconds(_coinGenerationCooldown);
      Drop(1);
    }
  }
  // Lets a coin fall. `from` is a share of the height.
  void Drop(float from) {
    SceneObject& coin = TakeCoin();
    const Vec2 area = Object().Get<RectFrame>()->Size();
    const float width = area.x / float(_columns), bottom = -area.y / 2 - _margin;
    const float column = float(NextColumn()) + Random::Instance().Float(0.25f, 0.75f);
    coin.SetLocalPosition({column * width - area.x / 2, bottom + from * (area.y + 2 * _margin), 0});
    coin.SetLocalRotation(FromEuler({0, 0, Random::Instance().Float(-75, 75)}));
    coin.SetActive(true);
    const auto land = [this, landed = Ref(&coin)] {
      landed->SetActive(false);
      _waiting.push_back(landed);
    };
    Tween::MoveLocalTo(coin, Axis::Y, bottom, (coin.LocalPosition().y - bottom) / _fallSpeed)
        .SetEase(Ease::Linear)
        .OnComplete({this, land});
  }
  SceneObject& TakeCoin() {
    if (!_waiting.empty()) {
      SceneObject& coin = *_waiting.back();
      _waiting.pop_back();
      return coin;
    }
    SceneObject& coin = Instantiate(*_coin, &Object());
    // Its picture is squeezed to and fro, so that the coin seems to turn.
    SceneObject& face = coin.Child(0);
    const Vec3 wide = face.LocalScale(), narrow = wide * Vec3(0.15f, 1, 1);
    const bool beginsWide = Random::Instance().Int(0, 2) == 0;
    face.SetLocalScale(beginsWide ? wide : narrow);
    Tween::ScaleTo(face, beginsWide ? narrow : wide, Random::Instance().Float(0.4f, 0.8f))
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, Loop::ThereAndBack);
    return coin;
  }
  // Each column has its turn before one comes again, and none comes twice in a row. The middle is the machine's.
  int NextColumn() {
    if (_next.empty()) {
      for (int i = 0; i < _columns; ++i)
        if (i < _firstBlocked || i >= _firstBlocked + _blocked) _next.push_back(i);
      ShuffleUtils::Shuffle(_next);
      if (_next.back() == _last) std::swap(_next.front(), _next.back());
    }
    _last = _next.back();
    _next.pop_back();
    return _last;
  }

  Ref<SceneObject> _coin;  // the one that is copied, which stays switched off; its child turns
  int _coinsCount = 7, _columns = 6, _firstBlocked = 2, _blocked = 2;
  float _coinGenerationCooldown = 0.5f, _fallSpeed = 1.6f, _margin = 0.6f;
  std::vector<Ref<SceneObject>> _waiting;  // landed coins, to be used again
  std::vector<int> _next;
  int _last = -1;
  FIELDS(Component, _coin, _coinsCount, _columns, _firstBlocked, _blocked, _coinGenerationCooldown, _fallSpeed, _margin)
};
COMPONENT(CoinFrenzyCoinAnimation);
}  // namespace game
