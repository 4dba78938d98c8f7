#include "mainscene/pages/Pages.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/scene/ComponentClass.h"
#include "mainscene/MenuInputService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/pages/HomePageEntry.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "ui/NetworkSearch.h"

namespace game {
COMPONENT(Pages);

namespace {
constexpr float PageSeparatorWidth = 0.35f, ChangePageDuration = 0.8f;
}

void Pages::Created() {
  for (const HomePageEntry& entry : Listed<HomePageEntry>::All())
    _pages[entry.At] = &Instantiate<MenuPage>(entry.Template, &Object());
}
void Pages::Initialize() {
  _separators = {_separator};
  while (_separators.size() + 1 < _pages.size()) _separators.push_back(&Instantiate(*_separator, &Object()));
  Resize();
  for (const auto& [index, page] : _pages) page->Initialize();
}
void Pages::Destroyed() {
  _snap.Kill();
}

void Pages::Resize() {
  auto& camera = CameraService::Instance();
  const float distance = camera.ScreenWidth() + PageSeparatorWidth;
  float x = -distance * float(std::distance(_pages.begin(), _pages.find(HomePageIndex)));
  size_t separator = 0;
  for (const auto& [index, page] : _pages) {
    page->Object().SetPosition({x, 0, 0});
    page->Resize();
    if (separator < _separators.size()) {
      SpriteRenderer& post = *_separators[separator++];
      post.Object().SetPosition({x + distance / 2, 0, 0});
      post.SetSize({PageSeparatorWidth, camera.ScreenHeight()});
    }
    x += distance;
  }
  _snap.Complete();
  camera.SetCameraX(At(_current).Position());
}

HomePage& Pages::HomePage() const {
  return static_cast<game::HomePage&>(At(HomePageIndex));
}
MenuPage& Pages::At(int pageIndex) const {
  return *_pages.at(pageIndex);
}
Vec3 Pages::GetCurrentPagePosition() const {
  return At(_current).Object().Position();
}
int Pages::ClosestTo(int pageIndex) const {
  if (pageIndex > _current) {
    const auto found = _pages.lower_bound(pageIndex);
    return found == _pages.end() ? _pages.rbegin()->first : found->first;
  }
  const auto behind = _pages.upper_bound(pageIndex);
  return behind == _pages.begin() ? behind->first : std::prev(behind)->first;
}

bool Pages::IsInTransition() const {
  return _snap.IsActive() || MenuInputService::Instance().HasPageSwipeStarted();
}
Routine Pages::WaitUntilPageIsSet(int pageIndex) {
  const Ref<Pages> pages = this;
  while (pages && pages->_current != pageIndex) co_await NextFrame();
}

void Pages::ChangePage(int pageIndex, bool animated, int triggerReason, Callback<> onComplete) {
  _current = pageIndex;
  OnPageChangeStart(pageIndex, triggerReason);
  _snap.Kill();  // raises OnPageChangeFinish for the change that it interrupts
  _whenStill.push_back(std::move(onComplete));
  // A listener may have gone to another page already.
  if (_current != pageIndex) return Finish(pageIndex, triggerReason);
  if (auto* search = At(pageIndex).Object().GetInTree<NetworkSearch>(false)) search->SearchNow();

  const float target = At(pageIndex).Position();
  auto& camera = CameraService::Instance();
  if (!animated) {
    camera.SetCameraX(target);
    return Finish(pageIndex, triggerReason);
  }
  if (triggerReason != PageTriggerSourceType::ShopPurchase) AudioService::Instance().Play(AudioTag::UI_Click_Sweep);
  _snap =
      Sequence::Create(this)
          .Append(Tween::MoveTo(camera.Camera().Object(), Axis::X, target, ChangePageDuration).SetEase(Ease::OutExpo))
          .OnKill({this, [this, pageIndex, triggerReason] { Finish(pageIndex, triggerReason); }});
}
// Code that waits for the change goes on, also if the change was interrupted.
void Pages::Finish(int pageIndex, int triggerReason) {
  for (const Callback<>& action : std::exchange(_whenStill, {})) action();
  OnPageChangeFinish(pageIndex, triggerReason);
}
void Pages::CallWhenStill(Callback<> action) {
  if (_snap.IsActive())
    _whenStill.push_back(std::move(action));
  else
    action();
}

void Pages::Drag(float distance) {
  auto& camera = CameraService::Instance();
  const float left = _pages.begin()->second->Position(), right = _pages.rbegin()->second->Position();
  camera.SetCameraX(std::clamp(camera.CameraX() - distance, left, right));
}
}  // namespace game
