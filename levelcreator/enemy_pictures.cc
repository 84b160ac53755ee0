/*
 * Shows enemies as animated sprites for the editor and keeps a list of them, so that one timer can
 * turn those whose kind spins. Each sprite carries the sequences of all kinds: another kind is
 * shown by switching the sequence, not by making a new sprite. Bosses take the same path as a kind
 * after the last one, with a body tinted per boss. The timer begins with the object and is
 * cancelled with it, because its callback uses `this`.
 */
#include "levelcreator/enemy_pictures.h"

#include <algorithm>

#include "battle/colortype.h"
#include "shell/palette.h"

namespace levelcreator {
namespace {

constexpr int framesOfKind = 8, bossKind = enemyKinds + 1;  // all bosses have the same body
constexpr float frameSize = 16;

std::string sequenceOf(int kind) { return "enemy" + std::to_string(kind); }

// A kind's eight frames begin at 8 * (kind - 1) + 1, so kind 3 begins at 17. A kind that is not
// animated gets its first frame alone.
std::vector<engine::Sequence> sequencesOf(int sheet) {
  std::vector<engine::Sequence> sequences;
  for (int kind = 1; kind <= bossKind; ++kind) {
    const int frames = enemySheet(sheet).animated.contains(kind) ? 4 : 1;
    sequences.push_back(
        {sequenceOf(kind), engine::frameRange(framesOfKind * (kind - 1) + 1, frames), 750, 0});
  }
  return sequences;
}

}  // namespace

Color kindColor(int sheet, int kind, Color other) {
  const int weapon = immunityOf(sheet, {.enemies = kind});
  return weapon ? shell::palette::weapon[weapon] : other;
}

EnemyPictures::EnemyPictures(const Ref<engine::Timeline>& time, int sheet)
    : sheet_(sheet), spinning_(time->every(10, [this] { turn(); })) {}

EnemyPictures::~EnemyPictures() { spinning_->cancel(); }

Ref<engine::Sprite> EnemyPictures::add(const Ref<Group>& parent, int kind, float room) {
  constexpr float share = 0.92f;
  auto sprite = parent->sprite({enemySheet(sheet_).file(), frameSize, frameSize}, sequencesOf(sheet_));
  sprite->setScale(share * room / frameSize);
  // Listed before `show` is called, which looks the sprite up here to store its real kind.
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

Ref<Group> EnemyPictures::addBoss(const Ref<Group>& parent, int bossnumber, float room) {
  constexpr float roomOfBody = 24, roomOfBoss = 30;  // with its arms and sparks
  auto boss = parent->group();
  // Shrinks a boss to fit but never enlarges it: a room of 15 gives 0.5, one of 60 gives 1.
  boss->setScale(std::min(1.f, room / roomOfBoss));
  boss->emitter("boss" + std::to_string(bossnumber) + ".json");
  add(boss, bossKind, roomOfBody)->fill = findBoss(bossnumber)->color;
  return boss;
}

// With 11 kinds on offer the middle is (11 + 1) / 2 = 6: kind 6 lies at 0, kind 1 at -5 pitches
// and kind 12, which is faint, at 6.
float EnemyPictures::placeOf(int kind, float pitch) const {
  return pitch * (kind - (enemySheet(sheet_).offered + 1) / 2.f);
}

void EnemyPictures::addRow(const Ref<Group>& parent, float pitch, float room) {
  constexpr float rounding = 0.1f;
  for (int kind = 1; kind <= enemyKinds && placeOf(kind, pitch) + pitch / 2 <= room / 2 + rounding; ++kind) {
    auto sprite = add(parent, kind, pitch);
    sprite->x = placeOf(kind, pitch);
    sprite->fill = kindColor(sheet_, kind, battle::getColor(2));
    if (kind > enemySheet(sheet_).offered) sprite->alpha = 0.2f;
  }
}

void EnemyPictures::turn() {
  // Empty references go first, because the loop below uses each one unchecked.
  std::erase_if(pictures_, [](const Picture& picture) { return !picture.sprite; });
  for (const Picture& picture : pictures_) {
    if (!enemySheet(sheet_).spinning.contains(picture.kind) && picture.kind != bossKind) continue;
    // One degree a tick, and from 359 back to 0.
    picture.sprite->rotation = picture.sprite->rotation >= 359 ? 0 : picture.sprite->rotation + 1;
  }
}

}  // namespace levelcreator
