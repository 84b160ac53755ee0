/*
 * Drives alerts and text fields through the same entries as a player's input: game->touch(), key()
 * and type(). DialogsTest puts a listener for keys and a rectangle for touches behind the dialogs,
 * so whatever a dialog lets through is recorded. Alerts queue up and answer later, which is why
 * the helpers wait after their input. TextFieldTest adds a look at the letters that are actually
 * drawn.
 */
#include "engine/dialogs.h"

#include <chrono>
#include <functional>
#include <set>
#include <sstream>
#include <vector>

#include "engine/stage_impl.h"
#include "tests/engine/services_fixture.h"

using engine::Alert;
using engine::Ref;
using engine::TextField;
using engine::TextFieldPhase;
using engine::TouchPhase;

class DialogsTest : public ServicesTest {
 protected:
  void SetUp() override {
    start();
    // Notes presses and releases alike, so one press() that reaches the game adds two entries.
    game->onKey = [this](const engine::KeyEvent& event) {
      keys.push_back(event.name);
      return true;
    };
    // Covers the whole content of 320 by 480, so a touch that no dialog takes lands here.
    auto scene = game->stage->scenes->rectangle(320, 480);
    scene->moveTo(160, 240);
    scene->onTouch = [this](const engine::TouchEvent& touch) {
      touches.push_back(touch.phase);
      return true;
    };
  }

  void press(const std::string& key) {
    game->key(key, true);
    game->key(key, false);
    wait(50);
  }
  void tap(float x, float y) {
    game->touch(TouchPhase::began, x, y);
    wait(50);
    game->touch(TouchPhase::ended, x, y);
    wait(50);
  }
  void ask(const std::string& title, std::vector<std::string> buttons) {
    // An answer is noted as title and button number, counted from 1: "a2" is the second button of
    // alert a.
    game->dialogs->alert({title, "Text", std::move(buttons)},
                         [this, title](int button) { answers.push_back(title + std::to_string(button)); });
  }

  std::vector<std::string> answers, keys;
  std::vector<TouchPhase> touches;
};

TEST_F(DialogsTest, anAlertIsAnsweredOnceByAPressedButtonOnly) {
  ask("a", {"LEAVE", "Stay in game"});
  ask("b", {"OK"});
  ask("c", {"1", "2", "3"});
  ask("d", {"1", "2"});
  // Four alerts were asked for, but just the first is open; the others wait for their turn.
  ASSERT_TRUE(game->dialogs->openAlert());
  EXPECT_EQ(game->dialogs->openAlert()->title, "a");
  game->dialogs->choose(2);
  EXPECT_TRUE(answers.empty()) << "never inside the call";
  wait(50);
  EXPECT_EQ(game->dialogs->openAlert()->title, "b");
  press("back");  // the only answer
  // There is no fourth button, so this must leave c open for the keys that follow.
  game->dialogs->choose(4);
  press("right");
  press("right");
  press("return");
  press("back");  // none of the answers
  EXPECT_FALSE(game->dialogs->openAlert());
  // a2 comes from choose(2), b1 from "back" on a single button, c2 from two steps right and
  // "return". Alert d had two buttons, so "back" closed it without an answer.
  EXPECT_EQ(answers, (std::vector<std::string>{"a2", "b1", "c2"}));

  ask("e", {"OK"});
  ask("f", {"OK"});
  // Takes the waiting alert along with the open one, and neither answers: the count stays at the 3
  // from above.
  game->dialogs->closeAlerts();
  wait(50);
  EXPECT_FALSE(game->dialogs->openAlert());
  EXPECT_EQ(answers.size(), 3u);
}

TEST_F(DialogsTest, anOpenAlertKeepsTouchesAndKeysFromTheGame) {
  game->touch(TouchPhase::began, 160, 20);
  wait(50);
  ask("a", {"LEAVE", "Stay"});
  wait(50);
  EXPECT_EQ(touches, (std::vector{TouchPhase::began, TouchPhase::cancelled})) << "the finger that was down";
  // The game was told that this finger is cancelled, so its real end must not be reported again.
  game->touch(TouchPhase::ended, 160, 20);
  tap(160, 20);
  tap(160, 470);
  press("tab");
  EXPECT_EQ(touches.size(), 2u);
  // With two buttons "back" closes the alert unanswered. The release arrives when the alert may be
  // gone already and still must not reach the game.
  press("back");
  EXPECT_TRUE(keys.empty()) << "also when it closes the alert";
  EXPECT_FALSE(game->dialogs->openAlert());
  tap(160, 20);
  press("back");
  // The two entries from before plus began and ended of the last tap.
  EXPECT_EQ(touches.size(), 4u);
  EXPECT_EQ(keys.size(), 2u);
}

