// Native dialogs, drawn by the engine above everything. While an alert is open, touches and the back key
// reach nothing else; the game runs on behind it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/ref.h"

namespace engine {

struct Alert {
  std::string title, text;
  std::vector<std::string> buttons;
};

struct TextFieldOptions {
  float x = 160, y = 100, width = 200, height = 30;  // centre and size
  float fontSize = 14;
  std::string text, placeholder;
  Color color = {0, 0, 0, 1};
  bool hasBackground = true;
};

enum class TextFieldPhase { began, editing, submitted, ended };

// One line of text above the display.
class TextField : public Counted {
 public:
  virtual std::string text() const = 0;
  virtual void setText(const std::string& text) = 0;
  virtual void endEditing() = 0;  // gives up the keyboard
  virtual void remove() = 0;
  std::function<void(TextFieldPhase)> onInput;
};

class Dialogs {
 public:
  virtual ~Dialogs() = default;
  // The listener runs later with the number of the pressed button, from 1; it does not run when the alert is
  // closed otherwise. Several alerts wait for each other.
  virtual void alert(const Alert& alert, std::function<void(int)> listener = {}) = 0;
  // The same, but the listener always runs: with 0 when the alert is closed without a button.
  virtual void ask(const Alert& alert, std::function<void(int)> listener) = 0;
  virtual const Alert* openAlert() const = 0;
  virtual void choose(int button) = 0;  // as if the player had pressed it
  virtual void closeAlerts() = 0;
  virtual Ref<TextField> textField(const TextFieldOptions& options) = 0;
};

}  // namespace engine
