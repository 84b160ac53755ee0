#pragma once

#include <string>

namespace shell {

class Game;
struct BattleWay;

// Relay, splash and the question about tailored ads.
void registerScenes(Game& game);

// A kind of battle becomes known: its card, and the hop from there to the scene `battle`.
void registerBattleWay(Game& game, const std::string& battle, BattleWay way);

}  // namespace shell
