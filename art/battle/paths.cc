// The ground, the paths and what stands on them.
#include "art/kit/gallery.h"

namespace art {
namespace {

const Chapter paths([](Gallery& gallery) {
  gallery.image("images/ordvane/pathcircle.png", 36, 36, [](Pen& pen) { pen.dot(0, 0, 17.5, white); });
});

}  // namespace
}  // namespace art
