#pragma once
#include <memory>

#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "foundation/helpers/Direction.h"
#include "foundation/pools/PoolableObject.h"

namespace game {
// The data that a row of a pooled list shows. Code that changes it raises OnDataUpdate.
class PoolableScrollEntryData {
 public:
  virtual ~PoolableScrollEntryData() = default;
  Event<> OnDataUpdate, OnDataDestroy;
  // Takes the row out of its list. A class that overrides it calls the base version last.
  virtual void DestroyData() { OnDataDestroy(); }
};

// Base of the views of all rows, whatever they show.
class PoolableScrollEntryViewBase : public PoolableObject {
 public:
  RectFrame& Frame() const { return *_rectFrame; }
  // For rows that come or go before the player's eyes. The direction is the side from or to which they move.
  virtual void PlayAppearAnimation(Direction) {}
  virtual void PlayDisappearAnimation(Direction, Callback<> onComplete) { onComplete(); }

 protected:
  Vec2 FrameSize() const { return _rectFrame->Size() * Vec2(Object().LocalScale()); }

 private:
  friend class PoolableScrollEntry;
  virtual Vec2 SizeFor(const PoolableScrollEntryData& data) const = 0;
  virtual void Show(const std::shared_ptr<PoolableScrollEntryData>& data) = 0;

  Ref<RectFrame> _rectFrame;
  FIELDS(PoolableObject, _rectFrame)
};

// Draws a row while it is in sight. Then the view goes back to the pool, and later draws another row: OnRecycle must
// end its subscriptions and remove the objects that were added to it.
//   class MemberRow final : public PoolableScrollEntryView<MemberData> {
//    public:
//     void Initialize(const std::shared_ptr<MemberData>& data) override { _name->SetText(data->Name); }
template <class Data>
class PoolableScrollEntryView : public PoolableScrollEntryViewBase {
 public:
  // May call DestroyData() when there is nothing to show after all. Buttons that are added to the row later can be
  // touched outside the window, unless they take the area as their target mask themselves.
  virtual void Initialize(const std::shared_ptr<Data>& data) = 0;
  // The room that the row takes in its list. Asked of the template, before there is a view.
  virtual Vec2 GetSize(const Data&) const { return FrameSize(); }

 private:
  Vec2 SizeFor(const PoolableScrollEntryData& data) const final { return GetSize(static_cast<const Data&>(data)); }
  void Show(const std::shared_ptr<PoolableScrollEntryData>& data) final {
    Initialize(std::static_pointer_cast<Data>(data));
  }
};

// A row of a pooled list, which knows its data, size and position also while it has no view.
class PoolableScrollEntry final : public Life {
 public:
  PoolableScrollEntry(PoolableScrollEntryViewBase& protoform, std::shared_ptr<PoolableScrollEntryData> data);

  // Null while the row is out of sight.
  PoolableScrollEntryViewBase* View() const { return _view.Get(); }
  const std::shared_ptr<PoolableScrollEntryData>& Data() const { return _data; }
  Vec2 Size() const { return _size; }
  // The y of the row's middle, relative to the content.
  float Position() const { return _position; }

 private:
  friend class PoolableScrollContent;
  void Spawn(SceneObject& parent);
  void Recycle();
  void UpdatePosition(float position);

  const Ref<PoolableScrollEntryViewBase> _protoform;
  const std::shared_ptr<PoolableScrollEntryData> _data;
  const Vec2 _size;
  float _position = 0;
  float _from = 0, _to = 0;  // while the rows of the list close up
  Ref<PoolableScrollEntryViewBase> _view;
  Subscription _destroyed;
};
}  // namespace game
