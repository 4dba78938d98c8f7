/*
 * Shared behaviour of the boosters on the board: a tap freezes the item's body and starts the
 * effect of the derived class, which can use Burn as a fuse before it acts. Registration goes
 * through the board's booster list.
 */
#include "gameplay/boosters/BoosterMatchItem.h"

#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/items/ItemModel.h"

namespace game {
ItemModel& BoosterMatchItem::Model() const {
  return *_baseItemModel;
}
void BoosterMatchItem::Register(bool isOnBoard) {
  auto& board = GameplayBoardService::Instance();
  isOnBoard ? board.RegisterItem(*this, ItemClass()) : board.DeregisterItem(*this, ItemClass());
}

void BoosterMatchItem::TriggerSelectEffect() {
  // The body is made kinematic first, so that physics no longer moves it while the effect animates
  // it.
  Body().SetKinematic(true);
  PrepareForDestroy();
  PlayBoosterEffect();
}

void BoosterMatchItem::Burn(const Fuse& fuse, Callback<> goesOff) {
  struct Tremor {
    float Strength;
    int Vibrato;
  };
  constexpr Tremor tremors[] = {{0.02f, 12}, {0.045f, 25}, {0.07f, 50}};

  _sequence = Sequence::Create(this)
                  .Append(Tween::TurnTo(Object(), FromEuler(Upright), fuse.Seconds).SetEase(Ease::OutSine))
                  .Join(Tween::ScaleTo(Object(), fuse.Squeezed, fuse.SqueezeSeconds).SetEase(fuse.SqueezeEase))
                  .SetTimeScale(fuse.Speed);
  // The three tremors share the fuse equally: 0.5625 seconds give 0.1875 each, starting at 0,
  // 0.1875 and 0.375. Speed then scales the whole sequence.
  const float each = fuse.Seconds / float(std::size(tremors));
  for (size_t i = 0; i < std::size(tremors); ++i)
    _sequence.Insert(float(i) * each, Tween::Shake(Object(),
                                                   {.Strength = Vec3(tremors[i].Strength),
                                                    .Vibrato = tremors[i].Vibrato,
                                                    .FadesOut = false,
                                                    .IsHarmonic = true},
                                                   each));
  _sequence.OnComplete({this, [this, goesOff] {
    ParticleService::Instance().Burst(ExplodeParticlePath, Object().Position() + Object().Up() * 0.25f);
    goesOff();
  }});
}

// The fuse must not outlive its use, or `goesOff` could run on an item that has been recycled.
void BoosterMatchItem::OnRecycle() {
  BaseItem::OnRecycle();
  _sequence.Kill();
}
void BoosterMatchItem::Destroyed() {
  BaseItem::Destroyed();
  _sequence.Kill();
}
}  // namespace game
