#include "social/chat/wordfilter/BadWordFilterService.h"

#include <getForbiddenWordsResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <setDevicePerformanceMessage.pb.h>

#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
// Everyday words next to bad ones in spelling, or across the blank between two words.
TEST(BadWordFilter, KnowsInsultsFromEverydayWordsInAllLanguages) {
  const struct {
    Language Speaks;
    std::vector<const char*> Harmless, Insults;
  } table[] = {
      {Language::English,
       {"It's hit after hit, and a classic cocktail.", "The pen is mine, but who really won?", "A bit chilly in Essex.",
        "I pass the grapes, assess it and snigger.", "Vance likes litchi and shiitake.", "Nazim Gooch", "Anush Moroni",
        "Arsen"},
       {"Shit!", "sh1t", "you b1tch", "F.u.c.k", "xXfuckerXx", "phuck off", "A55hole", "idiots"}},
      {Language::Turkish,
       {"Amcam çok nazik, ama eksiktir.", "Bunu götür, sıkı tut.", "Anlamına kolay bakma.", "Kısa bir pide."},
       {"SİKTİR git", "orospu", "Piç", "aq", "amk", "şerefsizsin şerefsiz", "BITCH"}},
      {Language::German,
       {"Das mag ich zu wenig gern.", "Der Fuchs und die Fichte sind dick.", "Ehre sei dem Koch!",
        "Erschossen im Klassenspiel.", "Mongol", "Nazir"},
       {"du Arschloch", "Hurensohn", "HURENSÖHNE", "fick dich", "Scheiße", "Wixxer", "halt die Fresse"}},
      {Language::French,
       {"J'habite au dernier étage, c'est unique.", "Un litre de lait et des litchis.", "Il a bu le bitume ?",
        "Quel retard !", "Peder"},
       {"merde", "Va te faire foutre", "fils de pute", "connard", "enculé", "salope"}},
      {Language::Italian,
       {"Addio, cane mio!", "Qualcun tavolo libero?", "L'asse è pesante.", "Che figata, un negozio!"},
       {"vaffanculo", "che stronzo", "cazzo", "figlio di puttana", "testa di cazzo"}},
      {Language::Spanish,
       {"El pollo está en su punto.", "Un coche negro y un cono.", "La disputa fue corta."},
       {"hijo de puta", "mierda", "cabrón", "gilipollas", "coño", "dickhead"}},
      {Language::Portuguese,
       {"Ela gosta da roda.", "O cuidado é meu.", "Portanto, até amanhã."},
       {"filho da puta", "caralho", "vai tomar no cu", "porra"}},
      {Language::Japanese,
       {"おもしろいしね", "すまんこれ見て", "パチンコとファックスとラビッチ", "プレイプラン", "行きちがい", "クズ餅"},
       {"死ね", "クソ野郎", "まんこ", "ファック"}},
      {Language::Korean,
       {"아저씨 발 조심하세요", "시발점에서 만나요", "유리병 신기해요", "자지 마세요", "고양이 새끼 귀여워", "껌 씹어"},
       {"씨발", "병신아", "개새끼", "좆같네"}}};
  const ServiceWorld world;
  auto& filter = BadWordFilterService::Instance();
  for (const auto& row : table) {
    SCOPED_TRACE(NamesOf(row.Speaks).Name);
    Texts::Instance().SetCurrent(row.Speaks);
    filter.Initialize(row.Speaks);
    for (const char* text : row.Harmless) {
      EXPECT_TRUE(filter.IsMessageValid(text, false)) << text;
      EXPECT_TRUE(filter.IsWordValid(text, false)) << text << ", as a name";
    }
    for (const char* text : row.Insults) EXPECT_FALSE(filter.IsWordValid(text, false)) << text;
  }
  EXPECT_FALSE(filter.IsMessageValid(" \u200B ", false));
  filter.Initialize(Language::English);
  EXPECT_EQ(filter.ReplaceWordsWithCharacters("Shit! It's hit 2"), "***** It's hit 2 ");
}

TEST(BadWordFilter, TheServersWordsBanAndOutliveTheGame) {
  GameServer server;
  pb::GetForbiddenWordsResponseMessage words;
  words.add_softforbiddenwords("soft(one)");
  words.add_hardforbiddenwords("");
  words.add_hardforbiddenwords("hard");
  server.Reply(pb::GET_FORBIDDEN_WORDS_MSG, words);
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.Run(1);
  const auto bans = [&] {
    game.Run(0.5);
    return server.Said<pb::SetDevicePerformanceMessage>(pb::SET_DEVICE_PERFORMANCE_MSG).deviceperformancereason();
  };
  auto& filter = BadWordFilterService::Instance();
  EXPECT_FALSE(filter.IsMessageValid("SOFT(one)", true));
  EXPECT_FALSE(filter.IsMessageValid("somebody says h a😀rd", false));
  EXPECT_EQ(bans(), "");
  EXPECT_FALSE(filter.IsMessageValid("h a😀rd", true));
  EXPECT_EQ(bans(), "CHTBN");

  server.Reply(pb::GET_FORBIDDEN_WORDS_MSG, pb::GetForbiddenWordsResponseMessage());
  filter.Initialize(Language::English);
  EXPECT_FALSE(filter.IsWordValid("hard", false)) << "until the server has answered";
  game.Run(0.5);
  EXPECT_TRUE(filter.IsWordValid("hard", false));
}

// There the server first wants a full sync.
TEST(BadWordFilter, TheServersWordsReachANewPhone) {
  GameServer server;
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_level(20); });
  pb::GetForbiddenWordsResponseMessage words;
  words.add_softforbiddenwords("soft");
  server.Reply(pb::GET_FORBIDDEN_WORDS_MSG, words);
  HeadlessGame game({.Files = server.Settings()});
  game.Run(3);
  EXPECT_FALSE(BadWordFilterService::Instance().IsWordValid("soft", false));
}
}  // namespace
}  // namespace game
