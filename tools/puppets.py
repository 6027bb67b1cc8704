#!/usr/bin/env python3
"""Moves the paper puppets of content/Charator: draws the frames of every movement, and lists them in the templates.

    tools/puppets.py [NAME...]      all puppets, or these

A puppet is one picture, content/Charator/NAME/_puppet.svg. Each group in it is a piece of paper, drawn around its own
joint and facing right; later ones lie in front:

    <g id="shin" data-on="thigh" data-at="0 26" data-foot="-4 29 9 29">

hangs from the thigh at this point, and may stand on the ground with those two. `data-upright` hangs straight down
whatever the arm does. Of the picture itself, `data-size` is how large the figure stands, `data-head` the portrait beside
what it says, `data-moves` the kind of its movements below, and `data-steps` the sound of its feet, if not the common one.

The frames borrow the pieces, so a puppet can be repainted without running this again; run it after changing joints or
movements. The files it writes are kept with the sources.
"""
import json, math, pathlib, sys, xml.etree.ElementTree as xml

CHARACTERS = pathlib.Path(__file__).parent.parent / "content/Charator"
WIDTH, HEIGHT, GROUND = 112, 124, 120
SVG = "{http://www.w3.org/2000/svg}"


def person(lean=0, head=0, arm=0, elbow=10, arm2=0, elbow2=10, leg=0, knee=0, leg2=0, knee2=0, x=0):
    """Degrees: forwards is positive, knees bend backwards. The second ones are those in the back."""
    return dict(body=lean, head=head, arm=arm, forearm=elbow, arm2=arm2, forearm2=elbow2,
                thigh=leg, shin=-knee, thigh2=leg2, shin2=-knee2, x=x)


def steps(stride, lift, lean, elbow, count=6):
    """One pace with each leg. A leg bends while it swings forwards."""
    frames = []
    for i in range(count):
        a = 2 * math.pi * i / count
        swing = math.cos(a) * stride
        frames.append(person(lean=lean, arm=-swing * .8, elbow=elbow, arm2=swing * .8, elbow2=elbow,
                             leg=swing, knee=6 + lift * max(0, -math.sin(a)),
                             leg2=-swing, knee2=6 + lift * max(0, math.sin(a))))
    return frames


def cat(body=0, head=0, tail=0, front=0, front2=0, back=0, back2=0, x=0):
    return dict(body=body, head=head, tail=tail, front=front, front2=front2, back=back, back2=back2, x=x)


def cat_steps(stride):
    return [cat(head=i % 2 * 2, tail=12 * math.cos(a), front=stride * math.cos(a), front2=-stride * math.cos(a),
                back=-stride * math.cos(a + .6), back2=stride * math.cos(a + .6))
            for i, a in enumerate(math.pi / 2 * i for i in range(4))]


FALL = [person(lean=12, head=18, arm=8, arm2=-4, leg=34, knee=72, leg2=24, knee2=60),
        person(lean=30, head=30, arm=4, arm2=-6, leg=26, knee=116, leg2=14, knee2=104),
        person(lean=74, head=28, arm=58, elbow=18, arm2=76, elbow2=10, leg=38, knee=128, leg2=30, knee2=120, x=-10)]
CAT_FALL = [cat(body=4, head=-16, front=24, front2=16, back=20, back2=12, tail=-20),
            cat(body=0, head=-34, front=78, front2=70, back=80, back2=72, tail=-48)]

