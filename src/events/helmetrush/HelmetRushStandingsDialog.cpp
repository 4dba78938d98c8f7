#include "events/helmetrush/HelmetRushStandingsDialog.h"

#include <HelmetRush/helmetRushParticipantMeta.pb.h>

#include <algorithm>

#include "engine/core/Routines.h"
#include "engine/drawing/SpriteRenderer.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/FillBar.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void HelmetRushStandingsDialog::ShowStandings(bool isEventFinished) {
  const bool hasRoad = HelmetRushEventService::Instance().Marathon();
  _road->SetActive(hasRoad);
  if (hasRoad) ShowRoad(isEventFinished);
  FitToScreen();
  _screenChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe({this, [this] { FitToScreen(); }});
  Start(AskForStandings());
}
Routine HelmetRushStandingsDialog::AskForStandings() {
  co_await NextFrame();  // without a network it closes at once, which it must be open for
  constexpr float patience = 5;
  _waiting = Sequence::Create(this).Interval(patience).Call(CloseOffline());
  OnOpened();
  HelmetRushEventService::Instance().GetParticipants(
      {this, [this](const Participants& participants) { Receive(participants); }}, CloseOffline());
}
EventStandings& HelmetRushStandingsDialog::Standings() const {
  return *_standings;
}
ActionButton& HelmetRushStandingsDialog::RoadButton() const {
  return *_roadButton;
}
SceneObject& HelmetRushStandingsDialog::Road() const {
  return *_road;
}
void HelmetRushStandingsDialog::Destroyed() {
  _waiting.Kill();
  DialogBase::Destroyed();
}

void HelmetRushStandingsDialog::Receive(const Participants& participants) {
  _waiting.Kill();
  if (participants.empty()) return CloseWithReason("helmet_rush_load_failed");
  const auto players =
      EventStandings::Read(participants, [](int rank) { return HelmetRushEventService::Instance().RankRewards(rank); });
  _standings->Show(players);
  OnStandingsReceived(participants, players);
}
void HelmetRushStandingsDialog::CloseWithReason(const char* term) {
  _waiting.Kill();
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}

// Begins where the player has last seen it.
void HelmetRushStandingsDialog::ShowRoad(bool isEventFinished) {
  const auto& event = HelmetRushEventService::Instance();
  const auto& road = *event.Marathon();
  const int seen = event.SeenProgress();
  const auto [step, helmets] = road.PlaceOf(seen);
  _roadBar->Initialize({.Stages = road.Steps(),
                        .Stage = step,
                        .InStage = helmets,
                        .Delta = event.CurrentProgress() - seen,
                        .IsFast = event.HasManySteps(),
                        .IsEventFinished = isEventFinished});
}

// The list takes what the others leave. The picture shrinks where there is little room.
void HelmetRushStandingsDialog::FitToScreen() {
  constexpr float roadHeight = 2.4f, leastListHeight = 7.4f;
  const auto& camera = CameraService::Instance();
  const float top = camera.GetTopPosition(true);
  _background->Object().SetLocalPosition(Vec3(0));
  BackgroundUtils::UpdateTransform(*_background, camera.ScreenWidth(), camera.ScreenHeight(), camera.Ratio());
  _top->SetLocalPosition({0, top, 0});
  float y = camera.GetBottomPosition(true);
  const auto stack = [&y](SceneObject& part, float height) {
    part.SetLocalPosition({0, y + height / 2, 0});
    y += height;
  };
  stack(*_bottom, _bottomHeight);
  const float others = _headerHeight + (_road->IsActive() ? roadHeight : 0);
  const float listHeight = std::max(top - y - others - _artworkHeight, leastListHeight);
  _list->SetSize({camera.ScreenWidth(), listHeight});
  stack(_list->Object(), listHeight);
  if (_road->IsActive()) stack(*_road, roadHeight);
  stack(*_header, _headerHeight);
  _artwork->SetLocalPosition({0, (y + top) / 2, 0});
  _artwork->SetLocalScale(std::min(1.f, (top - y) / _artworkHeight));
}
}  // namespace game
