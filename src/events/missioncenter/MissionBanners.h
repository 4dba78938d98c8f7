#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "events/missioncenter/MissionCenterStages.h"
#include "foundation/scopes/Service.h"

namespace game {
class MissionBannerView;

// A mission has reached its goal for one stage.
struct MissionBanner {
  MissionType Type{};
  int Stage = 0;
  int From = 0, To = 0;  // how far the bar runs
};

// Shows a banner when the player has reached a goal of a mission. It comes at a moment that suits the mission: when its
// turn comes on the home screen, or in the dialog of the event that the mission is about.
class MissionBanners final : public Service<MissionBanners, ServiceScopeType::ApplicationScope> {
 public:
  MissionBanners();
  void Destroy() override;

  // Called when the home screen closes: what belongs to it is old news by the next time.
  void ClearStale();

 private:
  void OnProgress(const MissionEntry& mission, int index, int progress);
  enum class Moment { Anytime, AtHome, InDuckRace, AtSpaceTripStage };
  struct Waiting {
    MissionBanner Banner;
    Moment When;
    int Priority;  // the lowest one comes first
    bool CanBeOverDialog = false;
    bool IsDue = true;  // false until its event has come as far as the mission
  };
  void Add(const MissionBanner& banner, int index);
  // Shows the next banner of that moment, if there is one that can be shown now.
  void TryShow(Moment when);
  void Clear(Moment when);
  void OnDialogShown();
  MissionBannerView& View();

  std::vector<Waiting> _waiting;
  Ref<MissionBannerView> _view;
  bool _isOverDialog = false;  // the banner that is shown may be
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
