#include "events/races/RaceOpponent.h"

#include <algorithm>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/texts/ForeignText.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/profile/BotProfileRandomUtil.h"
#include "social/profile/ProfileService.h"
#include "social/teams/SocialService.h"

namespace game {
// Opponents without a name, or with the player's own, get another one.
static std::string NameFor(int id, const std::string& nickname) {
  static constexpr const char* fallbacks[] = {"Amy", "Bruno", "Copper", "Wally", "Brad"};
  if (!nickname.empty() && nickname != UserService::Instance().Nickname()) return nickname;
  return fallbacks[unsigned(id) % std::size(fallbacks)];
}

// One opponent in four, the same ones on every device.
static bool HasPass(int eventId, int id) {
  TarvoXorShiftRandom random(int(unsigned(eventId) + unsigned(id)));
  random.Shift(16);  // seeds that are alike begin with numbers that are alike
  return random.Next(0, 12) < 3;
}

RaceOpponent::RaceOpponent(int id, const std::string& nickname, std::vector<int> intervals, const RaceTry& race)
    : Id(id),
      Nickname(ForeignText::Shown(NameFor(id, nickname), ForeignText::Name)),
      HasPremiumPass(PremiumPass::IsAnyPassRunning() && HasPass(race.EventId, id)),
      Profile(BotProfileRandomUtil::GetRandomProfile(BotProfileRandomUtil::CreateSeed(id, race.EventId, race.TryCount),
                                                     race.Level)),
      Intervals(std::move(intervals)) {}

size_t RaceOpponent::StepsAfter(int64_t seconds) const {
  size_t steps = 0;
  for (int64_t due = 0; steps < Intervals.size() && (due += Intervals[steps]) <= seconds;) ++steps;
  return steps;
}
RaceMember RaceOpponent::AsMember(int score, const std::string& teamName) const {
  return {.Id = Id,
          .Score = score,
          .Nickname = Nickname,
          .TeamName = ForeignText::Shown(teamName, ForeignText::Name),
          .HasPremiumPass = HasPremiumPass,
          .Profile = Profile};
}

RaceMember RaceMember::Player(int score) {
  auto& user = UserService::Instance();
  return {.Id = int(user.UserId()),
          .Score = score,
          .Nickname = user.GetNicknameWithPlaceholder(),
          .TeamName = SocialService::Instance().TeamName(),
          .HasPremiumPass = PremiumPass::IsActive(),
          .IsPlayer = true,
          .Profile = ProfileService::Instance().PlayerProfileViewModel()};
}
std::vector<RaceMember> RaceMember::Standings(std::vector<RaceMember> members, int playerScore) {
  members.insert(members.begin(), Player(playerScore));
  const auto count = [&] {
    for (size_t i = 0; i < members.size(); ++i) members[i].Rank = int(i) + 1;
  };
  count();
  std::ranges::sort(members, {},
                    [](const RaceMember& member) { return std::pair(-int64_t(member.Score), member.Rank); });
  count();
  return members;
}
}  // namespace game
