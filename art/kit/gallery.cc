/*
 * A command-line tool that turns registered drawing functions into PNG files. Chapters in other
 * sources fill gallery() or dormantGallery() through sheet(), which stores a function and sizes
 * but draws nothing. run() picks one gallery by `shown`, selects paths with find() and part(), and
 * then lists them, writes each at 1x and @2x, or lays them out on one sheet. render() does the
 * drawing for both outputs. Errors are thrown and reach main(), which prints them and returns 1.
 */
#include "art/kit/gallery.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <memory>
#include <stdexcept>

namespace art {
namespace {

using Canvas = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

Canvas newCanvas(double width, double height) {
  // Rounded up, so that a fractional size does not lose its last pixels.
  return {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width)), int(std::ceil(height))),
          cairo_surface_destroy};
}

void save(cairo_surface_t* surface, const std::filesystem::path& file) {
  // A bare file name has no parent, and there is then no folder to make.
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  if (cairo_surface_write_to_png(surface, file.c_str()) != CAIRO_STATUS_SUCCESS) {
    throw std::runtime_error("Cannot write " + file.string());
  }
  // Printed after the write has succeeded, so the output names finished files.
  std::cout << file.string() << '\n';
}

Canvas render(const Picture& picture, double scale) {
  Canvas surface = newCanvas(picture.width * picture.columns * scale, picture.height * picture.rows * scale);
  // A frame is drawn on a surface of its own, so that nothing reaches into its neighbours.
  Canvas frame = newCanvas(picture.width * scale, picture.height * scale);
  cairo_t* sheet = cairo_create(surface.get());
  for (int i = 0; i < picture.columns * picture.rows; ++i) {
    cairo_t* cairo = cairo_create(frame.get());
    // The frame's surface is used again for each frame, so the one before must be wiped. The
    // operator has to go back to OVER, or the pen would erase as well.
    cairo_set_operator(cairo, CAIRO_OPERATOR_CLEAR);
    cairo_paint(cairo);
    cairo_set_operator(cairo, CAIRO_OPERATOR_OVER);
    cairo_scale(cairo, scale, scale);
    // Puts the origin in the middle of the frame. Coming after the scale, it counts in the
    // picture's own units, so drawing functions need not know the scale.
    cairo_translate(cairo, picture.width / 2, picture.height / 2);
    Pen pen(cairo);
    // Drawing functions get frame numbers from 1.
    picture.draw(pen, i + 1);
    // A cairo context keeps its first error, so one look after all the drawing is enough. It must
    // come before the context is destroyed.
    if (cairo_status(cairo) != CAIRO_STATUS_SUCCESS) {
      throw std::runtime_error(cairo_status_to_string(cairo_status(cairo)));
    }
    cairo_destroy(cairo);
    // Left to right, then down: with 4 columns of 95 by 95 at scale 2, i = 5 lands at (190, 190).
    cairo_set_source_surface(sheet, frame.get(), i % picture.columns * picture.width * scale,
                             i / picture.columns * picture.height * scale);
    cairo_paint(sheet);
  }
  cairo_destroy(sheet);
  return surface;
}

const Gallery* shown = &gallery();  // what this run draws

void drawFiles(const std::string& path, const std::filesystem::path& folder) {
  const Picture& picture = shown->pictures().at(path);
  std::filesystem::path file = folder / path, fine = file;
  fine.replace_filename(file.stem().string() + "@2x" + file.extension().string());
  save(render(picture, 1).get(), file);
  save(render(picture, 2).get(), fine);
}

std::vector<std::string> find(const std::vector<std::string>& words) {
  std::vector<std::string> found;
  for (const auto& [path, picture] : shown->pictures()) {
    // One matching word is enough, anywhere in the path, folders included. No words at all select
    // everything.
    bool fits =
        words.empty() || std::any_of(words.begin(), words.end(), [&path = path](const std::string& word) {
          return path.find(word) != std::string::npos;
        });
    if (fits) found.push_back(path);
  }
  return found;
}

// Every `count`th picture, the largest first, so that all parts take about as long.
std::vector<std::string> part(std::vector<std::string> paths, int index, int count) {
  auto area = [](const std::string& path) {
    const Picture& picture = shown->pictures().at(path);
    return picture.width * picture.height * picture.columns * picture.rows;
  };
  // Stable, so that pictures of equal area keep their order and separate runs for the shares agree
  // on who draws what.
  std::stable_sort(paths.begin(), paths.end(),
                   [&](const std::string& a, const std::string& b) { return area(a) > area(b); });
  std::vector<std::string> chosen;
  // `index` counts from 1: share 2 of 3 among seven paths takes positions 1 and 4, counted from 0.
  for (size_t i = index - 1; i < paths.size(); i += count) chosen.push_back(paths[i]);
  return chosen;
}

