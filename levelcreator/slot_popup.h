// The window of home in which levels are kept: six slots, and the level in memory below them.
#pragma once

#include <array>

#include "levelcreator/page.h"

namespace levelcreator {

class SlotPopup {
 public:
  SlotPopup(shell::Game& game, Page& page, const Ref<Group>& parent);
  void open() { show(true); }

 private:
  struct Row {
    Ref<engine::Shape> plate;
    Ref<engine::Text> label;
    bool isFilled = false;
  };
  struct Button {
    const char* caption;  // its key
    std::string name;
    Color color;
    engine::Callback action;
  };
  void show(bool isOpen);
  Row addRow(float y, std::initializer_list<Button> buttons);
  void addSlots(float top);
  void addMemory(float y);
  void show(Row& row, const std::string& label);

  void save(int slot);
  void write(int slot);
  void load(int slot);
  void play(int slot);
  // The slot's level becomes the one in memory; asks when there is one already.
  void take(int slot, const std::string& question, const std::string& whenEmpty, engine::Callback whenTaken);
  void send();

  Row& row(int slot) { return rows_[slot - 1]; }

  shell::Game& game_;
  Page& page_;
  Ref<Group> all_;
  Ref<Group> sheet_;  // where the window's content goes, from the upper edge of its band
  std::array<Row, slots> rows_;
};

}  // namespace levelcreator
