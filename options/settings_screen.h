// Sound, mystic mode, colour themes, restoring purchases, and the ways to the game's makers.
#pragma once

#include "widgets/side_screen.h"

namespace options {

using namespace widgets;

// The controls edit the values in game directly. Of the settings, the class itself keeps just the
// mystic state on entry.
class SettingsScreen : public SideScreen {
 public:
  explicit SettingsScreen(shell::Game& game) : SideScreen(game, shell::scene::settings) { keepsMusic = true; }

 protected:
  void addContent() override;
  void closing() override;

 private:
  void addControls();
  // "On" or "Off" on a plate.
  struct Switch {
    Ref<Node> plate;
    Ref<engine::Text> text;
  };
  void addLink(const std::string& name, const std::string& text, const std::string& address, float x, float y,
               Color color);
  void addThemes(float y);
  void addRestore(float y);
  void addLinks(float y);
  Switch addSwitch(const std::string& name, const std::string& key, float y, engine::Callback action);
  void addSwitches(float y);
  // The button keeps value by reference after the call, so it must live as long as the button
  // does, as the sound flags of game do.
  void addSpeaker(const std::string& name, const std::string& file, float x, float y, bool& value);

  void show(const Switch& control, bool on, Color tint);
  void showSpeaker(const Ref<Node>& speaker, bool on);
  void chooseTheme(int theme);
  void musicSwitched();

  // Lets closing find out whether the mode differs from the one on entry.
  bool wasMystic_ = false;
  // Taken from the current theme each time addControls runs.
  Color label_, link_;
};

}  // namespace options