// Pictures side by side on the colour of the path, each with its name.
void drawContactSheet(const std::vector<std::string>& paths, const std::string& file, double zoom) {
  constexpr double sheetWidth = 1400, gap = 10, caption = 12;
  struct Place {
    double x, y;
  };
  // Places are worked out first, because the height of the surface is known only when all rows are
  // laid.
  std::vector<Place> places;
  double x = gap, y = gap, rowHeight = 0;
  for (const std::string& path : paths) {
    const Picture& picture = shown->pictures().at(path);
    double width = picture.width * picture.columns * zoom, height = picture.height * picture.rows * zoom;
    // Without the test for x > gap, a picture wider than the sheet would leave an empty row before
    // it.
    if (x > gap && x + width > sheetWidth) {
      x = gap;
      y += rowHeight + caption + gap;
      rowHeight = 0;
    }
    places.push_back({x, y});
    // At least 90 wide, to leave room for the name below a small picture.
    x += std::max(width, 90.0) + gap;
    rowHeight = std::max(rowHeight, height);
  }
  Canvas surface = newCanvas(sheetWidth + gap, y + rowHeight + caption + gap);
  cairo_t* cairo = cairo_create(surface.get());
  Pen pen(cairo);
  pen.fill(box(0, 0, sheetWidth + gap, y + rowHeight + caption + gap), shaded(palette::pathFill, .75));
  for (size_t i = 0; i < paths.size(); ++i) {
    const Picture& picture = shown->pictures().at(paths[i]);
    // Cairo keeps its own reference to the source, so the rendered surface may go out of scope at
    // the end of this statement.
    cairo_set_source_surface(cairo, render(picture, zoom).get(), places[i].x, places[i].y);
    cairo_paint(cairo);
    pen.text(std::filesystem::path(paths[i]).stem(), places[i].x,
             places[i].y + picture.height * picture.rows * zoom + 9, 9, palette::caption, Align::left);
  }
  cairo_destroy(cairo);
  save(surface.get(), file);
}

constexpr const char* usage =
    "Draws pictures at 1x and @2x, and prints the names of their files.\n"
    "  FOLDER [WORD...]                        into FOLDER; all, or those with a WORD in their path\n"
    "  FOLDER --part I/N                       one of N shares of all\n"
    "  --dormant                               before the others: the pictures of the older screens\n"
    "  --list [WORD...]                        their paths and sizes\n"
    "  --sheet FILE.png [--zoom Z] [WORD...]   side by side in one picture\n";

int run(std::vector<std::string> words) {
  // Takes the option and its value out of `words`, so that what remains is the folder and search
  // words. An option that is absent or stands last gives an empty string, and stays in place if
  // last.
  auto takeOption = [&](const std::string& name) {
    auto option = std::find(words.begin(), words.end(), name);
    if (option == words.end() || option + 1 == words.end()) return std::string();
    std::string value = *(option + 1);
    words.erase(option, option + 2);
    return value;
  };
  // Has to happen before find() reads `shown`.
  if (std::erase(words, "--dormant")) shown = &dormantGallery();
  std::string share = takeOption("--part"), sheet = takeOption("--sheet"), zoom = takeOption("--zoom");
  // Comes before the test for a folder, since a sheet needs none; the words left over choose its
  // pictures.
  if (!sheet.empty()) {
    drawContactSheet(find(words), sheet, zoom.empty() ? 2 : std::stod(zoom));
    return 0;
  }
  if (words.empty()) {
    std::cerr << usage;
    return 2;
  }
  std::string folder = words.front();
  words.erase(words.begin());
  std::vector<std::string> paths = find(words);
  // --list stands where the folder would, so the words after it are already search words.
  if (folder == "--list") {
    for (const std::string& path : paths) {
      const Picture& picture = shown->pictures().at(path);
      std::cout << path << '\t' << picture.width << 'x' << picture.height << '\t' << picture.columns << 'x'
                << picture.rows << '\n';
    }
    return 0;
  }
  if (!share.empty()) {
    // For "2/3" the first stoi stops at the slash and reads 2, the second reads 3.
    paths = part(paths, std::stoi(share), std::stoi(share.substr(share.find('/') + 1)));
  }
  for (const std::string& path : paths) drawFiles(path, folder);
  return 0;
}

}  // namespace

void Gallery::sheet(const std::string& path, double frameWidth, double frameHeight, int columns, int rows,
                    std::function<void(Pen&, int)> draw) {
  // emplace leaves an existing entry alone and says so, which catches two chapters that claim one
  // path.
  if (!pictures_.emplace(path, Picture{frameWidth, frameHeight, columns, rows, std::move(draw)}).second) {
    throw std::logic_error("Drawn twice: " + path);
  }
}

Gallery& gallery() {
  // Made at the first call, so chapters that are set up before main(), in whatever order, find it
  // ready.
  static Gallery all;
  return all;
}

Gallery& dormantGallery() {
  static Gallery all;
  return all;
}

}  // namespace art

int main(int count, char** arguments) {
  try {
    // Skips the program's own name.
    return art::run({arguments + 1, arguments + count});
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