TEST_F(DialogsTest, alertsOfEveryLengthAndLanguageFitAndCanBeTapped) {
  const std::string notice =
      "App Store ei ole tällä hetkellä saatavilla!\n\nSovelluksen sisäiset ostokset on poistettu "
      "käytöstä!\n\n"
      "Tarkista internet-yhteys ja yritä myöhemmin uudelleen!";
  std::string endless;
  // Thirty copies are far more than 480 units of height can show, yet the buttons must stay within
  // reach.
  for (int i = 0; i < 30; ++i) endless += notice;
  const std::vector<Alert> alerts = {
      {"Varoitus!", notice, {"Okei!"}},
      {"注意！",
       "現時点でApp Storeは利用できません！\n\nアプリ内購入は無効です！",
       {"大丈夫！", "キャンセル"}},
      {"एक वीडियो देखें", "उपहार: ५ ननते", {"100 नैनो प्राप्त करें!", "ठीक है"}},
      {"Вы абсолютно должны играть в новую игру ORDVANE!",
       "Хорошо!",
       {"Проверьте подключение к Интернету", "Нет"}},
      {"", "", {"An answer that is far too long for one line on any screen of a telephone", "No", "Later"}},
      {"Too much", endless, {"OK", "Cancel"}},
  };
  for (const Alert& alert : alerts) {
    std::set<int> reached;  // by a player who taps all over the screen
    // Opened afresh after each answer, since a tap on one button closes the alert before the
    // others were tried.
    auto open = [&] { game->dialogs->alert(alert, [&](int button) { reached.insert(button); }); };
    open();
    // Taps 60 rows, 8 units apart, in three columns: any button at least 8 units high that crosses
    // one of the columns is hit.
    for (float y = 4; y < 480; y += 8) {
      for (float x : {80.f, 160.f, 240.f}) {
        tap(x, y);
        if (!game->dialogs->openAlert()) open();
      }
    }
    // The callback refers to reached, which ends with this pass, and an alert left open would
    // stand before the next one.
    game->dialogs->closeAlerts();
    EXPECT_EQ(reached.size(), alert.buttons.size()) << alert.title;
  }
}

TEST_F(DialogsTest, aTextFieldIsEditedByMouseAndKeyboard) {
  std::vector<TextFieldPhase> phases;
  auto field =
      game->dialogs->textField({.x = 160, .y = 100, .width = 200, .height = 24, .placeholder = "https://"});
  field->onInput = [&](TextFieldPhase phase) {
    // Folds repeats, so several edits in a row count as one "editing".
    if (phases.empty() || phases.back() != phase) phases.push_back(phase);
  };
  // Nobody has tapped the field yet, so typed text has no place to go.
  game->type("not yet");
  EXPECT_EQ(field->text(), "");
  tap(160, 100);
  // Letters of 1, 2, 3 and 4 bytes. Two backspaces take the last two whole, "left" steps over the
  // ä, and the third removes the a. The line break typed after the b is dropped, which leaves
  // "äb".
  game->type("aäあ😀");
  press("backspace");
  press("backspace");
  press("left");
  press("backspace");
  press("end");
  game->type("b\n");
  EXPECT_EQ(field->text(), "äb");
  press("home");
  press("delete");
  EXPECT_EQ(field->text(), "b");
  // Submitting also ends the editing, in this order, so the text typed afterwards changes nothing.
  press("return");
  EXPECT_EQ(phases, (std::vector{TextFieldPhase::began, TextFieldPhase::editing, TextFieldPhase::submitted,
                                 TextFieldPhase::ended}));
  EXPECT_TRUE(keys.empty());
  game->type("closed");
  EXPECT_EQ(field->text(), "b");

  // Two quick taps choose all; a long address replaces it.
  tap(160, 100);
  tap(160, 100);
  const std::string address = "https://example.org/" + std::string(200, 'w') + "/level.json";
  game->type(address);
  EXPECT_EQ(field->text(), address);
  wait(50);
  phases.clear();
  // The field lies around y = 100 with a height of 24, so 300 is well outside.
  tap(160, 300);
  EXPECT_EQ(phases, std::vector{TextFieldPhase::ended}) << "a touch elsewhere ends the editing";

  phases.clear();
  tap(160, 100);
  // Removal in the midst of editing sends no "ended" and gives the keyboard back to the game.
  field->remove();
  wait(50);
  EXPECT_EQ(phases, std::vector{TextFieldPhase::began}) << "a removed field is silent";
  EXPECT_FALSE(field);
  press("back");
  EXPECT_EQ(keys.size(), 2u) << "the keys are the game's again";
}

