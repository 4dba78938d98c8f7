#include "events/standings/StandingsDialog.h"

#include <algorithm>

#include "engine/core/Routines.h"
#include "engine/drawing/SpriteRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "system/CameraService.h"

namespace game {
void StandingsDialog::ShowStandings() {
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { FitToScreen(); }});
  // This goes on below another dialog, because some of these dialogs cannot be left before the list has come, or the
  // wait for it has ended.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitForPlayers());
}
Routine StandingsDialog::WaitForPlayers() {
  co_await NextFrame();  // offline it closes at once, and must be open for that
  constexpr float patience = 5;
  _waiting = Sequence::Create(this).Interval(patience).Call(CloseOffline());
  AskForPlayers();
}
void StandingsDialog::Destroyed() {
  _waiting.Kill();
  DialogBase::Destroyed();
}
EventStandings& StandingsDialog::Standings() const {
  return *_standings;
}

void StandingsDialog::Receive(const EventStandings::Players& players) {
  _waiting.Kill();
  _standings->Show(players);
}
void StandingsDialog::CloseWithReason(const char* term) {
  _waiting.Kill();
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(term));
}

// The list takes the height that the other parts leave. The picture shrinks if there is little room.
void StandingsDialog::FitToScreen() {
  const auto& camera = CameraService::Instance();
  const float top = camera.GetTopPosition(true);
  _background->Object().SetLocalScale(camera.ScaleToCover(_background->Size()));
  _top->SetLocalPosition({0, top, 0});
  float y = camera.GetBottomPosition(true);
  if (_floor) _floor->SetLocalPosition({0, y, 0});
  const auto stack = [&y](SceneObject& part, float height) {
    part.SetLocalPosition({0, y + height / 2, 0});
    y += height;
  };
  if (_bottom->IsActive()) stack(*_bottom, _bottomHeight);
  const float others = _headerHeight + (_road->IsActive() ? _roadHeight : 0);
  const float listHeight = std::max(top - y - others - _artworkHeight, _leastListHeight);
  _list->SetSize({camera.ScreenWidth(), listHeight});
  stack(_list->Object(), listHeight);
  if (_road->IsActive()) stack(*_road, _roadHeight);
  stack(*_header, _headerHeight);
  _artwork->SetLocalPosition({0, (y + top) / 2, 0});
  _artwork->SetLocalScale(std::min(1.f, (top - y) / _artworkHeight));
}
}  // namespace game
