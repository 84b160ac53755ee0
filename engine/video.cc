// A rewarded video for tests: a few seconds of moving rings, which the player can close early.
#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/stand_ins.h"

namespace engine {
namespace {

using Phase = VideoEvent::Phase;

// Milliseconds of the timeline: while that is paused the timers wait and the played time stands
// still, though the frame listener goes on running.
constexpr double videoLength = 5000, loadingTime = 300;
constexpr Color space = rgb(22, 22, 23), quiet = rgb(150, 150, 150), violet = rgb(88, 86, 214);

// Acts out the life of a video: started, loaded, shown, ended. A load is good for one show,
// `view_` is set just while a video is on, and all news to the listener comes from timers or their
// like, not from inside the call that caused it.
class TestVideo : public RewardedVideo {
 public:
  TestVideo(std::string service, const Insets& insets, NativeDialogs& dialogs, const Ref<Timeline>& time)
      : service_(std::move(service)), insets_(insets), dialogs_(dialogs), time_(time) {}
  ~TestVideo() override {
    if (frames_) frames_->cancel();
  }

  // `failing` is read when the timer fires, so a change made after the call still counts.
  void start(const std::string& /*applicationId*/, std::function<void(const VideoEvent&)> listener) override {
    listener_ = std::move(listener);
    time_->after(1, [this] {
      started_ = !failing;
      tell(started_ ? Phase::init : Phase::failed);
    });
  }

  // Before a successful start this reports failure, after the same wait. A failed load leaves an
  // earlier loaded video in place.
  void load(const std::string& /*unitId*/) override {
    time_->after(loadingTime, [this] {
      if (started_ && !failing) loaded_ = true;
      tell(started_ && !failing ? Phase::loaded : Phase::failed);
    });
  }

  bool isLoaded() const override { return loaded_ && !failing; }

  void show() override {
    // A second show while one is running fails by itself and leaves the running one alone.
    if (!isLoaded() || view_) return tellSoon(Phase::failed);
    loaded_ = false;
    // Must be set before `draw`, which ends in `advance` and reckons the played time from it.
    begun_ = time_->now();
    draw();
    frames_ = time_->onFrame([this] { advance(); });
  }

  void setTailoredAds(bool allowed) override { tailored_ = allowed; }

 private:
  void tell(Phase phase) {
    if (listener_) listener_({phase, phase == Phase::failed ? "There is no video at the moment." : ""});
  }
  void tellSoon(Phase phase) {
    time_->after(1, [this, phase] { tell(phase); });
  }

  void draw() {
    view_ = dialogs_.openCover([this](const std::string& key) {
      if (key == "back") end(Phase::cancelled);
    });
    // Far wider than the 320 units of the progress bar, so that the margins of a larger screen are
    // covered too.
    view_->rectangle(4000, 4000, space)->moveTo(160, 240);
    for (auto& ring : rings_) {
      ring = view_->circle(100, {0, 0, 0, 0});
      ring->moveTo(160, 220);
      ring->stroke = violet;
      ring->strokeWidth = 3;
    }
    view_->text("Test video", {.size = 28})->moveTo(160, 220);
    view_
        ->text("of the " + service_ + "\n\nNo advertiser is behind it.\nTailored ads: " +
                   (!tailored_   ? "not asked"
                    : *tailored_ ? "yes"
                                 : "no") +
                   (isInTestMode ? "\nIn test mode" : ""),
               {.size = 12, .color = quiet})
        ->moveTo(160, 420);
    countdown_ = view_->text("", {.size = 12, .color = quiet});
    countdown_->moveTo(160, 24 + insets_.top);
    bar_ = view_->rectangle(0, 4, violet);
    // Anchored at its left end, the bar grows to the right.
    bar_->anchorX = 0;
    bar_->moveTo(0, 476 - insets_.bottom);
    drawCloseButton();
    advance();
  }

  void drawCloseButton() {
    auto button = view_->circle(20, rgb(52, 51, 53));
    button->name = "closevideo";
    button->moveTo(292, 28 + insets_.top);
    // Side 1 runs from (-6, -6) to (6, 6), side -1 from (6, -6) to (-6, 6): a cross. The strokes
    // have no listener, so a touch on them reaches the button below.
    for (float side : {-1.f, 1.f}) {
      view_->line({{-6 * side, -6}, {6 * side, 6}}, 2)->moveTo(button->x, button->y);
    }
    button->onTouch = [this](const TouchEvent& touch) {
      if (touch.phase == TouchPhase::ended) end(Phase::cancelled);
      return true;
    };
  }

  void advance() {
    const double played = time_->now() - begun_;
    if (played >= videoLength) return end(Phase::reward);
    // Rounded up: 5 at the start, 1 after 4001 ms. A 0 is not shown, because the video ends first.
    countdown_->setText("Reward in " +
                        std::to_string(static_cast<int>(std::ceil((videoLength - played) / 1000))));
    bar_->setSize(static_cast<float>(320 * played / videoLength), 4);
    for (size_t i = 0; i < std::size(rings_); ++i) {
      // Each ring takes 2 s to grow and fade, a quarter of that apart from the next. After 1000 ms
      // the ages are 0.5, 0.75, 0 and 0.25; the first ring then has scale 1.2 and alpha 0.5.
      const float age = static_cast<float>(std::fmod(played / 2000 + i / 4.0, 1));
      rings_[i]->setScale(0.8f + 0.8f * age);
      rings_[i]->alpha = 1 - age;
    }
  }

  void end(Phase phase) {
    // The back key, the button and the last frame all lead here; the first one wins.
    if (!view_) return;
    frames_->cancel();
    dialogs_.closeCover(view_);
    view_ = nullptr;
    tellSoon(phase);
    // Both timers are due at the same time and fire in the order in which they were started, so
    // the reward comes before the closing. A cancelled video sends no `closed`.
    if (phase == Phase::reward) tellSoon(Phase::closed);
  }

  const std::string service_;
  const Insets insets_;
  NativeDialogs& dialogs_;
  Ref<Timeline> time_;
  std::function<void(const VideoEvent&)> listener_;
  bool started_ = false, loaded_ = false;
  std::optional<bool> tailored_;

  double begun_ = 0;
  Ref<FrameListener> frames_;
  Ref<Group> view_;
  Ref<Shape> rings_[4], bar_;
  Ref<Text> countdown_;
};

}  // namespace

// Keeps a reference to `dialogs`, which must outlive the video, and a copy of the insets.
std::unique_ptr<RewardedVideo> makeTestVideo(const std::string& service, const Insets& insets,
                                             NativeDialogs& dialogs, const Ref<Timeline>& time) {
  return std::make_unique<TestVideo>(service, insets, dialogs, time);
}

}  // namespace engine
