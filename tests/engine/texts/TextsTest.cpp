/*
 * Checks translations read from CSV tables: the lookup by term and language, the reports about bad
 * rows, and changes of case by the rules of a language. Each test makes a World, with its tables
 * if it needs them, and then asks the one Texts instance, where SetCurrent decides the language of
 * later calls.
 */
#include "engine/texts/Texts.h"

#include <gtest/gtest.h>

#include "tests/support/World.h"

namespace engine {
namespace {
const std::string columns = "term,en,tr,de,fr,it,es,pt,ja,ko\n";

TEST(Texts, AreFoundByTermAndLanguage) {
  // The second row tests quoting: inside quotes a comma and a line feed belong to the cell, and a
  // doubled quote stands for one. It also ends without a line break.
  World world({{"Texts/Toys.csv", columns + "duck,Duck,Ördek,Ente,,,,,アヒル,\r\n"
                                            "say,\"He said: \"\"quack, \nquack\"\"\",,,,,,,,"}});
  Texts& texts = Texts::Instance();
  EXPECT_EQ(texts.Translate("duck"), "Duck");
  texts.SetCurrent(Language::German);
  EXPECT_EQ(texts.Translate("duck"), "Ente");
  EXPECT_EQ(texts.Translate("duck", Language::Korean), "Duck") << "what a language lacks stands in English";
  EXPECT_EQ(texts.Translate("say"), "He said: \"quack, \nquack\"");

  int warnings = 0;
  const auto lines = Log::Listen([&](LogKind kind, std::string_view) { warnings += kind == LogKind::Warning; });
  EXPECT_EQ(texts.Translate("goose"), "goose");
  EXPECT_EQ(texts.Translate("goose"), "goose");
  // A missing term is returned as it is, and the second request for it adds no further warning.
  EXPECT_EQ(warnings, 1);
}

TEST(Texts, TellWhatIsWrongWithTheirTables) {
  World world({{"Texts/A.csv", "term,en\nduck,Duck\n"},
               {"Texts/B.csv", columns + "duck,Duck,,,,,,,,\nduck,Duck,,,,,,,,\ncup,,Bardak,,,,,,,\nhat,Hat\n"}});
  world.ExpectError("Texts/A.csv: the first row should name the columns");
  world.ExpectError("Texts/B.csv: duck: stands in the tables twice");
  world.ExpectError("Texts/B.csv: cup: lacks English");
  world.ExpectError("Texts/B.csv: hat: 2 cells in place of 10");
  // Errors in some rows do not cost the table its other terms.
  EXPECT_TRUE(Texts::Instance().Has("duck"));
}

TEST(Texts, ChangeCaseByTheRulesOfTheLanguage) {
  World world;
  Texts& texts = Texts::Instance();
  // Outside Turkish both i and ı become I. The ß stays, where full Unicode rules would give SS.
  EXPECT_EQ(texts.ToUpper("ilk ırmak, é ß ş ñ 3 は 한"), "ILK IRMAK, É ß Ş Ñ 3 は 한");
  texts.SetCurrent(Language::Turkish);
  EXPECT_EQ(texts.ToUpper("ilk ırmak"), "İLK IRMAK");
  EXPECT_EQ(texts.ToLower("İLK IRMAK"), "ilk ırmak");
}
}  // namespace
}  // namespace engine
