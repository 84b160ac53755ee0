#include "levelcreator/enemy_sheets.h"

#include <algorithm>

#include "battle/colortype.h"
#include "shell/palette.h"

namespace levelcreator {
namespace {

struct Sheet {
  int offered;
  std::vector<int> animated;
};
const Sheet sheets[enemySheets] = {{11, {8}},
                                   {11, {7, 8}},
                                   {14, {7, 8}},
                                   {14, {7, 8}},
                                   {14, {7, 8}},
                                   {15, {5, 8, 10}},
                                   {12, {1, 2, 3, 5, 10, 12}},
                                   {12, {1, 2, 3, 4, 5}},
                                   {15, {1, 2, 3, 4, 5, 12}},
                                   {15, {1, 2, 3, 8, 15}},
                                   {15, {1, 2, 3, 5, 6, 8, 14, 15}}};
const Sheet& sheetOf(int number) { return sheets[std::clamp(number, 1, enemySheets) - 1]; }

constexpr int framesOfKind = 8, bossKind = enemyKinds + 1;  // all bosses have the same body
constexpr float frameSize = 16, shownAt = 1.4f;

std::string sequenceOf(int kind) { return "enemy" + std::to_string(kind); }

std::vector<engine::Sequence> sequencesOf(int sheet) {
  const std::vector<int>& animated = sheetOf(sheet).animated;
  std::vector<engine::Sequence> sequences;
  for (int kind = 1; kind <= bossKind; ++kind) {
    const bool walks = std::find(animated.begin(), animated.end(), kind) != animated.end();
    sequences.push_back(
        {sequenceOf(kind), engine::frameRange(framesOfKind * (kind - 1) + 1, walks ? 4 : 1), 750, 0});
  }
  return sequences;
}

}  // namespace

int kindsOffered(int sheet) { return sheetOf(sheet).offered; }

Color kindColor(int sheet, int kind, Color other) {
  const int weapon = immunityOf(sheet, {.enemies = kind});
  return weapon ? shell::palette::weapon[weapon] : other;
}

Color bossColor(int bossnumber) {
  constexpr unsigned char colors[bosses.size()][3] = {
      {238, 78, 251}, {254, 137, 254}, {184, 50, 219}, {80, 232, 33},  {138, 19, 221},
      {255, 159, 15}, {44, 170, 241},  {255, 147, 10}, {241, 255, 88}, {252, 69, 140}};
  for (size_t i = 0; i < bosses.size(); ++i) {
    if (bosses[i].number == bossnumber) return engine::rgb(colors[i][0], colors[i][1], colors[i][2]);
  }
  return {};
}

EnemyPictures::EnemyPictures(const Ref<engine::Timeline>& time, int sheet)
    : sheet_(sheet), spinning_(time->every(10, [this] { turn(); })) {}

EnemyPictures::~EnemyPictures() { spinning_->cancel(); }

Ref<engine::Sprite> EnemyPictures::add(const Ref<Group>& parent, int kind) {
  auto sprite = parent->sprite({enemySheetFile(sheet_), frameSize, frameSize}, sequencesOf(sheet_));
  sprite->setScale(shownAt);
  pictures_.push_back({sprite, 0});
  show(sprite, kind);
  return sprite;
}

void EnemyPictures::show(const Ref<engine::Sprite>& sprite, int kind) {
  for (Picture& picture : pictures_) {
    if (picture.sprite == sprite) picture.kind = kind;
  }
  sprite->setSequence(sequenceOf(kind));
  sprite->play();
  sprite->rotation = 0;
}

Ref<Group> EnemyPictures::addBoss(const Ref<Group>& parent, int bossnumber) {
  auto boss = parent->group();
  boss->emitter("boss" + std::to_string(bossnumber) + ".json");
  add(boss, bossKind)->fill = bossColor(bossnumber);
  return boss;
}

float EnemyPictures::placeOf(int kind, float pitch) const {
  return pitch * (kind - (kindsOffered(sheet_) + 1) / 2.f);
}

void EnemyPictures::addRow(const Ref<Group>& parent, float pitch, float room) {
  constexpr float normalPitch = 21, rounding = 0.1f;
  for (int kind = 1; kind <= enemyKinds && placeOf(kind, pitch) + pitch / 2 <= room / 2 + rounding; ++kind) {
    auto sprite = add(parent, kind);
    sprite->setScale(shownAt * pitch / normalPitch);
    sprite->x = placeOf(kind, pitch);
    sprite->fill = kindColor(sheet_, kind, battle::getColor(2));
    if (kind > kindsOffered(sheet_)) sprite->alpha = 0.2f;
  }
}

void EnemyPictures::turn() {
  std::erase_if(pictures_, [](const Picture& picture) { return !picture.sprite; });
  for (const Picture& picture : pictures_) {
    if (!spins(sheet_, picture.kind) && picture.kind != bossKind) continue;
    picture.sprite->rotation = picture.sprite->rotation >= 359 ? 0 : picture.sprite->rotation + 1;
  }
}

}  // namespace levelcreator
