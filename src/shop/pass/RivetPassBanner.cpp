// The premium pass in the shop's list, and on banners in dialogs that sell something themselves.
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "gameplay/offers/EgoService.h"
#include "shop/list/ShopEntryBase.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/GoldenTextHelper.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
class RivetPassBanner : public ShopEntryBase {
 protected:
  void CreateInnerViews(const ShopPackageBase&) override {
    GoldenTextHelper::HandleShiny(*_title, true);
    _timer->Initialize([] { return RivetPassEventService::Instance().RemainingTime(); }, {});
  }

 private:
  Ref<TypesetterTemplate> _title;
  Ref<DialogTimer> _timer;
  FIELDS(ShopEntryBase, _title, _timer)
};
COMPONENT(RivetPassBanner);

// Shows the player how his name will shine.
class ShopRivetPassEntry final : public RivetPassBanner {
  void CreateInnerViews(const ShopPackageBase& package) override {
    RivetPassBanner::CreateInnerViews(package);
    PassGoldenNameUtils::HandleGoldenNameWithParticle(*_goldenName, *_glitter);
    _timeTag->SetActive(Data().Place.Trigger == ShopTrigger::TimeEGO);
    _spaceTag->SetActive(Data().Place.Trigger == ShopTrigger::SpaceEGO);
  }

  Ref<TypesetterTemplate> _goldenName;
  Ref<SceneObject> _glitter;
  Ref<SceneObject> _timeTag, _spaceTag;  // in a lost level, the player gets one of these as well
  FIELDS(RivetPassBanner, _goldenName, _glitter, _timeTag, _spaceTag)
};
COMPONENT(ShopRivetPassEntry);

// A player who buys the pass in a lost level can also go on with that level.
class RivetPassEgoBanner final : public RivetPassBanner {
  void CreateInnerViews(const ShopPackageBase& package) override {
    RivetPassBanner::CreateInnerViews(package);
    const bool isTime = Data().Place.Trigger == ShopTrigger::TimeEGO;
    const auto& offers = EgoService::Instance();
    const bool bringsTime = isTime || offers.GetSpaceOfferExtraTime() > 0;
    const int boosters = isTime ? offers.GetTimeOfferLightningBoosters() : offers.GetSpaceOfferLightningBoosters();
    _time->SetActive(bringsTime);
    _space->SetActive(!isTime);
    _lightning->SetActive(boosters > 0);
    _lightningBoosterText->SetText(std::to_string(boosters));
  }

  Ref<SceneObject> _time, _space, _lightning;
  Ref<TypesetterTemplate> _lightningBoosterText;
  FIELDS(RivetPassBanner, _time, _space, _lightning, _lightningBoosterText)
};
COMPONENT(RivetPassEgoBanner);
}  // namespace
}  // namespace game