# Seconds for a frame, and the frames. A number repeats an earlier frame of the same movement.
MOVES = {
    "person": {
        "idle": (.36, [person(arm=3, arm2=-3, leg=3, leg2=-4),
                       person(lean=1, head=1, arm=4, elbow=12, arm2=-2, elbow2=12, leg=4, knee=2, leg2=-3, knee2=1),
                       person(lean=2, head=2, arm=5, elbow=14, arm2=-1, elbow2=13, leg=5, knee=4, leg2=-3, knee2=3), 1]),
        "battle_idle": (.3, [person(lean=6, arm=34, elbow=78, arm2=50, elbow2=62, leg=24, knee=22, leg2=-18, knee2=10),
                             person(lean=8, head=2, arm=30, elbow=84, arm2=46, elbow2=68, leg=27, knee=28, leg2=-18, knee2=14)]),
        "move": (.13, steps(25, 40, 2, 14)),
        "run": (.085, steps(42, 78, 13, 76)),
        "attack": (.12, [person(lean=-8, arm=-62, elbow=70, arm2=46, elbow2=50, leg=12, knee=14, leg2=-16, knee2=12, x=-4),
                         person(lean=20, head=-10, arm=92, elbow=2, arm2=-30, elbow2=40, leg=40, knee=34, leg2=-30, knee2=4, x=5),
                         1, person(lean=9, arm=56, elbow=52, arm2=20, elbow2=54, leg=28, knee=26, leg2=-20, knee2=8, x=2)]),
        "hit": (.16, [person(lean=-20, head=-16, arm=28, elbow=34, arm2=42, elbow2=30, leg=16, knee=8, leg2=-14, knee2=24, x=-5), 0]),
        "sit": (.5, [person(lean=-3, head=2, arm=26, elbow=52, arm2=32, elbow2=46, leg=84, knee=80, leg2=78, knee2=72) | {"skirt": 62}]),
        "death": (.2, FALL),
        "coma": (.5, FALL[-1:]),
    },
    "cat": {
        "idle": (.45, [cat(), cat(tail=10, head=2), cat(tail=20, head=3), 1]),
        "battle_idle": (.2, [cat(body=-6, head=8, tail=34, front=8, back=-8), cat(body=-7, head=10, tail=42, front=9, back=-9)]),
        "move": (.12, cat_steps(24)),
        "run": (.08, cat_steps(44)),
        "attack": (.12, [cat(body=8, head=-4, tail=10, front=-8, back=14, x=-3), cat(body=-24, head=14, tail=30, front=80, front2=56, back=4, x=4), 1]),
        "hit": (.16, [cat(body=-10, head=-14, tail=44, front=20, front2=12, back=10, x=-4), 0]),
        "death": (.2, CAT_FALL),
        "coma": (.5, CAT_FALL[-1:]),
    },
}


def numbers(text):
    return [float(n) for n in text.split()]


def points(text):
    values = numbers(text)
    return list(zip(values[::2], values[1::2]))


def turned(x, y, angle):
    c, s = math.cos(math.radians(angle)), math.sin(math.radians(angle))
    return x * c - y * s, x * s + y * c


def draw(pieces, pose):
    """The pieces as they hang, the whole figure on the ground."""
    by_name = {piece.get("id"): piece for piece in pieces}

    def place(name):
        if name is None:
            return 0, 0, 0
        piece = by_name[name]
        x, y, angle = place(piece.get("data-on"))
        dx, dy = turned(*numbers(piece.get("data-at", "0 0")), angle)
        # What hangs goes forwards against the clock, what stands up with it.
        turn = pose.get(name, 0) * (1 if name in ("body", "head") else -1)
        return x + dx, y + dy, 0 if "data-upright" in piece.attrib else angle + turn

    places = {name: place(name) for name in by_name}
    lowest = max(places[name][1] + turned(*foot, places[name][2])[1]
                 for name, piece in by_name.items() for foot in points(piece.get("data-foot", "")))
    out = []
    for name, (x, y, angle) in places.items():
        turn = f" rotate({angle:.1f})" if round(angle, 1) else ""
        out.append(f'<use href="_puppet.svg#{name}" transform="translate({WIDTH / 2 + x + pose["x"]:.1f} '
                   f'{GROUND + y - lowest:.1f}){turn}"/>')
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}">\n'
            '  <use href="#puppet" stroke="#a07a4c" stroke-width="1.6" stroke-linejoin="round"/>\n'
            '  <g id="puppet">\n    ' + "\n    ".join(out) + "\n  </g>\n</svg>\n")


