#pragma once
#include <createTeamMessage.pb.h>
#include <createTeamResponseMessage.pb.h>
#include <getSocialInfoResponseMessage.pb.h>
#include <getTeamInfoMessage.pb.h>
#include <getTeamInfoResponseMessage.pb.h>
#include <getTeamSuggestionResponseMessage.pb.h>
#include <joinTeamMessage.pb.h>
#include <joinTeamResponseMessage.pb.h>
#include <kickFromTeamMessage.pb.h>
#include <kickFromTeamResponseMessage.pb.h>
#include <leaveTeamResponseMessage.pb.h>
#include <searchTeamMessage.pb.h>
#include <searchTeamResponseMessage.pb.h>
#include <updateTeamMessage.pb.h>
#include <updateTeamResponseMessage.pb.h>

#include "backend/QuestionCommand.h"

// What players do with teams. SocialService sends all of them, and acts on the answers.
namespace game {
using GetSocialInfoCommand = QuestionCommand<pb::GET_SOCIAL_INFO_MSG, NoBody, pb::GetSocialInfoResponseMessage>;
using CreateTeamCommand = QuestionCommand<pb::CREATE_TEAM_MSG, pb::CreateTeamMessage, pb::CreateTeamResponseMessage>;
using GetTeamSuggestionCommand =
    QuestionCommand<pb::GET_TEAM_SUGGESTION_MSG, NoBody, pb::GetTeamSuggestionResponseMessage>;
using SearchTeamCommand = QuestionCommand<pb::SEARCH_TEAM_MSG, pb::SearchTeamMessage, pb::SearchTeamResponseMessage>;
using GetTeamInfoCommand =
    QuestionCommand<pb::GET_TEAM_INFO_MSG, pb::GetTeamInfoMessage, pb::GetTeamInfoResponseMessage>;
using JoinTeamCommand = QuestionCommand<pb::JOIN_TEAM_INFO_MSG, pb::JoinTeamMessage, pb::JoinTeamResponseMessage>;
using LeaveTeamCommand = QuestionCommand<pb::LEAVE_TEAM_INFO_MSG, NoBody, pb::LeaveTeamResponseMessage>;
using UpdateTeamCommand =
    QuestionCommand<pb::UPDATE_TEAM_INFO_MSG, pb::UpdateTeamMessage, pb::UpdateTeamResponseMessage>;
using KickFromTeamCommand =
    QuestionCommand<pb::KICK_FROM_TEAM_MSG, pb::KickFromTeamMessage, pb::KickFromTeamResponseMessage>;
}  // namespace game
