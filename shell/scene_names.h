// The game's scenes by name.
#pragma once

namespace shell::scene {

inline constexpr char splash[] = "vekterrascreen";
inline constexpr char consent[] = "datenschutzscreen";  // may data be used for tailored ads?
inline constexpr char relay[] = "loadnextscene";  // drops every cached scene on the way to the next
inline constexpr char mainMenu[] = "newmainmenu";  // title screen and campaign map
inline constexpr char hyperdrive[] = "hyperdrivescreen";  // from one star system to the other
inline constexpr char card[] = "textscreen";  // tells about the level that follows
inline constexpr char hop[] = "loadplaynow";  // from the card to the battle
inline constexpr char battle[] = "level";
inline constexpr char settings[] = "settingsscreen";
inline constexpr char difficulty[] = "difficultyscreen";
inline constexpr char language[] = "languagescreen";
inline constexpr char news[] = "urlscreen";
inline constexpr char modes[] = "specialmodesscreen";  // casual, endless and downloaded levels
inline constexpr char casual[] = "casualplayscreen";  // any campaign map
inline constexpr char download[] = "creatormodescreen";  // levels from an address
inline constexpr char levelCreator[] = "levelcreator.levelcreatorscreen";  // its home

}  // namespace shell::scene
