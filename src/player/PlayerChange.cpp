#include "player/PlayerChange.h"

#include "database/DatabaseHelperService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"

namespace game {
namespace {
constexpr auto DueKey = "player_change", GuestKey = "guest_user";
constexpr auto ProviderKey = "last_sign_in";  // the provider of the last sign-in

int64_t Guest() {
  return GeneralDao::Instance().GetValue<int64_t>(GuestKey);
}
bool IsElsewhere(int64_t userId, int64_t current) {
  return userId != 0 && userId != current && DatabaseHelperService::Instance().IsUserDatabaseExist(userId);
}
// Who plays when the present player goes: the one before him, or the guest.
int64_t Next() {
  auto& general = GeneralDao::Instance();
  const int64_t current = general.CurrentUserId();
  for (const int64_t userId : {general.OldUserId(), Guest()})
    if (IsElsewhere(userId, current)) return userId;
  return 0;
}

SocialAccountType LastSignIn() {
  using enum SocialAccountType;
  const auto noted = SocialAccountType(GeneralDao::Instance().GetValue<int>(ProviderKey));
  if (noted != None) return noted;
  // Earlier versions have noted nothing.
  return UserService::IsLoggedInTo(Google) ? Google : UserService::IsLoggedInTo(Apple) ? Apple : Facebook;
}

void Store(const PlayerChange& change) {
  // The answer to the question about videos (VPPA) is stored on the device, but each player answers for himself.
  KeyPrefsUtils::DidAcceptVppa.Delete();
  KeyPrefsUtils::DidSyncAcceptVppa.Delete();
  GeneralDao::Instance().SetValue(
      DueKey, JsonUtils::ConvertToJson(std::vector<int64_t>{change.To, change.Old, change.Guest, change.Left,
                                                            int64_t(change.Account), int64_t(change.Why)}));
}
std::optional<PlayerChange> Due() {
  const auto stored = JsonUtils::ParseJsonNumbers(GeneralDao::Instance().GetValue<std::string>(DueKey));
  if (!stored || stored->size() != 6) return {};
  const auto& due = *stored;
  return PlayerChange{due[0], due[1], due[2], due[3], SocialAccountType(due[4]), PlayerChange::Reason(due[5])};
}
}  // namespace

bool PlayerChange::HasAccount() {
  using enum SocialAccountType;
  return std::ranges::any_of(std::array{Facebook, Apple, Google}, UserService::IsLoggedInTo);
}
bool PlayerChange::IsFormerGuest(int64_t userId) {
  return userId == game::Guest() && userId != GeneralDao::Instance().CurrentUserId();
}

void PlayerChange::SignIn(int64_t userId, SocialAccountType account) {
  const int64_t current = GeneralDao::Instance().CurrentUserId();
  int64_t guest = HasAccount() ? game::Guest() : current;
  if (guest == userId) guest = 0;  // a player with an account is no guest any more
  Store({userId, current, guest, current, account, Reason::SignIn});
}
void PlayerChange::SignOut() {
  Store({Next(), 0, game::Guest(), GeneralDao::Instance().CurrentUserId(), SocialAccountType::None, Reason::SignOut});
}
bool PlayerChange::GoBack() {
  const int64_t before = Next();
  if (before == 0) return false;
  Store({before, 0, game::Guest(), GeneralDao::Instance().CurrentUserId(), LastSignIn(), Reason::NoProgress});
  return IsStored();
}
bool PlayerChange::LeaveDeleted() {
  const int64_t current = GeneralDao::Instance().CurrentUserId();
  if (!DatabaseHelperService::Instance().HasOtherUserDatabases(current)) return false;
  Store({Next(), 0, game::Guest(), current, SocialAccountType::None, Reason::Deleted});
  return true;
}

bool PlayerChange::IsStored() {
  auto& general = GeneralDao::Instance();
  // An empty write succeeds only if everything before it lies on the disk.
  if (Due() && general.Write([] {})) return true;
  general.SetValue(DueKey, std::string());
  return false;
}

// Each step may run a second time, after a kill.
std::optional<PlayerChange> PlayerChange::CarryOut() {
  const auto due = Due();
  if (!due) return {};
  auto& files = DatabaseHelperService::Instance();
  // A newcomer must not go on with the file that another newcomer has left behind.
  if (due->To == 0) files.SetUserDatabaseAside(0);
  if (due->Why == Reason::Deleted) files.DeleteUserDatabase(due->Left);
  if (due->Why == Reason::SignOut && files.IsUserDatabaseExist(due->Left))
    files.ChangeProperties(due->Left, [](UserPropertiesDao& player) {
      player.SetToken("");
      player.SetFacebookToken("");
    });
  auto& general = GeneralDao::Instance();
  general.Write([&] {
    general.CurrentUserId.Set(due->To);
    general.OldUserId.Set(due->Old);
    general.IsFullBanned.Set(false);  // the server says it of each player anew
    general.SetValue(GuestKey, due->Guest);
    if (due->Why == Reason::SignIn) general.SetValue(ProviderKey, int(due->Account));
    general.SetValue(DueKey, std::string());
  });
  LogManager::LogInfo(LogTag::User, "Player {} goes, and {} plays from now on.", due->Left, due->To);
  return due;
}
}  // namespace game
