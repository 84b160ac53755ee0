// The nanite shop over the current screen: a video for five nanites and the packs of the store.
#pragma once

#include "options/nanite_store.h"

namespace options {

class ShopPopup : public shell::Shop {
 public:
  explicit ShopPopup(shell::Game& game);
  void initstore() override { store_.start(); }
  void openPopup() override;
  void restoreFromSettings() override;
  void removeShopPopup() override;
  void leave() override;
  bool isOpen() const override { return bool(all_); }

 private:
  struct Button {
    engine::Ref<engine::Group> all;
    engine::Ref<engine::Text> price;
  };
  Button addButton(const std::string& name, const std::string& art, const std::string& icon, float iconScale,
                   float y, engine::Callback action, std::function<bool()> allowed = {});
  void addVideoButton(float y);
  void addPack(int pack, float y);
  void addCloseButton();
  void fitToScreen();
  void showPrices();
  void showVideo(bool canBeWatched);
  void watchVideo();
  void showConnectionInfo();

  shell::Game& game_;
  NaniteStore store_;
  engine::Ref<engine::Timeline> time_;
  engine::Ref<engine::Group> all_, content_;
  engine::Ref<engine::Group> video_;
  bool canWatch_ = false;
  shell::ButtonLock::Hold busy_;  // while the store is asked for a pack, and as a video begins
  engine::Ref<engine::Timer> check_;
  engine::Ref<engine::Text> prices_[packs.size()];
  engine::Ref<engine::Text> connectioninfotext_;
};

}  // namespace options
