#pragma once
#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"
#include "social/profile/ProfileViewModel.h"

namespace game {
class GridScrollContent;
class IndicatorView;
class ProfileEntry;
class TabButton;
class TypesetterTemplate;
class VerticalScrollableArea;

// A tab of ProfileDialog: avatars, frames or badges, three in a row.
class ProfileTabBase : public Component {
 public:
  void Initialize(Callback<> onClick);
  void UpdateView(bool active);

 protected:
  virtual void CreateContent() = 0;
  // Whether something here is new.
  virtual bool ShouldShowIndicator() const { return false; }
  // The id of the entry to which the tab scrolls at first: what the player wears, or what is new.
  virtual int FirstInSight() const = 0;

  // Makes an entry from its template, whose root has a RectFrame. Entries of a lower priority stand first.
  template <class Entry>
  Entry& Add(int id, int priority = 0) {
    auto& entry = Instantiate<Entry>(_entryTemplate);
    Place(entry, id, priority);
    return entry;
  }

 private:
  void ScrollTo(int id) const;
  void Place(ProfileEntry& entry, int id, int priority);
  void UpdateEntries() const;
  void UpdateIndicator() const;

  std::vector<Ref<ProfileEntry>> _entries;
  Subscription _modelChanged, _newsChanged;

  std::string _entryTemplate;
  Ref<SceneObject> _view;
  Ref<TabButton> _tabButton;
  Ref<IndicatorView> _indicatorView;
  Ref<GridScrollContent> _scrollContent;
  Ref<VerticalScrollableArea> _scrollableArea;
  FIELDS(Component, _entryTemplate, _view, _tabButton, _indicatorView, _scrollContent, _scrollableArea)
};

class ProfileTabAvatar final : public ProfileTabBase {
  void CreateContent() override;
  int FirstInSight() const override;
};

// The frames that the player has, and the next one to come.
class ProfileTabFrame final : public ProfileTabBase {
  void CreateContent() override;
  bool ShouldShowIndicator() const override;
  int FirstInSight() const override;
};

// The badges that card collections have given him.
class ProfileTabBadge final : public ProfileTabBase {
  void CreateContent() override;
  bool ShouldShowIndicator() const override;
  int FirstInSight() const override;

  Ref<SceneObject> _emptyView;
  Ref<TypesetterTemplate> _emptyText;
  FIELDS(ProfileTabBase, _emptyView, _emptyText)
};
}  // namespace game
