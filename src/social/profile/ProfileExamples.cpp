// Fills the page that shows all pictures of players, as ./play --headless --show Profile/Sheet draws it.
#include "engine/scene/ComponentClass.h"
#include "social/profile/BotProfileRandomUtil.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileView.h"

namespace game {
namespace {
class ProfileSheet final : public Component {
 public:
  void Started() override {
    constexpr int columns = 5;
    for (int i = 0; i < int(std::size(MilestoneFrames)); ++i)
      Place({i + 1, MilestoneFrames[i].Id}, {i % columns * 2 - 4, 5.5f - float(i / columns) * 2}, 1);
    // Ten opponents who stand side by side, and again in the size of a list.
    std::vector<int> avatars;
    for (int i = 0; i < 10; ++i) {
      const int seed = BotProfileRandomUtil::CreateSeed("race", i);
      const ProfileViewModel bot = BotProfileRandomUtil::TryGetRandomProfileExcludingAvatars(seed, 60000, avatars);
      avatars.push_back(bot.AvatarId);
      Place(bot, {i % columns * 2 - 4, -1.5f - float(i / columns) * 2}, 1);
      Place(bot, {float(i) - 4.5f, -5.5f}, 0.55f);
    }
  }

 private:
  void Place(const ProfileViewModel& look, Vec2 at, float scale) {
    auto& view = ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, Object());
    view.Object().SetLocalPosition({at, 0});
    view.Object().SetLocalScale(scale);
  }
};
COMPONENT(ProfileSheet);
}  // namespace
}  // namespace game
