#include "social/teams/SocialPage.h"

namespace game {
void SocialPage::Created() {}
void SocialPage::SetPageView(SocialPageViewType) {}
void SocialPage::ShowTeam(int64_t, bool) {}
void SocialPage::ShowCoinPanel(Vec3, int) {}
}  // namespace game
