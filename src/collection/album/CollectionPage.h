#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "mainscene/pages/MenuPage.h"
#include "system/FocusService.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class CollectionPageMiddlePanel;
class CollectionSetGridPanel;
class IndicatorView;

// Why the album can be seen, or cannot.
enum class CollectionPageState { ComingSoon, Locked, Downloading, Available, Offline };

// The album of the running season: its town, what waits at the end, and its fifteen sets. Between two seasons, and
// until its pictures are there, the page says so.
class CollectionPage final : public MenuPage {
 public:
  void Initialize() override;
  void Resize() override;

  // For CollectionTutorial. They are filled only while the album can be seen.
  CollectionPageMiddlePanel& MiddlePanel() const;
  CollectionSetGridPanel& SetGridPanel() const;

 private:
  static CollectionPageState StateOfSeason();
  bool IsAvailable() const { return _state == CollectionPageState::Available; }
  void ShowState();
  void UpdateState();
  void ShowAlbum();
  void ShowWhyNot();
  void ShowDucks();
  void OnNewCards(const std::vector<int>& cards);
  void OnPageChange(int page);

  Ref<SceneObject> _album, _topContainer, _artworkContainer, _infoButton, _notAvailablePanel;
  Ref<RectFrame> _artworkWindow;  // the town is wider than most screens
  Ref<ActionButton> _duckButton;
  Ref<IndicatorView> _duckIndicator;
  Ref<SpriteRenderer> _background;
  Ref<engine::TextRenderer> _notAvailableInfoText;
  Ref<CollectionPageMiddlePanel> _middlePanel;
  Ref<CollectionSetGridPanel> _setGridPanel;

  CollectionPageState _state{};
  bool _isPageSelected = false;
  std::vector<Subscription> _subscriptions;
  FocusService::FocusSubscription _focusChanged;
  FIELDS(MenuPage, _album, _topContainer, _artworkContainer, _infoButton, _notAvailablePanel, _artworkWindow,
         _duckButton, _duckIndicator, _background, _notAvailableInfoText, _middlePanel, _setGridPanel)
};
}  // namespace game
