#!/usr/bin/env python3
"""Multiplies one property of a level's waves, for balancing.

  campaign/scale_waves.py infofiles/Galaxy_1/System_1/WaveInfo_G1_S1_World5.json --level 3 --from 4 hitpoints 0.9

The file is written back in the layout in which it is easy to read.
"""
import argparse
import json

LINES = [["enemies", "speed", "spawntime", "hitpoints", "deathmoney"],
         ["scorePoints", "colorID", "rotationON", "HP", "BarSpeed", "resistance", "spawnpoint", "waveSpawnTime"]]


def shorten(name, values):
    """One number stands for a list of equal ones."""
    if name == "enemies" or not isinstance(values, list) or values[0] == "any" or len(set(values)) > 1:
        return values
    return values[0]


def wave_text(wave, indent):
    lines = [", ".join(f'"{name}": {json.dumps(shorten(name, wave[name]))}' for name in line if name in wave)
             for line in LINES]
    return f"{indent}{{{lines[0]},\n{indent} {lines[1]}}}"


def level_text(waves, indent=""):
    return f"{indent}[\n" + ",\n".join(wave_text(wave, indent + " ") for wave in waves) + f"\n{indent}]"


def file_text(content):
    if isinstance(content[0], dict):  # a file of one level
        return level_text(content) + "\n"
    return "[\n" + ",\n\n".join(level_text(waves, " ") for waves in content) + "\n]\n"


def scale(values, factor):
    if isinstance(values, list):
        return [scale(value, factor) for value in values]
    return max(1, round(values * factor))


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("file")
    parser.add_argument("--level", type=int, default=1, help="in a file that holds nine")
    parser.add_argument("--from", type=int, default=1, dest="first", help="first wave to change")
    parser.add_argument("--to", type=int, help="last wave to change")
    parser.add_argument("property", choices=["hitpoints", "speed", "spawntime", "deathmoney", "waveSpawnTime"])
    parser.add_argument("factor", type=float)
    options = parser.parse_args()

    with open(options.file) as file:
        content = json.load(file)
    waves = content if isinstance(content[0], dict) else content[options.level - 1]
    for wave in waves[options.first - 1:options.to]:
        wave[options.property] = scale(wave[options.property], options.factor)
    with open(options.file, "w") as file:
        file.write(file_text(content))


if __name__ == "__main__":
    main()
