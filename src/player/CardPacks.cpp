#include "player/CardPacks.h"

#include <algorithm>

#include "database/UserProperty.h"
#include "database/dao/InventoryDao.h"
#include "foundation/data/ServerJson.h"
#include "player/InventoryTypeUtil.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
constexpr UserProperty<std::string> Owed{"owed_card_packs"};  // as rewards

// Kept for each player, so that another one does not see them.
struct OpenedPacks final : Service<OpenedPacks, ServiceScopeType::UserDataScope> {
  std::map<std::string, CardPacks::Results> ByClaim;
};

std::vector<RewardData> OwedRewards() {
  return RewardUtils::DeserializeRewardsData(ServerJson::Parse(Owed()));
}
}  // namespace

int CardPacks::CardsIn(InventoryType pack) const {
  const auto found = _season.CardsIn.find(pack);
  return found == _season.CardsIn.end() ? 0 : found->second;
}
void CardPacks::SetSeason(Season season) {
  if (season == _season) return;
  _season = std::move(season);
  Changed();
}

void CardPacks::Open(std::span<const RewardData> rewards, const std::optional<ClaimReason>& reason) {
  constexpr int most = 100;  // of one kind: a wrong number from the server shall not keep the game busy for hours
  std::vector<InventoryType> packs;
  for (const auto& [type, amount] : rewards)
    if (InventoryTypeUtil::IsPackOrWildcard(type)) packs.insert(packs.end(), size_t(std::clamp(amount, 0, most)), type);
  if (packs.empty()) return;
  // A wild card brings the best card that is missing, so it must be opened before a pack can bring that card.
  std::ranges::sort(packs, {}, [](InventoryType type) { return std::pair(type != InventoryType::WildCard, type); });
  Results opened;
  _opener(packs, reason, opened);
  if (opened.size() < packs.size()) {
    std::vector<RewardData> owed = OwedRewards();
    for (size_t i = opened.size(); i < packs.size(); ++i) owed.push_back({packs[i], 1});
    Owed.Set(RewardUtils::ToJsonArray(RewardUtils::AggregateRewardDataList(owed)));
  }
  Results& waiting = OpenedPacks::Instance().ByClaim[reason ? reason->ClaimReasonType : ""];
  for (auto& result : opened) {
    const auto place = std::ranges::upper_bound(waiting, result.Pack, {}, &CollectionPackOpeningResult::Pack);
    waiting.insert(place, std::move(result));
  }
}
const CardPacks::Results& CardPacks::Opened(const std::string& claim) const {
  return OpenedPacks::Instance().ByClaim[claim];
}
CardPacks::Results CardPacks::TakeOpened(const std::string& claim) {
  return std::exchange(OpenedPacks::Instance().ByClaim[claim], {});
}
bool CardPacks::LeaveOpened(const std::string& claim) {
  Results left = TakeOpened(claim);
  Results& waiting = OpenedPacks::Instance().ByClaim[OwedPacks];
  std::ranges::move(left, std::back_inserter(waiting));
  return !left.empty();
}
void CardPacks::LeaveAllOpened() {
  for (const auto& waiting : OpenedPacks::Instance().ByClaim) LeaveOpened(waiting.first);
}

void CardPacks::OpenOwed() {
  const std::vector<RewardData> owed = OwedRewards();
  if (owed.empty() || !_opener) return;
  InventoryDao::Instance().Write([&] {
    Owed.Set("");
    Open(owed, ClaimReason{OwedPacks});
  });
}
}  // namespace game
