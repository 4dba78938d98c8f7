#include "mainscene/leaderboard/LeaderboardService.h"

#include <seasonalLeaderboardData.pb.h>

#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "engine/core/Random.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/leaderboard/GetSeasonalLeaderboardCommand.h"
#include "player/TimeService.h"

namespace game {
static const Listed<HomeCommands> Leaderboard{{HomeCommands::Place::Leaderboard, [](CommandList& commands) {
  LeaderboardService::Instance().AddGetLeaderboardCommand(commands);
}}};

bool LeaderboardService::DoesLeaderboardDataAvailable() const {
  return bool(LeaderboardDataService::Instance().SeasonalLeaderboardData());
}
void LeaderboardService::TryUpdateLeaderboardWithStoredData() {
  const auto data = LeaderboardDataService::Instance().SeasonalLeaderboardData();
  if (!data) return;
  LocationId = data->locationid();
  OnLocationDataReceived(data->locationid(), data->locationnativename());
  OnUserDataReceived(data->has_user() ? &data->user() : nullptr);
  OnTeamDataReceived(data->has_team() ? &data->team() : nullptr);
  OnUsersGlobalDataReceived(data->userglobal());
  OnUsersLocalDataReceived(data->userlocal());
  OnUserMastersDataReceived(data->halloffameuserglobal());
  OnTeamsGlobalDataReceived(data->teamglobal());
  OnTeamsLocalDataReceived(data->teamlocal());
  OnTeamsMastersDataReceived(data->halloffameteamglobal());
}

void LeaderboardService::AddGetLeaderboardCommand(CommandList& commands) {
  commands.push_back(std::make_shared<GetSeasonalLeaderboardCommand>(
      Callback<>{this, [this] { TryUpdateLeaderboardWithStoredData(); }}));
}
void LeaderboardService::SendGetLeaderboardCommand() {
  CommandList commands;
  AddGetLeaderboardCommand(commands);
  GameBackendService::Instance().Send(std::move(commands));
}

// Seasons are months, and change at eight in the morning.
void LeaderboardService::SetLeaderboardResetTime() {
  using std::chrono::hours;
  constexpr hours shift(8);
  const auto season = TimeService::Instance().CurrentDateTime() - shift;
  _resetTime = TimeUtils::ToUnixTimeInSeconds(TimeUtils::GetNextMonthStartTime(season) + shift);
  _resetDuration = Random::Instance().Int(70, 90);  // so that not all players ask in the same second
}
int64_t LeaderboardService::RemainingTime() const {
  return _resetTime - TimeService::Instance().CurrentTimeInSeconds();
}
bool LeaderboardService::IsLeaderboardResetting() const {
  const int64_t remaining = RemainingTime();
  return remaining < 1 && remaining >= -_resetDuration;
}
void LeaderboardService::CheckForLeaderboardReset() {
  if (RemainingTime() > -_resetDuration) return;
  SetLeaderboardResetTime();
  OnTimerReset();
}

std::string LeaderboardService::GetSeasonDate(int seasonId) {
  static constexpr const char* months[] = {"january", "february", "march",     "april",   "may",      "june",
                                           "july",    "august",   "september", "october", "november", "december"};
  using namespace std::chrono;
  const year_month season = year(2023) / December + std::chrono::months(seasonId - 1);
  const std::string month = FastLocalize::Get(months[unsigned(season.month()) - 1]);
  const int year = int(season.year());
  const Language language = Texts::Instance().Current();
  if (language == Language::Japanese || language == Language::Korean)
    return fmt::format("{}{} {}", year, FastLocalize::Get("year"), month);
  return fmt::format("{} {}", month, year);
}
}  // namespace game
