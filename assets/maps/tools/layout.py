#!/usr/bin/env python3
"""Lays out the maps: reads plans.txt beside this file, writes the map files, paths.json and the list in README.md.

With --check it writes nothing and names the files that differ from the plans: whoever moves a road in a tile-map
editor puts its bends into the plan as well.

A plan is one line:   map; name; remark; path; path; ...
  map     "1 2 7" (system, world, level) or "random 12"
  path    the bends from the portal to the reactor, each "column,row"

Columns are 10 units wide, rows as high as an equilateral triangle on two columns. A road therefore runs at 0, 60
or 120 degrees, like the ground, when it keeps its row or moves by as many columns as rows. Columns 0 to 24 and rows
0 to 18 lie clear of the buttons and panels.

A path that ends on a bend of an earlier one follows it from there to the reactor.
"""
import json
import math
import sys
from pathlib import Path

LEFT, TOP = 22, 36
COLUMN, ROW = 10, 10 * math.sqrt(3)
LAYERS = ["Waypoints", "Waypoints2", "Waypoints3", "Waypoints4"]
TILE, TILES = 40, (8, 12)  # 320 x 480 units
SYSTEMS = {1: "Sol", 2: "Kepler"}
MAPS = Path(__file__).resolve().parent.parent


def read_path(text, earlier):
    bends = [tuple(float(number) for number in bend.split(",")) for bend in text.split()]
    for (column, row), (next_column, next_row) in zip(bends, bends[1:]):
        if next_row != row and abs(next_row - row) != abs(next_column - column):
            raise ValueError(f"{column:g},{row:g} to {next_column:g},{next_row:g} is not at 0, 60 or 120 degrees")
    if not earlier or bends[-1] == earlier[0][-1]:
        return bends
    for path in earlier:
        if bends[-1] in path:
            return bends + path[path.index(bends[-1]) + 1:]
    raise ValueError(f"the path {text} ends neither at the reactor nor on a bend of an earlier one")


def read_plans():
    for line in (MAPS / "tools/plans.txt").read_text().splitlines():
        if line and not line.startswith("#"):
            key, name, remark, *texts = (field.strip() for field in line.split(";"))
            paths = []
            for text in texts:
                paths.append(read_path(text, paths))
            yield key.split(), name, remark, paths


def place(bend):
    return round(LEFT + COLUMN * bend[0], 1), round(TOP + ROW * bend[1], 1)


def length(path):
    return round(sum(math.dist(place(a), place(b)) for a, b in zip(path, path[1:])))


def map_text(paths):
    """What tile-map editors open: a map of 8 by 12 tiles of 40 units, an empty tile layer, points."""
    shared = '"opacity": 1, "visible": true, "x": 0, "y": 0'
    tiles = ", ".join(["0"] * TILES[0] * TILES[1])
    layers = [f'    {{"id": 1, "name": "Kachelebene1", "type": "tilelayer", {shared}, "width": {TILES[0]}, '
              f'"height": {TILES[1]},\n      "data": [{tiles}]}}']
    object_id = 0
    for layer_id, (layer, path) in enumerate(zip(LAYERS, paths), 2):
        points = []
        for number, (x, y) in enumerate(map(place, path), 1):
            object_id += 1
            points.append(f'      {{"id": {object_id}, "point": true, "x": {x:g}, "y": {y:g}, '
                          f'"properties": [{{"name": "id", "type": "int", "value": {number}}}]}}')
        layers.append(f'    {{"id": {layer_id}, "name": "{layer}", "type": "objectgroup", {shared}, "objects": [\n'
                      + ",\n".join(points) + "\n    ]}")
    return (
        '{\n  "type": "map", "version": "1.8", "orientation": "orthogonal", "renderorder": "right-down",\n'
        f'  "width": {TILES[0]}, "height": {TILES[1]}, "tilewidth": {TILE}, "tileheight": {TILE}, "infinite": false,\n'
        f'  "nextlayerid": {len(paths) + 2}, "nextobjectid": {object_id + 1}, "tilesets": [],\n'
        '  "layers": [\n' + ",\n".join(layers) + "\n  ]\n}\n")


def lay_out():
    """Every file's name and text."""
    files, counts, campaign, random = {}, {}, [], []
    for key, name, remark, paths in read_plans():
        lengths = " / ".join(str(length(path)) for path in paths)
        if key[0] == "random":
            files[f"randommaps/randommap_{key[1]}.json"] = map_text(paths)
            random.append(f"| {key[1]} | {name} | {lengths} |")
            continue
        system, world, level = map(int, key)
        files[f"galaxy_1_system_{system}_world_{world}_level_{level}.json"] = map_text(paths)
        if level == 1:
            campaign += ["", f"### {SYSTEMS[system]}, world {world}", "",
                         "| level | idea | paths | length | how it plays |", "|---|---|---|---|---|"]
        campaign.append(f"| {level} | {name} | {len(paths)} | {lengths} | {remark} |")
        counts.setdefault((system, world), []).append(len(paths))

    rows = [json.dumps({"galaxy": 1, "system": system, "world": world, "paths": paths})
            for (system, world), paths in counts.items()]
    files["paths.json"] = "[\n  " + ",\n  ".join(rows) + "\n]\n"
    introduction = (MAPS / "README.md").read_text().split("\n## Campaign")[0]
    lines = [introduction, "## Campaign", *campaign, "", "## Random maps", "",
             "| map | idea | length |", "|---|---|---|", *random]
    files["README.md"] = "\n".join(lines) + "\n"
    return files


def main():
    changed = {name: text for name, text in lay_out().items()
               if not (MAPS / name).exists() or (MAPS / name).read_text() != text}
    if sys.argv[1:] == ["--check"]:
        sys.exit("These differ from tools/plans.txt: " + ", ".join(changed) if changed else 0)
    for name, text in changed.items():
        (MAPS / name).write_text(text)


if __name__ == "__main__":
    main()
