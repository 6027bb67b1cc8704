#!/usr/bin/env python3
"""Makes the music of content/Sound/Audio/BGM. Needs oggenc (Debian: vorbis-tools).

Run it after changing a piece below; the files it writes are kept with the sources. A piece is a list of layers on a
ring: whatever sounds beyond the end goes on at the beginning, so that it never stops and never clicks.
"""
import array, math, pathlib, random, subprocess, sys

RATE = 24000
FOLDER = pathlib.Path(__file__).parent.parent / "content/Sound/Audio/BGM"
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def hertz(name):
    """"Bb3", "C#4": letter, perhaps a sign, octave."""
    step = NOTES[name[0]] + name.count("#") - name[1:].count("b") + 12 * int(name[-1])
    return 440 * 2 ** ((step - 57) / 12)


class Ring:
    def __init__(self, seconds):
        self.size = int(seconds * RATE)
        self.left, self.right = [0.0] * self.size, [0.0] * self.size

    def add(self, at, samples, gain, side=0.0):
        """Side: -1 is left, 1 is right."""
        l, r = gain * math.sqrt((1 - side) / 2), gain * math.sqrt((1 + side) / 2)
        left, right, size, i = self.left, self.right, self.size, int(at * RATE) % self.size
        for sample in samples:
            left[i] += sample * l
            right[i] += sample * r
            i = i + 1 if i + 1 < size else 0


def sine(frequency, count, phase=0.0):
    w = 2 * math.pi * frequency / RATE
    k, a, b = 2 * math.cos(w), math.sin(phase - w), math.sin(phase - 2 * w)
    for _ in range(count):
        a, b = k * a - b, a
        yield a


def felt(name, length=5.0):
    """A piano with cloth between the hammers and the strings."""
    frequency, count = hertz(name), int(length * RATE)
    out = [0.0] * count
    for number, level in ((1, 1), (2, 0.38), (3, 0.16), (4, 0.05)):
        stretched = frequency * number * math.sqrt(1 + 0.0004 * number * number)
        if stretched > RATE * 0.4:
            break
        fade, shape = math.exp(-(0.55 + 0.5 * number) * (frequency / 220) ** 0.4 / RATE), level
        for i, value in enumerate(sine(stretched, count)):
            out[i] += value * shape
            shape *= fade
    rise = int(0.012 * RATE)
    for i in range(rise):
        out[i] *= i / rise
    end = int(0.4 * RATE)
    for i in range(end):
        out[-1 - i] *= i / end
    return out


