#include "ui/scroll/PoolableScrollEntry.h"

#include "engine/tweens/Tweens.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
PoolableScrollEntry::PoolableScrollEntry(PoolableScrollEntryViewBase& protoform,
                                         std::shared_ptr<PoolableScrollEntryData> data)
    : _protoform(&protoform), _data(std::move(data)), _size(protoform.SizeFor(*_data)) {}

void PoolableScrollEntry::Spawn(SceneObject& parent) {
  if (_view) return;
  _view = &game::Spawn(*_protoform, &parent);
  Tweens::Instance().KillAll(_view->Object());  // the pooled view may still be moving to the place of another row
  _view->Object().SetLocalScale(1);             // it would be too large if the list is growing with its dialog
  // The dialog that has shown it before has switched its buttons off when it closed.
  for (auto* touched : _view->Object().GetAllInTree<InteractableObject>()) touched->SetBusy(false);
  UpdatePosition(_position);
  // A view may take its row out of the list, and this entry with it.
  const auto data = _data;
  const auto view = _view;
  view->Show(data);
}
void PoolableScrollEntry::Recycle() {
  if (const auto view = std::exchange(_view, nullptr)) view->Recycle();
}

void PoolableScrollEntry::UpdatePosition(float position) {
  _position = position;
  if (_view) _view->Object().SetLocalPosition({0, position, 0});
}
}  // namespace game
