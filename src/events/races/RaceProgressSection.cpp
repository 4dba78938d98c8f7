#include "events/races/RaceProgressSection.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileView.h"
#include "social/reports/ReportableText.h"
#include "system/CameraService.h"
#include "ui/GoldenTextHelper.h"

namespace game {
COMPONENT(RaceProgressCard);

void RaceProgressCard::SetWidth(float width) {
  constexpr float border = 0.2f;
  _face->SetSize({width, _face->Size().y});
  auto& name = _nicknameText->Object().GetOrAdd<RectFrame>();
  name.SetSize({width - border, name.Size().y});
}
void RaceProgressCard::Initialize(const RaceMember& member, const std::string& score, BotIdentifier identifier) {
  constexpr int pictureOrder = 4;
  ProfileAssetProvider::Instance()
      .GetProfileViewWithBadge(member.Profile, *_profileViewContainer)
      .SetSortingData({SortingLayer::Dialog, pictureOrder});
  _scoreText->SetText(score);
  GlyphTextUtils::FitTextToWidth(*_nicknameText, member.Nickname);
  GoldenTextHelper::HandleShiny(*_nicknameText, member.HasPremiumPass);
  _badge->SetActive(member.Rank == 1);
  if (!member.IsPlayer)
    ReportableText::Make(*_nicknameText, {.GetIdentifier = [identifier, id = member.Id] { return identifier(id); }});
}

void RaceProgressSection::ShowCards(const std::vector<RaceMember>& standings,
                                    const std::function<std::string(int)>& scoreText, BotIdentifier identifier) {
  constexpr float maxWidth = 9, maxCardWidth = 2.3f, gap = 0.1f;
  const int count = int(standings.size());
  const float width = std::min(maxWidth, CameraService::Instance().ScreenWidth()) / Object().LocalScale().x;
  const float edge = _edges[size_t(std::clamp(count - 3, 0, int(_edges.size()) - 1))];
  const float step = (width - 2 * edge) / float(count);
  for (int i = 0; i < count; ++i) {
    const RaceMember& member = standings[size_t(i)];
    auto& card = Instantiate<RaceProgressCard>(member.IsPlayer ? _playerCard : _card, _cardsContainer.Get());
    card.SetWidth(std::min(maxCardWidth, step - gap));
    card.Initialize(member, scoreText(member.Score), identifier);
    card.Object().SetLocalPosition({step * (float(count - 1) / 2 - float(i)), 0, 0});
  }
}
}  // namespace game