class TextFieldTest : public DialogsTest {
 protected:
  Ref<TextField> add(float y) {
    return game->dialogs->textField({.x = 160, .y = y, .width = 200, .height = 24});
  }
  // What the player sees of the text.
  std::string seen() {
    std::string text;
    // A std::function because the lambda calls itself. It goes down through the groups in drawing
    // order and joins the texts that are shown.
    std::function<void(const engine::Group&)> collect = [&](const engine::Group& group) {
      for (const auto& child : group.children()) {
        if (auto inner = child.as<engine::Group>()) collect(*inner);
        if (auto line = child.as<engine::Text>(); line && line->isShown()) text += line->text();
      }
    };
    collect(*static_cast<engine::StageImpl&>(*game->stage).native);
    return text;
  }
  // Hides the helper of the base class, so the loop must name DialogsTest::press; a plain
  // press(key) would call this one again without end.
  void press(const std::string& key, int times = 1) {
    while (times-- > 0) DialogsTest::press(key);
  }
};

TEST_F(TextFieldTest, showsAsMuchOfItsTextAsFitsAndAlwaysTheCaret) {
  auto field = add(100);
  // Types at the caret, looks for the letter among those drawn, and takes it back, so the text is
  // the same for the next check.
  const auto typesInSight = [&](const std::string& letter) {
    const std::string before = field->text();
    game->type(letter);
    EXPECT_NE(seen().find(letter), std::string::npos) << seen();
    press("backspace");
    EXPECT_EQ(field->text(), before) << "whole letters";
  };
  for (const std::string letter : {"w", "ж", "語"}) {
    std::string address;
    for (int i = 0; i < 80; ++i) address += letter;
    field->setText(address);
    wait(1000);
    const std::string beginning = seen();
    // Before the tap the field shows the start of its text. The letters have 1, 2 and 3 bytes, so
    // a length that is no multiple of that would mean a letter cut in half.
    EXPECT_EQ(address.find(beginning), 0u);
    EXPECT_EQ(beginning.size() % letter.size(), 0u);

    tap(200, 100);
    EXPECT_EQ(seen(), beginning) << "a tap changes only the caret";
    typesInSight("|");
    for (const char* key : {"home", "end", "left"}) {
      press(key);
      typesInSight("|");
    }
    press("end");
    // Leaves 5 of 80 letters, which fit. The view must move back with the caret instead of staying
    // where the long text was scrolled to.
    press("backspace", 75);
    EXPECT_EQ(seen(), field->text()) << "all that is left";
    typesInSight("|");

    field->setText(address);
    press("end");
    // Two quick taps choose the whole text, also the part out of sight, so one letter replaces all
    // 80.
    tap(160, 100), tap(160, 100);
    game->type("ш");
    EXPECT_EQ(seen(), "ш") << "instead of all";
    tap(160, 300);
  }
}

