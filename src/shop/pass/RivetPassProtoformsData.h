#pragma once
#include <memory>
#include <string>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// The look of a season pass: the templates of its dialogs, its row in the shop and its banners, by their paths. Another
// variant is another file in content/RivetPassData/.
struct RivetPassProtoformsData : Record {
  std::string MainDialog, ThreeStepTutorial, PurchaseDialog, PurchaseSuccessDialog, CongratulationsDialog, JoinPopUp,
      FinishedDialog;
  std::string ShopPassEntry, EgoBanner, OutOfLivesBanner;
  static std::shared_ptr<RivetPassProtoformsData> Read(const std::string& variant);
  FIELDS(Record, MainDialog, ThreeStepTutorial, PurchaseDialog, PurchaseSuccessDialog, CongratulationsDialog, JoinPopUp,
         FinishedDialog, ShopPassEntry, EgoBanner, OutOfLivesBanner)
};
}  // namespace game
