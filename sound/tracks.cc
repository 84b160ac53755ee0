// The music of the game. Everything that a piece is made of stands here; how it sounds, in instruments.cc.
#include "sound/score.h"

namespace sound {

// The strings of a track must agree in length. In the menu a bar has 4 * 4 = 16 steps and a
// section 4 bars, so 64 steps. Its chords make 8 sections of four symbols, counting each %, its
// layers carry 8 digits, one a section, and the bell's melody adds up to 8 * 64 = 512 steps, rests
// included. The bell's closing .:256 matches its last four digits, all 0. At 80 beats a minute
// this lasts 96 seconds. A further section needs four more chord symbols, another digit in each
// layer and 64 more steps in such long melodies.
const std::vector<Track> tracks = {
    // The menu: wide, calm, a little homesick.
    {.name = "menu",
     .file = "MUSIC/Ordvane_BGM.mp3",
     .beatsPerMinute = 80,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords = "Dm11 % Bbmaj9 %       | Fmaj9 % Cadd9 %  | Dm11 % Bbmaj9 %       | Gm11 % Am7 % |"
               "Bbmaj9 % Fmaj9/A %   | Gm11 % Dm11 %      | Ebmaj7#11 % Bbmaj9 % | Gm11 % A7sus %",
     .layers =
         {{warmPad, -27, "*:32", "87888887", {.lowest = 50, .room = 0.35f, .chorus = 0.5f}},
          {glassPad, -30, "1:16 3:16", "87776786", {.lowest = 69, .echo = 0.2f, .room = 0.5f}},
          {roundBass, -25, "0:14 .:2 0:10 .:2 0:4", "67788887", {.lowest = 33, .room = 0.02f}},
          {pluck,
           -28,
           "1.3. 5.4. 2.4. 6.5. 1.3. 5.7. 6.4. 5.3.",
           "04665750",
           {.lowest = 60, .pan = -0.2f, .echo = 0.5f}},
          {pluck, -28, "...5 ..7. ...6 ..4.", "00045564", {.lowest = 69, .pan = 0.35f, .echo = 0.6f}},
          {softKeys, -28, "*:22 .:2 *:6 .:2", "00506776", {.lowest = 53, .echo = 0.15f, .room = 0.3f}},
          {bell,
           -24,
           "A4:6 D5:6 E5:4 | F5:14 .:2 | D5:6 F5:6 A5:4 | G5:6 F5:10 | A5:6 G5:6 C5:4 | E5:14 .:2 |"
           "D5:6 E5:6 G5:4 | C5:14 .:2 |"
           "A4:6 D5:6 E5:4 | F5:10 E5:2 C5:4 | D5:12 .:4 | A4:6 C5:6 D5:4 |"
           "Bb4:8 D5:8 | A5:8 G5:4 F5:4 | E5:14 .:2 | .:16 | .:256",
           "66770000",
           {.echo = 0.3f, .room = 0.5f}},
          {flute,
           -23,
           ".:256 | F5:10 D5:6 | C5:12 .:4 | A5:8 G5:4 F5:4 | E5:12 C5:4 | D5:6 F5:6 G5:4 | A5:8 Bb5:4 A5:4 |"
           "F5:12 E5:4 | D5:12 .:4 | G5:8 A5:8 | D5:12 .:4 | F5:8 D5:8 | C5:14 .:2 | .:64",
           "00006670",
           {.echo = 0.25f, .room = 0.6f}},
          {kick, -28, "x... .... .... .... x... .... ..x. ....", "00046763", {.room = 0.05f}},
          {shaker, -36, "..x. ..x. ..x. ..xx", "00034540", {.pan = 0.3f}},
          {rim, -36, ".... x... .... ...x .... x... ..x. ....", "00003540", {.pan = -0.3f, .echo = 0.3f}}},
     .heard = -22},

    // The battle: steady and awake, with room for the shots.
    {.name = "battle",
     .file = "mp3_music/Ordvane_BGM_2u.mp3",
     .beatsPerMinute = 108,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords = "Am11 % Fmaj7 %  | Am11 % Dm11 %       | Fmaj9 % Cadd9 % | Am11 % Em7 %          |"
               "Fmaj9 % Gadd9 % | Am11 % Em7 %      | Dm11 % Am11 %     | Bbmaj7#11 % E7sus %  |"
               "Am11 % Fmaj9 % | Cadd9 % Gadd9/B % | Dm11 % Fmaj9 %   | Am11 % E7sus %",
     .layers =
         {{pulseBass, -25, "0..0 ..0. 0..0 .0..", "888880038887", {.lowest = 33, .room = 0.03f}},
          {roundBass, -25, "0:30 .:2", "000000875000", {.lowest = 33, .room = 0.05f}},
          {warmPad, -27, "*:32", "877767886787", {.lowest = 52, .room = 0.35f, .chorus = 0.5f}},
          {pluck, -28, "1.2. 3.5. 4.3. 2.3.", "066500046650", {.lowest = 57, .pan = -0.25f, .echo = 0.35f}},
          {pluck, -28, "5..3 ..4. .2.. 3...", "004566500566", {.lowest = 69, .pan = 0.3f, .echo = 0.5f}},
          {softKeys,
           -28,
           "..*- .... ..*- -... ..*- .... *--- ....",
           "000055000560",
           {.lowest = 55, .pan = 0.15f, .echo = 0.25f}},
          {glassPad, -30, "3:32", "400034676444", {.lowest = 69, .room = 0.5f}},
          {bell,
           -27,
           ".:128 | A5:6 C6:6 E6:4 | .:16 | G5:6 C6:6 D6:4 | E6:10 .:6 | A5:6 C6:6 E6:4 | .:16 | "
           "B5:6 D6:6 G6:4 | E6:10 .:6 | .:512",
           "006600000000",
           {.pan = 0.15f, .echo = 0.35f, .room = 0.4f}},
          {flute,
           -23,
           ".:256 | E5:12 D5:4 | C5:12 .:4 | D5:8 B4:8 | G4:12 .:4 | C5:8 E5:8 | B5:12 A5:4 | G5:14 .:2 | "
           ".:16 | .:128 |"
           "E5:8 C5:8 | D5:12 .:4 | A4:8 C5:8 | G5:12 E5:4 | G5:8 E5:8 | D5:12 .:4 | B4:8 D5:8 | G5:12 .:4 |"
           "F5:8 E5:8 | A5:12 .:4 | G5:8 E5:8 | C5:14 .:2 | .:64",
           "000066006660",
           {.echo = 0.3f, .room = 0.5f}},
          {kick, -28, "x... x... x... x...", "056666025666", {.room = 0.02f}},
          {brush, -32, ".... x... .... x...", "000556004566", {.room = 0.15f}},
          {shaker, -36, "..x. ..x. ..x. .xx.", "456666346666", {.pan = 0.25f}},
          {rim,
           -36,
           "...x .... ..x. .... ...x ..x. .... ..x.",
           "003455443455",
           {.pan = -0.35f, .echo = 0.25f}}},
     .heard = -24},

    // After a battle: warm, the work is done.
    {.name = "end",
     .file = "mp3_music/Ordvane_BGM_3u.mp3",
     .beatsPerMinute = 84,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords =
         "Fmaj9 % Dm11 % | Bbmaj9 % C9sus % | Fmaj9 % Am7 % | Bbmaj9 % C9sus % | Dm11 % Bbmaj9 % | Gm11 % "
         "C9sus %",
     .layers =
         {{softKeys,
           -28,
           "*:6 *:8 .:2 *:6 *:4 *:4 .:2",
           "777766",
           {.lowest = 53, .echo = 0.1f, .room = 0.3f}},
          {warmPad, -27, "*:32", "567787", {.lowest = 48, .room = 0.35f, .chorus = 0.5f}},
          {roundBass, -25, "0:12 0:4 0:14 .:2", "788887", {.lowest = 33, .room = 0.02f}},
          {pluck, -28, "1.3. 4.5. 7.5. 4.3.", "045665", {.lowest = 65, .pan = -0.25f, .echo = 0.5f}},
          {bell,
           -24,
           "C5:6 A4:6 E5:4 | C5:12 .:4 | F5:6 D5:6 C5:4 | A4:12 .:4 | D5:6 F5:6 A5:4 | F5:12 .:4 | G5:8 D5:8 "
           "| C5:12 .:4 | .:256",
           "770000",
           {.echo = 0.3f, .room = 0.45f}},
          {flute,
           -23,
           ".:128 | A5:8 G5:4 E5:4 | C5:12 .:4 | E5:8 G5:8 | A5:4 G5:4 E5:8 | F5:8 D5:8 | C5:6 D5:6 F5:4 | "
           "G5:14 .:2 | .:16 |"
           "A5:8 F5:8 | G5:12 .:4 | D5:8 F5:8 | C6:8 A5:8 | Bb5:8 A5:8 | F5:12 .:4 | G5:8 F5:8 | D5:14 .:2",
           "006666",
           {.echo = 0.25f, .room = 0.5f}},
          {glassPad, -30, "3:32", "665667", {.lowest = 72, .room = 0.5f}},
          {kick, -28, "x... .... ..x. ....", "035554", {.room = 0.05f}},
          {shaker, -36, "..x. ..x. ..x. ..x.", "004555", {.pan = 0.3f}},
          {rim, -36, ".... x... .... x...", "003443", {.pan = -0.2f, .room = 0.3f}}},
     .heard = -22},

    // The menu at the second star: cold light, a slow waltz.
    {.name = "second_menu",
     .file = "MUSIC/Hexmoor_Main_Menu.mp3",
     .beatsPerMinute = 76,
     .stepsPerBeat = 4,
     .beatsPerBar = 3,
     .barsPerSection = 4,
     .chords =
         "Bm11 % Gmaj9 % | Dadd9 % Aadd9/C# % | Em11 % Gmaj7#11 % | Bm11 % F#m7 % | Gmaj9 % Dadd9/F# % |"
         "Em11 % Bm11 % | Cmaj7#11 % Gmaj9 % | Em11 % Aadd9 % | Gmaj9 % F#7sus %",
     .layers = {{glassPad, -30, "*:24", "888778877", {.lowest = 59, .room = 0.5f}},
                {warmPad, -27, "*:24", "667777876", {.lowest = 47, .room = 0.35f, .chorus = 0.6f}},
                {roundBass, -25, "0:10 .:2 0:12", "667787887", {.lowest = 30, .room = 0.03f}},
                {pluck,
                 -28,
                 "1.3. 5.7. 6.4.",
                 "056605760",
                 {.lowest = 59, .pan = -0.2f, .echo = 0.45f, .room = 0.3f}},
                {musicBox,
                 -27,
                 "..7. ..5. ..6.",
                 "400450765",
                 {.lowest = 71, .pan = 0.3f, .echo = 0.5f, .room = 0.4f}},
                {glassHarp,
                 -24,
                 "F#5:8 B4:4 | D5:10 .:2 | B5:8 A5:4 | F#5:10 .:2 | A5:8 F#5:4 | E5:10 .:2 | C#5:8 E5:4 | "
                 "A5:10 .:2 | B4:8 E5:4 | A5:12 | B5:8 A5:4 | F#5:10 .:2 | D5:8 E5:4 | F#5:12 | E5:8 C#5:4 | "
                 "A4:10 .:2 |"
                 "B4:8 D5:4 | A5:10 .:2 | F#5:8 E5:4 | D5:10 .:2 | G5:8 F#5:4 | E5:10 .:2 | D5:8 C#5:4 | "
                 "B4:10 .:2 |"
                 "E5:8 F#5:4 | B5:10 .:2 | A5:8 F#5:4 | D5:10 .:2 | .:96",
                 "556666600",
                 {.echo = 0.2f, .room = 0.6f}},
                {kick, -28, "x... .... ....", "000456650", {.room = 0.1f}},
                {shaker, -36, ".... x... x...", "000345540", {.pan = 0.3f, .room = 0.2f}}},
     .heard = -22,
     .roomTime = 4.5},

    // The battle at the second star: broken rhythm, deep and cool.
    {.name = "second_battle",
     .file = "MUSIC/Hexmoor_Battle.mp3",
     .beatsPerMinute = 100,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords =
         "F#m11 % Dmaj9 %  | F#m11 % Bm11 %     | Dmaj9 % Aadd9 %  | Bm11 % C#m7 %   | F#m11 % Eadd9 % |"
         "Dmaj9 % C#m7 % | Gmaj7#11 % Dmaj9 % | Bm11 % C#7sus %  | F#m11 % Dmaj9 % | Aadd9 % Eadd9/G# % "
         "| Bm11 % C#7sus %",
     .layers =
         {{pulseBass,
           -25,
           "0..0 ..0. .... 0.0. 0..0 ..0. ..0. ....",
           "78887705888",
           {.lowest = 30, .room = 0.03f}},
          {roundBass, -25, "0:30 .:2", "00000087000", {.lowest = 30, .room = 0.05f}},
          {glassPad, -30, "*:32", "87767787677", {.lowest = 61, .room = 0.45f}},
          {warmPad, -27, "*:32", "66667776677", {.lowest = 49, .room = 0.3f, .chorus = 0.6f}},
          {softKeys, -28, "1..3 ..5. 4..2 ..3.", "55660045660", {.lowest = 61, .pan = -0.25f, .echo = 0.35f}},
          {pluck,
           -28,
           "6..5 ..3. .... .... 7..5 ..4. .... ..2.",
           "00456650566",
           {.lowest = 66, .pan = 0.3f, .echo = 0.55f}},
          {bell,
           -27,
           ".:128 | F#5:6 A5:6 C#6:4 | .:16 | E5:6 A5:6 B5:4 | C#6:10 .:6 | F#5:6 B5:6 D6:4 | .:16 | "
           "E5:6 G#5:6 B5:4 | C#6:10 .:6 | .:320 | E5:6 A5:6 C#6:4 | .:16 | G#5:6 B5:6 E6:4 | B5:10 .:6 | "
           ".:64",
           "00660000060",
           {.pan = 0.15f, .echo = 0.35f, .room = 0.4f}},
          {glassHarp,
           -24,
           ".:256 | C#5:12 E5:4 | B5:12 .:4 | F#5:8 E5:8 | B4:12 .:4 | C#5:8 F#5:8 | A5:12 .:4 | G#5:8 E5:8 "
           "| C#5:12 .:4 |"
           "B4:8 F#5:8 | C#5:12 .:4 | E5:8 F#5:8 | A5:12 .:4 | .:64 |"
           "A5:8 E5:8 | F#5:12 .:4 | E5:8 F#5:8 | C#5:12 .:4 | .:128",
           "00006660600",
           {.echo = 0.25f, .room = 0.5f}},
          {kick, -28, "x... ...x ..x. ....", "46666614666", {.room = 0.03f}},
          {brush, -32, ".... .... x... ....", "00466604566", {.room = 0.25f}},
          {shaker, -36, "x.x. x.xx x.x. x.x.", "03455533455", {.pan = 0.3f}},
          {rim, -36, "..x. .x.. .... .x..", "30344444344", {.pan = -0.35f, .echo = 0.3f}}},
     .heard = -24,
     .swing = 0.12f},

    // Mystic mode's menu: a music box in an empty house, friendly ghosts.
    {.name = "mystic_menu",
     .file = "mp3_music/OV_HalloweenBGM_RMX_02.mp3",
     .beatsPerMinute = 92,
     .stepsPerBeat = 4,
     .beatsPerBar = 3,
     .barsPerSection = 4,
     .chords = "Cm % Abmaj7 % | Fm6 % G7 %  | Cm % Ebmaj7 % | Abmaj7 % G7b9 % | Fm % Cm/Eb %  |"
               "Dm7b5 % G7 % | Abmaj7 % Ebmaj7 % | Fm6 % G7b9 % | Cm % Abmaj7 % | Fm6 % G7 %",
     .layers = {{musicBox,
                 -27,
                 "1... 3... 2... 4... 3... 2...",
                 "6666045666",
                 {.lowest = 72, .pan = 0.15f, .echo = 0.25f, .room = 0.45f}},
                {choir, -27, "*:24", "0456787740", {.lowest = 55, .room = 0.5f}},
                {roundBass, -25, "0--- --.. .... 0--- --.. ....", "0577787775", {.lowest = 36, .room = 0.1f}},
                {pluck,
                 -28,
                 ".... *... *... .... *... *...",
                 "0055666650",
                 {.lowest = 55, .pan = -0.25f, .room = 0.35f}},
                {musicBox,
                 -23,
                 ".:96 | G5:8 Eb5:4 | C5:8 D5:4 | D5:8 G5:4 | Bb5:10 .:2 | Ab5:4 G5:4 Eb5:4 | C6:8 G5:4 | "
                 "F5:4 D5:4 B4:4 | G5:10 .:2 |"
                 ".:192 | .:96",
                 "0077000000",
                 {.echo = 0.25f, .room = 0.5f}},
                {glassHarp,
                 -23,
                 ".:192 | C5:8 F5:4 | Ab5:10 .:2 | G5:8 Eb5:4 | C5:10 .:2 | D5:8 F5:4 | Ab5:8 F5:4 | G5:8 "
                 "F5:4 | D5:10 .:2 |"
                 "Eb5:8 C5:4 | G5:10 .:2 | Bb5:8 G5:4 | D5:10 .:2 | C5:8 D5:4 | F5:8 Ab5:4 | G5:8 F5:4 | "
                 "B4:10 .:2 | .:96",
                 "0000666600",
                 {.echo = 0.2f, .room = 0.6f}},
                {glassPad, -30, "1:24", "6555567665", {.lowest = 67, .room = 0.5f}},
                {clockTick, -36, "x... .... x... .... x... ....", "3444455443", {.pan = -0.3f, .room = 0.2f}},
                {deepDrum, -28, "x... .... .... .... .... ....", "0044567640", {.room = 0.25f}}},
     .heard = -22,
     .roomTime = 4},

    // Mystic mode's battle: clocks, a low march, something that hums in the dark.
    {.name = "mystic_battle",
     .file = "mp3_music/Ordvane_ExtraBGM.mp3",
     .beatsPerMinute = 104,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords = "Gm % Ebmaj7 %   | Gm % Cm6 %        | Gm % Bbadd9 %   | Ebmaj7 % D7b9 % | Cm11 % Gm/Bb %   |"
               "Am7b5 % D7 %   | Ebmaj7 % Bbadd9 % | Cm6 % D7b9 %   | Gm % Ebmaj7 %   | Gm/Bb % Cm6 % | "
               "Ebmaj7 % D7 %",
     .layers = {{pulseBass, -25, "0... 0.0. ..0. 0...", "77888806888", {.lowest = 31, .room = 0.05f}},
                {choir, -27, "*:32", "04556787666", {.lowest = 55, .room = 0.45f}},
                {warmPad, -27, "*:32", "77777777777", {.lowest = 46, .room = 0.3f, .chorus = 0.5f}},
                {pluck,
                 -28,
                 "1..2 ..3. 4..3 ..2.",
                 "06660045660",
                 {.lowest = 62, .pan = -0.2f, .echo = 0.3f, .room = 0.25f}},
                {musicBox,
                 -27,
                 "5... ..4. .... 3... .... ..2. 3... ....",
                 "50045564056",
                 {.lowest = 74, .pan = 0.3f, .echo = 0.45f, .room = 0.35f}},
                {musicBox,
                 -25,
                 ".:128 | D5:4 G5:4 Bb5:8 | A5:4 G5:4 D5:8 | D5:4 F5:4 Bb5:8 | .:16 | G5:4 Bb5:4 D6:8 | "
                 "C6:4 Bb5:4 G5:8 | A5:4 F#5:4 C5:8 | .:16 | .:256 |"
                 "D5:4 G5:4 Bb5:8 | A5:4 G5:4 D5:8 | G5:4 Bb5:4 D6:8 | .:16 | D5:4 G5:4 Bb5:8 | "
                 "A5:4 G5:4 D5:8 | C5:4 Eb5:4 A5:8 | .:16 | .:64",
                 "00660000660",
                 {.echo = 0.3f, .room = 0.4f}},
                {glassHarp,
                 -24,
                 ".:256 | G5:8 Eb5:8 | F5:12 .:4 | Bb4:8 D5:8 | G5:12 .:4 | Eb5:8 G5:8 | C5:12 .:4 | F#5:8 "
                 "A5:8 | D5:12 .:4 |"
                 "G5:8 Bb5:8 | D5:12 .:4 | F5:8 D5:8 | C5:12 .:4 | .:256",
                 "00006660000",
                 {.echo = 0.25f, .room = 0.5f}},
                {glassPad, -30, "3:32", "64444575444", {.lowest = 67, .room = 0.5f}},
                {deepDrum, -28, "x... .... ..x. .... x... ..x. .... x...", "66777746777", {.room = 0.15f}},
                {kick, -28, "x... .... x... ....", "04555502555", {.room = 0.03f}},
                {brush, -32, ".... x... .... x...", "00455504555", {.room = 0.2f}},
                {clockTick, -36, "x.x. x.x. x.x. x.x.", "55555555555", {.pan = 0.25f, .room = 0.1f}}},
     .heard = -24,
     .roomTime = 3},

    // The older main menu: a slow voice from far away, over empty fifths.
    {.name = "older_menu",
     .file = "MUSIC/Hexmoor_Main_Menu_normalLoop.mp3",
     .beatsPerMinute = 66,
     .stepsPerBeat = 4,
     .beatsPerBar = 4,
     .barsPerSection = 4,
     .chords = "Em11 % Cmaj9 % | Gadd9 % Dadd9 % | Em11 % Am11 % | Cmaj9 % Bm7 %",
     .layers = {{glassPad, -29, "*:32", "7788", {.lowest = 59, .room = 0.5f}},
                {warmPad, -28, "*:32", "6677", {.lowest = 47, .room = 0.4f, .chorus = 0.5f}},
                {roundBass, -26, "0:28 .:4", "6777", {.lowest = 28, .room = 0.1f}},
                {bell,
                 -29,
                 "1... .... 4... .... 3... .... 5... ....",
                 "5056",
                 {.lowest = 71, .echo = 0.5f, .room = 0.5f}},
                {glassHarp,
                 -24,
                 ".:64 | B4:12 D5:4 | A4:14 .:2 | F#4:8 A4:8 | D5:14 .:2 | G5:8 F#5:8 | B4:14 .:2 | "
                 "C5:8 E5:8 | A4:14 .:2 | .:64",
                 "0660",
                 {.echo = 0.3f, .room = 0.6f}},
                {deepDrum, -30, "x... .... .... .... .... .... ..x. ....", "0456", {.room = 0.4f}}},
     .heard = -23,
     .roomTime = 5},
};

}  // namespace sound