def make(folder):
    puppet = xml.parse(folder / "_puppet.svg").getroot()
    pieces = puppet.findall(SVG + "g")
    for old in folder.glob("*_[0-9].svg"):
        old.unlink()
    animations, known = [], {}
    for key, (seconds, frames) in MOVES[puppet.get("data-moves", "person")].items():
        sprites = []
        for i, frame in enumerate(frames):
            if isinstance(frame, int):
                sprites.append(sprites[frame])
                continue
            picture = draw(pieces, frame)
            if picture not in known:
                known[picture] = f"Charator/{folder.name}/{key}_{i}"
                (folder / f"{key}_{i}.svg").write_text(picture)
            sprites.append(known[picture])
        animations.append({"Key": key, "IntervalTime": seconds, "Sprites": sprites})
    (folder / "sprites.json").write_text(json.dumps(
        {"*": {"IsTogether": True, "PixelsPerUnit": 160, "Pivot": [0.5, round(1 - GROUND / HEIGHT, 4)]}}) + "\n")
    write_template(folder.name, puppet, animations)


def layout(keys, width, height):
    """Where effects, bubbles and fingers find the figure during these movements."""
    return {"AnimKeys": keys, "HeadPos": [0, height, 0], "CenterPos": [0, round(height / 2, 2), 0], "BasePos": [0, 0, 0],
            "Col_Center": [0, height / 2, 0], "Col_Size": [width, height, 0.2],
            "Shadow_Pos": [0, 0, 0], "Shadow_Size": [round(width * 2.5, 2), 1, 1]}


def write_template(name, puppet, animations):
    width, height = (round(n / 80, 2) for n in numbers(puppet.get("data-size")))
    keys = [animation["Key"] for animation in animations]
    lying = ["death", "coma"]
    model = {
        "Name": f"Model_{name}", "Template": "Charator/Common/Puppet",
        "BoxCollider": {"Center": [0, height / 2, 0], "Size": [width, height, 0.2]},
        "RoleModel": {"PointPosDatas": [layout([key for key in keys if key not in lying], width, height),
                                        layout(lying, width * 2, round(height * .45, 2))]},
        "Children": [{"Name": "Scale", "Children": [
            {"Name": "Sprite_Shadow", "Transform": {"Scale": [round(width * 2.5, 2), 1, 1]}},
            {"Name": "Sprite_Render", "SpriteRenderer": {"Sprite": animations[0]["Sprites"][0]},
             "PlaySpriteAnimation": {"AnimationList": animations}},
            {"Name": "Trans_Head", "Transform": {"Position": [0, height, 0]}},
            {"Name": "Trans_Center", "Transform": {"Position": [0, height / 2, 0]}},
            {"Name": "Trans_Front", "Transform": {"Position": [width / 2, height / 2, 0]}},
            {"Name": "Trans_Back", "Transform": {"Position": [-width / 2, height / 2, 0]}}]}],
    }
    if puppet.get("data-steps") is not None:
        model["RoleModel"]["MoveStates"] = steps(puppet.get("data-steps"))
    if puppet.get("data-head"):
        model["RoleModel"]["HeadIcons"] = [{"Icon": "UI/Textures/Icon/HeadIcon/" + puppet.get("data-head")}]
    (CHARACTERS / f"Prefabs/Model_{name}.json").write_text(printed(model) + "\n")


def steps(sound):
    """How its feet are heard, where that isn't as everybody's."""
    sound = {"AudioData": {"AudioRes": "Sound/Audio/FX/" + sound, "Volume": 0.35}} if sound else {}
    return [{"MoveType": kind, "MoveSound": {"IntervalTime": seconds, **sound}} for kind, seconds in (("Walk", 0.39), ("Run", 0.26))]


def printed(value, indent=""):
    """JSON with short things on one line."""
    line = json.dumps(value)
    if len(indent) + len(line) <= 118 or not isinstance(value, (dict, list)):
        return line
    inner = indent + "  "
    if isinstance(value, dict):
        rows = [f"{inner}{json.dumps(key)}: {printed(entry, inner)}" for key, entry in value.items()]
    else:
        rows = [inner + printed(entry, inner) for entry in value]
    ends = "{}" if isinstance(value, dict) else "[]"
    return ends[0] + "\n" + ",\n".join(rows) + "\n" + indent + ends[1]


if __name__ == "__main__":
    (CHARACTERS / "Prefabs").mkdir(exist_ok=True)
    for puppet in sorted(CHARACTERS.glob("*/_puppet.svg")):
        if len(sys.argv) == 1 or puppet.parent.name in sys.argv[1:]:
            make(puppet.parent)
