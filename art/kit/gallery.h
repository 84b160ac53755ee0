// The list of pictures that a program draws, and the program itself.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "art/kit/pen.h"

namespace art {

struct Picture {
  double width = 0, height = 0;  // of one frame, in content units
  int columns = 1, rows = 1;
  // The origin is the middle of the frame. Frames count from 1, row by row.
  std::function<void(Pen&, int frame)> draw;
};

// Every picture by its path in the resources folder.
class Gallery {
 public:
  void image(const std::string& path, double width, double height, std::function<void(Pen&)> draw) {
    sheet(path, width, height, 1, 1, [draw = std::move(draw)](Pen& pen, int) { draw(pen); });
  }
  void sheet(const std::string& path, double frameWidth, double frameHeight, int columns, int rows,
             std::function<void(Pen&, int frame)> draw);

  const std::map<std::string, Picture>& pictures() const { return pictures_; }

 private:
  std::map<std::string, Picture> pictures_;
};

Gallery& gallery();
Gallery& dormantGallery();  // pictures of older screens, which the game does not bring along

// One at the end of each source file puts the file's pictures into the gallery.
struct Chapter {
  explicit Chapter(const std::function<void(Gallery&)>& add, Gallery& into = gallery()) { add(into); }
};

}  // namespace art
