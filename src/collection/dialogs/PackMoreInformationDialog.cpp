/*
 * Explains card packs in two steps: CreateTooltip makes a short balloon whose button calls Open,
 * and the dialog's own button leads on to a web page. The page's address is put together from the
 * season's data, the stage and the language.
 */
#include "collection/dialogs/PackMoreInformationDialog.h"

#include "collection/season/CollectionService.h"
#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "engine/texts/Texts.h"
#include "foundation/app/Settings.h"
#include "foundation/texts/FastLocalize.h"
#include "player/CardPacks.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PackMoreInformationDialog);

namespace {
struct CollectionSettings : Record {
  std::string InformationUrl;  // with a slash at its end
  FIELDS(Record, InformationUrl)
};

// There is a page for each variant and stage, whose name cannot be guessed.
std::string PageAddress() {
  const auto& season = CollectionService::Instance();
  const auto* data = season.CurrentCollectionData();
  // Variant 3 at prestige 1 hashes "variant3stage2", because stages count from 1 in the name;
  // without season data the variant is -1. The pages are stored under these hashes, so any change
  // to the format string leads to other addresses.
  const std::string name = MD5Utils::Md5Sum(
      fmt::format("variant{}stage{}", data ? data->Variant().AbVariantId : -1, season.CurrentPrestige() + 1));
  return fmt::format("{}collections/{}/{}/index.html",
                     Settings::Section<CollectionSettings>("Collection").InformationUrl, name,
                     NamesOf(Texts::Instance().Current()).Code);
}
}  // namespace

void PackMoreInformationDialog::Open() {
  DialogService::Instance().OpenDialogAbove<PackMoreInformationDialog>("Dialogs/Collection/PackMoreInformationDialog");
}
void PackMoreInformationDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Close(); }});
  // The address is built at the tap, not when the dialog opens, so it fits the stage and language
  // of that moment.
  _learnMoreButton->AssignAction({this, [this] {
    Device::Instance().OpenLink(PageAddress());
    Close();
  }});
}

GenericTooltipDisplay& PackMoreInformationDialog::CreateTooltip(const TooltipRules& rules, InventoryType pack) {
  const bool isWildCard = pack == InventoryType::WildCard;
  const std::string text = isWildCard ? FastLocalize::Get("wildcard_tooltip")
                                      : FastLocalize::Get("pack-tooltip", CardPacks::Instance().CardsIn(pack));
  // The action is bound to DialogService because no dialog exists yet when the balloon is made.
  return TooltipUtils::InitializeTextTooltipWithButton(rules, text, {.Size = {isWildCard ? 7.2f : 7.6f, 1.6f}},
                                                       {&DialogService::Instance(), [] { Open(); }}, {0.2f, 0.25f});
}
}  // namespace game
