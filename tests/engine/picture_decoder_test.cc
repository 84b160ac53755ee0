/*
 * Checks that decoding ahead stops at a limit on kept pixels, that asking for a picture gets it
 * past that limit, and that taking or forgetting pictures makes room again.
 */
#include "engine/picture_decoder.h"

#include <gtest/gtest.h>

#include <chrono>

#include "tests/folders.h"

namespace engine {
namespace {

TEST(PictureDecoder, KeepsNoMoreThanFitsUntilPicturesAreWanted) {
  constexpr size_t pixels = 1024 * 1024;
  const std::string folder = folders::resources() + "/images/";
  const std::string files[] = {folder + "reactorBlowImg1@2x.png", folder + "reactorBlowImg2@2x.png",
                               folder + "reactorBlowImg1_theme2@2x.png"};
  // The expectations below rest on this: one picture fits under the limit, two do not.
  static_assert(pixels < PictureDecoder::mostKept && 2 * pixels > PictureDecoder::mostKept);
  PictureDecoder decoder;
  const auto waitFor = [](auto condition) {
    // Polls for up to 2000 * 5 ms, ten seconds, and returns as soon as the condition holds.
    for (int i = 0; i < 2000 && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    return condition();
  };
  for (const std::string& file : files) decoder.start(file, pixels);
  ASSERT_TRUE(waitFor([&] { return decoder.kept() > 0; }));
  // Gives a second picture time to appear, should the limit fail to hold it back.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  EXPECT_EQ(decoder.kept(), pixels) << "the others wait";

  EXPECT_TRUE(waitFor([&] { return decoder.isReady(files[2]); })) << "what is drawn does not";
  EXPECT_EQ(decoder.take(files[2]).width, 1024);
  EXPECT_EQ(decoder.take(files[0]).width, 1024);
  ASSERT_TRUE(waitFor([&] { return decoder.kept() > 0; })) << "there is room for the next one";
  decoder.forget(files[1]);
  EXPECT_TRUE(waitFor([&] { return decoder.kept() == 0; }));
}

}  // namespace
}  // namespace engine
