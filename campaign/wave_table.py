#!/usr/bin/env python3
"""Prints for each level what its waves ask of the player and what the player can have bought by then.

"needs" is the damage per second that kills a wave while it passes the defence, on normal difficulty; "has" is
what the rings paid out so far buy. The last columns show the hardest wave. Around 0.5 is easy, above 1 takes
clever building, slow rings or special weapons.
"""
import json
import pathlib

ROOT = pathlib.Path(__file__).parent.parent
REACH = 220  # units of path that a defence covers


def load(name):
    return json.loads((ROOT / name).read_text())


def every(wave, name, missing=0):
    values = wave.get(name, missing)
    return values if isinstance(values, list) else [values] * len(wave["enemies"])


def damage_per_ring(weapons):
    """Of laser, rocket launcher and gatling gun, over all their levels."""
    rates = []
    for name, share in (("weapon2", 1), ("weapon3", 1), ("weapon5", 0.5)):  # a gatling shot hits twice for a quarter
        weapon = weapons[name]
        paid = weapon["costs"]
        for level, damage in enumerate(weapon["damage"]):
            paid += weapon["upgradeCosts"][level - 1] if level else 0
            rates.append(share * damage / weapon["shootFrequency"][level] * 1000 / paid)
    return sum(rates) / len(rates)


def needs(wave):
    hitpoints = [value * 0.85 for value in every(wave, "hitpoints")]
    passing = sum((speed + 10) * value for speed, value in zip(every(wave, "speed"), hitpoints)) / sum(hitpoints)
    return sum(hitpoints) / (sum(every(wave, "spawntime")[1:]) / 1000 + passing * REACH / 2000)


def levels():
    for system, worlds in ((1, 10), (2, 3)):
        folder = f"infofiles/Galaxy_1/System_{system}/"
        for world in range(1, worlds + 1):
            name = f"_G1_S{system}_World{world}"
            for level, setup in enumerate(load(folder + f"WorldInfo{name}.json"), 1):
                if system == 2:
                    waves = load(folder + f"World{world}/WaveInfo{name}_Level{level}.json")
                elif world == 9:
                    waves = load(f"assets/autolevels/G1_S1_W9_L{level}.json")
                else:
                    waves = load(folder + f"WaveInfo{name}.json")[level - 1]
                yield f"{'Sol' if system == 1 else 'Kepler'} {world}-{level}", setup, waves


def main():
    rate = damage_per_ring(load("infofiles/weapons.json"))
    print(f"{'level':<12}{'waves':>6}{'enemies':>8}{'minutes':>8}{'rings':>7}{'hardest':>8}{'needs':>7}{'has':>6}{'ratio':>7}")
    for name, setup, waves in levels():
        rings = setup["startmoney"] + 8
        hardest = (0, 0, 0, 0)
        for number, wave in enumerate(waves, 1):
            need, has = needs(wave), rings * rate
            hardest = max(hardest, (need / has, number, need, has))
            rings += sum(every(wave, "deathmoney"))
        ratio, number, need, has = hardest
        enemies = sum(len(wave["enemies"]) for wave in waves)
        minutes = sum(wave["waveSpawnTime"] for wave in waves) / 60000
        print(f"{name:<12}{len(waves):>6}{enemies:>8}{minutes:>8.1f}{rings:>7}{number:>8}{need:>7.0f}{has:>6.0f}{ratio:>7.2f}")


if __name__ == "__main__":
    main()
