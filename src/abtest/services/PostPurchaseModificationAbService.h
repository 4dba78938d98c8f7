#pragma once
#include <string>

#include "abtest/services/LevelEase.h"
#include "foundation/scopes/Service.h"

namespace game {
// Makes the next levels easier for a player who has just paid, by how much he has paid. Without a test it does nothing.
class PostPurchaseModificationAbService final
    : public Service<PostPurchaseModificationAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _data.clear(); }
  // `price` is what the package costs by default, whatever the store has asked for.
  void OnSuccessFullPurchase(float price) const;

 private:
  struct PostPurchaseDatum {
    float MinimumPurchaseAmount, MaximumPurchaseAmount;
    LevelEase Ease;
  };
  const PostPurchaseDatum* FindDatum(float price) const;
  std::vector<PostPurchaseDatum> _data;  // from the lowest prices to the highest
};
}  // namespace game