def reed(name, length, rise=1.6):
    """A harmonium in the next room."""
    frequency, count = hertz(name), int(length * RATE)
    out = [0.0] * count
    for number, level, beat in ((1, 1, 0.17), (1, 0.8, -0.21), (2, 0.3, 0.3), (3, 0.12, -0.4)):
        for i, value in enumerate(sine(frequency * number + beat, count, number + beat)):
            out[i] += value * level
    edge = min(int(rise * RATE), count // 2)
    for i in range(edge):
        shape = math.sin(math.pi / 2 * i / edge) ** 2
        out[i] *= shape
        out[-1 - i] *= shape
    return out


def air(rng, length, low, high):
    """Swells and goes: water at the steps, or a draught under the door."""
    a, b = (1 - math.exp(-2 * math.pi * f / RATE) for f in (low, high))
    slow = fast = softer = 0.0
    count = int(length * RATE)
    for i in range(count):
        fast += b * (rng.uniform(-1, 1) - fast)
        softer += b * (fast - softer)
        slow += a * (softer - slow)
        yield (softer - slow) * math.sin(math.pi * (i / count) ** 0.7) ** 2


def crackle(rng):
    """One spark in the stove."""
    count = rng.randint(20, 160)
    return [rng.uniform(-1, 1) * (1 - i / count) ** 3 for i in range(count)]


def room(channel, delays, wet):
    """An empty stone room around it. Twice around the ring, so that the end is heard in the beginning."""
    size = len(channel)
    out = [0.0] * size
    for delay in delays:
        line, at, damped = [0.0] * delay, 0, 0.0
        for turn in (0, 1):
            for i in range(size):
                echo = line[at]
                damped += 0.35 * (echo - damped)
                line[at] = channel[i] + damped * 0.84
                at = at + 1 if at + 1 < delay else 0
                if turn:
                    out[i] += echo
    return [dry + wet * echo / len(delays) for dry, echo in zip(channel, out)]


def title():
    """A waltz too slow to dance to. The last question is never answered; the first note answers it."""
    beat, rng = 1.12, random.Random(1871)
    ring = Ring(16 * 3 * beat)
    chords = ["D2 D3 A3", "D2 D3 A3", "Bb1 D3 F3", "F2 C3 A3", "G1 D3 Bb3", "D2 F3 A3", "A1 E3 G3", "A1 E3 A3",
              "D2 D3 A3", "C2 E3 G3", "Bb1 D3 F3", "F2 C3 F3", "G1 D3 G3", "Bb1 D3 E3", "A1 D3 E3", "A1 C#3 E3"]
    tune = [(0, "A4"), (2, "F4"), (3, "E4"), (5, "D4"), (6, "F4"), (8, "D4"), (9, "C4"), (12, "Bb4"), (14, "A4"), (15, "F4"),
            (17, "D4"), (18, "E4"), (24, "A4"), (26, "D5"), (27, "C5"), (29, "G4"), (30, "F4"), (32, "D4"), (33, "A4"),
            (36, "Bb4"), (38, "G4"), (39, "E4"), (41, "F4"), (42, "D4"), (45, "C#4")]
    for bar, chord in enumerate(chords):
        bass, *upper = chord.split()
        at = bar * 3 * beat
        ring.add(at, felt(bass, 5), 0.5, -0.2)
        for i, name in enumerate(upper):
            ring.add(at + (1 + i) * beat + rng.uniform(0, 0.03), felt(name, 3), 0.13, 0.2)
        if bar % 2 == 0:
            ring.add(at - 0.8, reed(bass, 6 * beat + 1.6, 2.4), 0.13)
            ring.add(at - 0.8, reed(upper[0], 6 * beat + 1.6, 2.8), 0.05, 0.4)
    for when, name in tune:
        ring.add(when * beat + rng.uniform(0, 0.05), felt(name, 5), 0.34, 0.1)
    for wave in range(9):
        ring.add(wave * ring.size / RATE / 9 + rng.uniform(0, 1.5), air(rng, rng.uniform(4, 6.5), 160, 700), 0.7, rng.uniform(-0.7, 0.7))
    return ring


def hall():
    """The same people, indoors: the tune's first notes, a stove, and a great deal of time."""
    beat, rng = 1.5, random.Random(23)
    ring = Ring(8 * 4 * beat)
    chords = ["F2 C3 A3", "D2 A2 F3", "Bb1 F3 D3", "C2 G2 E3", "F2 C3 A3", "A1 E3 C3", "Bb1 D3 F3", "C2 Bb2 E3"]
    tune = [(0, "C4"), (3, "A3"), (6, "F4"), (9, "D4"), (10, "C4"), (13, "G3"), (16, "A4"), (19, "F4"), (21, "E4"), (25, "D4"), (28, "C4")]
    for bar, chord in enumerate(chords):
        for i, name in enumerate(chord.split()):
            ring.add(bar * 4 * beat - 1, reed(name, 4 * beat + 2, 2), 0.15 if i == 0 else 0.06, 0.3 * (i - 1))
        ring.add(bar * 4 * beat, felt(chord.split()[0], 5), 0.3, -0.2)
    for when, name in tune:
        ring.add(when * beat + rng.uniform(0, 0.06), felt(name, 5), 0.28, 0.15)
    for _ in range(70):
        ring.add(rng.uniform(0, ring.size / RATE), crackle(rng), rng.uniform(0.01, 0.07), 0.5)
    for draught in range(4):
        ring.add(draught * 12 + rng.uniform(0, 4), air(rng, 8, 90, 380), 0.4, -0.5)
    return ring


def lowstreet():
    """Outdoors, and nearly nothing: water at the steps, a reed for the fog, and now and then a bar of the waltz from below."""
    beat, rng = 1.3, random.Random(61)
    ring = Ring(20 * 3 * beat)
    for bar, chord in ((0, "D2 A2"), (4, "D2 F2"), (8, "Bb1 F2"), (12, "G1 D2"), (16, "A1 E2")):
        for i, name in enumerate(chord.split()):
            ring.add(bar * 3 * beat, reed(name, 4 * 3 * beat + 3, 4), 0.16 if i == 0 else 0.07, 0.4 * (2 * i - 1))
    tune = [(3, "A3"), (5, "F3"), (6, "E3"), (21, "D4"), (23, "C4"), (24, "A3"), (39, "Bb3"), (41, "A3"), (42, "F3"), (44, "D3"), (54, "C#3")]
    for when, name in tune:
        ring.add(when * beat + rng.uniform(0, 0.08), felt(name, 5), 0.2, 0.5)
    for wave in range(15):
        ring.add(wave * ring.size / RATE / 15 + rng.uniform(0, 2), air(rng, rng.uniform(4, 7), 170, 760), 0.8, rng.uniform(-0.8, 0.8))
    return ring


def supper():
    """The waltz as those below hear it: whole at last, slow with water, and everybody keeps the time with a spoon."""
    beat, rng = 1.5, random.Random(1103)
    ring = Ring(12 * 3 * beat)
    chords = ["F2 C3 A3", "D2 A2 F3", "Bb1 F2 D3", "F2 C3 A3", "G1 D3 Bb3", "D2 A2 F3", "C2 G2 E3", "C2 Bb2 E3", "F2 A2 C3", "Bb1 F2 D3",
              "G1 D3 Bb3", "C2 G2 E3"]
    tune = [(0, "A3"), (2, "F3"), (3, "F4"), (5, "D4"), (6, "D4"), (9, "C4"), (12, "Bb3"), (14, "D4"), (15, "A3"), (18, "G3"), (20, "E3"),
            (24, "C4"), (26, "F4"), (27, "D4"), (30, "Bb3"), (32, "G3"), (33, "E4")]
    for bar, chord in enumerate(chords):
        at = bar * 3 * beat
        for i, name in enumerate(chord.split()):
            ring.add(at - 1, reed(name, 3 * beat + 2.5, 2.2), 0.15 if i == 0 else 0.07, 0.4 * (i - 1))
        ring.add(at, felt(chord.split()[0], 5), 0.34, -0.2)
        for spoon in range(3):
            ring.add(at + (1 + spoon % 2) * beat + rng.uniform(0, 0.09), felt("A5", 0.4), 0.035, rng.uniform(-0.8, 0.8))
    for when, name in tune:
        ring.add(when * beat + rng.uniform(0, 0.07), felt(name, 5), 0.3, 0.1)
    for wave in range(8):
        ring.add(wave * ring.size / RATE / 8 + rng.uniform(0, 2), air(rng, rng.uniform(5, 8), 60, 260), 1.0, rng.uniform(-0.6, 0.6))
    return ring


def battle():
    """The waltz loses its patience: two beats in the bass where three belong, and chairs drawn back on the off beat."""
    beat, rng = 0.46, random.Random(1926)
    ring = Ring(32 * 4 * beat)
    roots = ["D2", "D2", "F2", "E2", "D2", "D2", "Bb1", "A1"]
    for bar in range(32):
        at, root = bar * 4 * beat, roots[bar // 4 % 8]
        for step, gain in ((0, 0.5), (1.5, 0.22), (2, 0.36), (3.5, 0.2)):
            ring.add(at + step * beat, felt(root, 1.6), gain, -0.15)
        if bar % 4 == 0:
            ring.add(at, reed(root, 16 * beat + 0.6, 0.9), 0.12, -0.4)
            ring.add(at, reed("A3" if bar % 8 else "Bb3", 16 * beat + 0.6, 1.5), 0.045, 0.4)
        ring.add(at + 3 * beat, air(rng, 0.5, 300, 1500), 1.1, 0.5)
    tune = [(0, "A4"), (3, "F4"), (5, "E4"), (16, "D4"), (19, "F4"), (22, "E4"), (32, "C5"), (35, "A4"), (37, "F4"), (48, "E4"), (53, "C#4"),
            (64, "A4"), (67, "F4"), (69, "D4"), (80, "D5"), (83, "C5"), (86, "A4"), (96, "Bb4"), (99, "G4"), (102, "E4"), (112, "C#4"), (118, "E4")]
    for when, name in tune:
        ring.add(when * beat, felt(name, 2.5), 0.24, 0.25)
    return ring


def write(name, ring):
    left = room(ring.left, (1193, 1481, 1777, 2003), 0.5)
    right = room(ring.right, (1249, 1523, 1693, 2087), 0.5)
    loudest = max(max(map(abs, left)), max(map(abs, right)))
    samples = array.array("h", (int(value / loudest * 15000) for pair in zip(left, right) for value in pair))
    FOLDER.mkdir(parents=True, exist_ok=True)
    subprocess.run(["oggenc", "-Q", "--raw", "--raw-rate", str(RATE), "--raw-chan", "2", "-q", "1", "--serial", "1",
                    "-o", FOLDER / f"{name}.ogg", "-"], input=samples.tobytes(), check=True)


PIECES = {"Title": title, "Hall": hall, "bgm_lowstreet": lowstreet, "bgm_supper": supper, "bgm_battle": battle}
for name in sys.argv[1:] or PIECES:
    write(name, PIECES[name]())