TEST_F(TextFieldTest, selectsByShiftAndByADrag) {
  auto field = add(100);
  const engine::KeyDetails shift{.shift = true};
  // Takes key names parted by spaces, with a leading + for shift. The X shows what was chosen,
  // because it replaces it. setText() then restores the text with the caret at its end, where the
  // next call begins.
  const auto selects = [&](const std::string& keys, const std::string& typedOver) {
    std::istringstream names(keys);
    for (std::string name; names >> name;) {
      const bool withShift = name[0] == '+';
      game->key(name.substr(withShift), true, withShift ? shift : engine::KeyDetails{});
    }
    game->type("X");
    EXPECT_EQ(field->text(), typedOver) << keys;
    field->setText("aжcd");
  };
  tap(160, 100);
  field->setText("aжcd");
  selects("home +right +right", "Xcd");
  selects("home +end", "X");
  selects("left +home", "Xd");
  // The choice grows to "cd" and shrinks to "d" again, as its fixed end stays behind the d.
  selects("+left +left +right", "aжcX");
  // "c" is chosen here. A plain "left" goes to the left edge of the choice and no further, "right"
  // in the next line to its right edge, and "delete" takes just the c.
  selects("left +left left", "aжXcd");
  selects("left +left right", "aжcXd");
  selects("left +left delete", "aжXd");

  // The pause keeps the next touch apart from the one before, since two quick taps choose
  // everything.
  wait(1000);
  game->touch(TouchPhase::began, 65, 100);
  // A finger that slips by 2 units still taps: nothing is chosen, and the caret stands before the
  // a.
  game->touch(TouchPhase::moved, 67, 100);
  game->touch(TouchPhase::ended, 67, 100);
  selects("", "Xaжcd");
  wait(1000);
  game->touch(TouchPhase::began, 65, 100);
  // The drag goes on below the field and still chooses up to the last letter.
  game->touch(TouchPhase::moved, 250, 140);
  game->touch(TouchPhase::ended, 250, 140);
  selects("", "X");
}

TEST_F(TextFieldTest, isLeftByTabForTheNextOne) {
  auto first = add(100), hidden = add(150), last = add(200);
  std::vector<TextFieldPhase> phases;
  first->onInput = [&](TextFieldPhase phase) { phases.push_back(phase); };
  last->setText("old");
  // A removed field drops out of the order, so "tab" goes from the first straight to the last.
  hidden->remove();
  tap(160, 100);
  game->type("1");
  press("tab");
  game->type("2");
  EXPECT_EQ(last->text(), "2") << "in place of what stood there";
  EXPECT_EQ(phases.back(), TextFieldPhase::ended);
  // From the last field "tab" goes round to the first and chooses its "1". "end" gives up that
  // choice, so the 3 is added to make "13".
  press("tab");
  game->key("end", true);
  game->type("3");
  // Back with shift to the last field, where the 4 replaces the chosen "2". A repeated "tab" from
  // a held key must not move on, or the 4 would land in the first field.
  game->key("tab", true, {.shift = true});
  game->key("tab", true, {.isRepeat = true});
  game->type("4");
  EXPECT_EQ(first->text(), "13");
  EXPECT_EQ(last->text(), "4");
  last->remove();
  tap(160, 100);
  press("tab");
  game->type("5");
  EXPECT_NE(first->text().find("5"), std::string::npos) << "there is no other";
}

TEST_F(TextFieldTest, aHeldKeyWritesAndAnswersNothing) {
  const engine::KeyDetails held{.isRepeat = true};
  auto field = add(100);
  tap(160, 100);
  field->setText("abcd");
  game->key("backspace", true);
  // Editing keys do repeat: one press and two repeats take three of the four letters.
  game->key("backspace", true, held), game->key("backspace", true, held);
  EXPECT_EQ(field->text(), "a");

  // The key goes down in the field and is still held when the alerts open, so its repeats must not
  // answer them.
  game->key("return", true);
  ask("a", {"LEAVE", "Stay"});
  ask("b", {"OK"});
  for (const char* key : {"return", "space", "back"}) {
    for (int i = 0; i < 5; ++i) game->key(key, true, held);
  }
  game->key("return", false);
  ASSERT_TRUE(game->dialogs->openAlert());
  EXPECT_EQ(game->dialogs->openAlert()->title, "a");
  game->key("back", true);
  // The press closed a, and b is open by now; a repeat that counted would close it too. The
  // "return" below is a new press and gives the one answer, b1.
  game->key("back", true, held);
  ASSERT_TRUE(game->dialogs->openAlert()) << "one press closes one";
  press("return");
  EXPECT_EQ(answers, std::vector<std::string>{"b1"});
}

// A level in place of its address, for example.
TEST_F(DialogsTest, aTextFieldTakesAHugeTextAtOnce) {
  auto field = game->dialogs->textField({.x = 160, .y = 100, .width = 200, .height = 24});
  const std::string level(20000, 'w');
  tap(160, 100);
  const auto before = std::chrono::steady_clock::now();
  // Work that measured the whole text again for each of the 20000 letters would grow with the
  // square of the length and break the time limit.
  game->type(level);
  press("left");
  press("home");
  press("end");
  tap(160, 300);
  EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(5));
  EXPECT_EQ(field->text(), level);
}
