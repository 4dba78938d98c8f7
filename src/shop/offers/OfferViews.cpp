#include "shop/offers/OfferViews.h"

#include "assets/content/AssetBundleMapperService.h"
#include "engine/scene/Template.h"

namespace game {
void OfferViews::Load(const std::string& group, std::vector<std::string> keys, Callback<> onReady) {
  _keys = std::move(keys);
  AssetBundleHelper& assets = AssetBundleMapperService::Instance().GetAssetBundleHelper(group, DLCCatalogType::Feature);
  const auto load = [this, assets = Ref<AssetBundleHelper>(&assets), onReady] {
    for (const std::string& key : _keys) {
      const std::shared_ptr loading = assets->GetLoadAssetTaskManager<Template>(key);
      const auto keep = [this, key, onReady, loading](const std::shared_ptr<Template>& view) {
        if (view) _views[key] = view;
        if (AreReady()) onReady();
      };
      loading->Run(ServiceScopeType::ApplicationScope, {this, keep});
    }
  };
  if (assets.AreAssetsReady()) return load();
  assets.DownloadAssetBundle({this, [load](bool isThere) {
    if (isThere) load();
  }});
}
}  // namespace game
