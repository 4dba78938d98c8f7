#include "social/chat/ChatSender.h"

#include <teamMemberData.pb.h>

#include "engine/scene/ComponentClass.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "social/chat/blocking/BlockableText.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileRandomUtil.h"
#include "social/profile/ProfileService.h"
#include "social/profile/ProfileView.h"
#include "social/teams/SocialService.h"
#include "ui/GoldenTextHelper.h"

namespace game {
COMPONENT(ChatSenderView);

ChatSender ChatSender::Player() {
  return {.UserId = UserService::Instance().UserId(),
          .Nickname = FastLocalize::Get("you"),
          .Look = ProfileService::Instance().PlayerProfileViewModel(),
          .IsPlayer = true,
          .IsMember = true};
}
ChatSender ChatSender::OfMember(const pb::TeamMemberData& member) {
  const int64_t id = member.userid();
  if (id == UserService::Instance().UserId()) return Player();
  return {.UserId = id,
          .Nickname = member.nickname(),
          .Look = ProfileRandomUtil::LookOf(id, member.avatarid(), member.frameid(), member.badgeid()),
          .IsMember = true,
          .ActivePassId = member.activepassid()};
}
ChatSender ChatSender::Of(const ServerJson& action) {
  const int64_t id = action["uid"].Long();
  if (id == UserService::Instance().UserId()) return Player();
  if (const pb::TeamMemberData* member = SocialService::Instance().FindMember(id)) return OfMember(*member);
  return {.UserId = id,
          .Nickname = ForeignText::Shown(action["name"].Text(), ForeignText::Name),
          .Look = ProfileRandomUtil::LookOf(id, action["avatarId"].Integer(), action["frameId"].Integer(),
                                            action["badgeId"].Integer())};
}

bool ChatSender::HasGoldenName() const {
  return PremiumPass::HasGoldenName(UserId, ActivePassId);
}

void ChatSenders::Add(const std::shared_ptr<ChatSenderData>& row) {
  _rows[row->Sender.UserId].push_back(row);
}
void ChatSenders::ApplyLatest() {
  for (const auto& [id, rows] : _rows) {
    const auto latest = rows.back().lock();
    if (!latest) continue;
    for (const auto& known : rows)
      if (const auto row = known.lock();
          row && (row->Sender.Nickname != latest->Sender.Nickname || row->Sender.Look != latest->Sender.Look)) {
        row->Sender = latest->Sender;
        row->OnDataUpdate();
      }
  }
}
void ChatSenders::SetLook(int64_t userId, const ProfileViewModel& look) {
  const auto rows = _rows.find(userId);
  if (rows == _rows.end()) return;
  for (const auto& known : rows->second)
    if (const auto row = known.lock()) {
      row->Sender.Look = look;
      row->OnDataUpdate();
    }
}

void ChatSenderView::Show(const std::shared_ptr<ChatSenderData>& row) {
  const ChatSender& sender = row->Sender;
  const auto show = [this, data = row.get()] {
    GlyphTextUtils::FitTextToWidth(*_nickname, data->Sender.Nickname);
    if (_picture) ShowPicture(data->Sender.Look);
  };
  show();
  _changed = row->OnDataUpdate.Subscribe({this, show});
  GoldenTextHelper::HandleShiny(*_nickname, sender.HasGoldenName());
  if (sender.IsPlayer) return;
  BlockableText::Make(*_nickname, sender.UserId, sender.Nickname,
                      {.ReportType = UserGeneratedContentReportType::Nick,
                       .GetIdentifier = [id = sender.UserId] { return ReportableContentIdentifier::OfUser(id); }});
}
void ChatSenderView::ShowPicture(const ProfileViewModel& look) {
  if (_profileView)
    _profileView->Show(look);
  else
    _profileView = &ProfileAssetProvider::Instance().GetProfileViewWithBadge(look, _picture->Object());
  _profileView->SetSortingData({_picture->Layer(), _picture->Order()});
  _profileView->SetMaskInteraction(_picture->MaskInteraction());
  constexpr int lastFigure = 12;  // the others look the same from both sides
  _profileView->FlipAvatar(_looksLeft && look.AvatarId >= 1 && look.AvatarId <= lastFigure);
}
void ChatSenderView::Clear() {
  _changed.End();
  ReportableText::Remove(*_nickname);
}
}  // namespace game
