#!/usr/bin/env python3
"""Makes the small sounds of content/Sound/Audio/FX: paper, wood, dice, a match. Needs oggenc (Debian: vorbis-tools).

Run it after changing a sound below; the files it writes are kept with the sources. Every sound is a list of layers,
each a function of the time in seconds, from silence to silence.
"""
import array, math, pathlib, random, subprocess

RATE = 44100
FOLDER = pathlib.Path(__file__).parent.parent / "content/Sound/Audio/FX"


def noise(at, length, low, high, gain, attack=0.003, curve=3.0, grain=0.0):
    """Air between two frequencies: paper when it is grainy, wind when it isn't."""
    def render(out, rng):
        slow = fast = 0.0
        a, b = (1 - math.exp(-2 * math.pi * f / RATE) for f in (low, high))
        level = 1.0
        for i in range(int(length * RATE)):
            t = i / RATE
            if grain and i % 90 == 0:
                level = 1 - grain + grain * rng.random() ** 3 * 2.5
            white = rng.uniform(-1, 1)
            fast += b * (white - fast)
            slow += a * (fast - slow)
            shape = min(t / attack, 1) * (1 - t / length) ** curve
            out[int(at * RATE) + i] += (fast - slow) * shape * level * gain
    return at + length, render


def knock(at, tone, gain, length=0.12, overtones=(1, 2.76, 5.4)):
    """A thing that is struck: wood with these overtones, metal with long ones."""
    def render(out, rng):
        for number, ratio in enumerate(overtones):
            phase = rng.random() * 6.28
            for i in range(int(length * RATE)):
                t = i / RATE
                fade = math.exp(-t * (6 + 5 * number) / length) * min(t / 0.0008, 1) * (1 - t / length)
                out[int(at * RATE) + i] += math.sin(phase + 2 * math.pi * tone * ratio * t) * fade * gain / (number + 1)
    return at + length, render


def rattle(seed, count, length, tone, gain):
    """Dice: many knocks, quick at first, then fewer and softer."""
    rng = random.Random(seed)
    layers = []
    for i in range(count):
        at = length * (i / count) ** 1.4
        layers.append(knock(at, tone * rng.uniform(0.8, 1.3), gain * (1 - 0.6 * i / count) * rng.uniform(0.5, 1), 0.06))
        layers.append(noise(at, 0.02, 900, 5000, gain * 0.5))
    return layers


def chairs(seed, count, length):
    """Pushed back on stone, nearly at once: each scrapes, and comes to rest."""
    rng = random.Random(seed)
    layers = []
    for _ in range(count):
        at, scrape = length * rng.random() ** 2, rng.uniform(0.35, 0.8)
        low = rng.uniform(120, 320)
        layers.append(noise(at, scrape, low, low * 5, rng.uniform(0.2, 0.6), attack=0.05, curve=0.8, grain=0.9))
        layers.append(knock(at + scrape, rng.uniform(80, 190), rng.uniform(0.1, 0.35), 0.14))
    return layers


METAL = (1, 1.51, 2.33, 3.1)
SOUNDS = {
    "Card": [noise(0, 0.05, 700, 5000, 0.9), knock(0.004, 190, 0.45, 0.07)],
    "Slide": [noise(0, 0.14, 1500, 7000, 0.5, attack=0.05, grain=0.5)],
    "Page": [noise(0, 0.26, 1200, 8000, 0.6, attack=0.11, curve=1.6, grain=0.8), noise(0.2, 0.06, 500, 3000, 0.5)],
    "Unfold": [noise(0, 0.16, 900, 6000, 0.6, attack=0.05, grain=0.9), noise(0.13, 0.28, 500, 4500, 0.7, attack=0.08, grain=0.8),
               knock(0.2, 95, 0.2, 0.2)],
    "Fold": [noise(0, 0.2, 600, 5000, 0.6, attack=0.09, grain=0.8), noise(0.17, 0.05, 400, 2600, 0.9), knock(0.175, 130, 0.4, 0.1)],
    "Dice": rattle(7, 13, 0.75, 620, 0.5),
    "Knock": [knock(0, 92, 0.9, 0.3), knock(0.003, 210, 0.4, 0.12), knock(0.26, 86, 0.6, 0.34)],
    "Match": [noise(0, 0.16, 2500, 9000, 0.7, attack=0.07, curve=1, grain=0.7), noise(0.14, 0.6, 300, 3500, 0.7, attack=0.04, curve=2.2, grain=0.35)],
    "Drop": [knock(0, 540, 0.4, 0.16, (1, 1.5)), knock(0.07, 810, 0.3, 0.2, (1, 1.5))],
    "Step": [knock(0, 74, 0.8, 0.07), noise(0, 0.05, 200, 1400, 0.5), noise(0.05, 0.05, 600, 2600, 0.16, attack=0.02)],
    "WetStep": [noise(0, 0.1, 150, 900, 0.9, attack=0.02), noise(0.04, 0.16, 900, 4200, 0.4, attack=0.05, grain=0.9),
                knock(0.11, 410, 0.12, 0.1, (1, 1.4))],
    "Blow": [knock(0, 68, 0.9, 0.16), noise(0, 0.07, 120, 1100, 0.9, attack=0.002), noise(0.02, 0.1, 500, 2500, 0.2, grain=0.6)],
    "Cut": [noise(0, 0.13, 2200, 9000, 0.6, attack=0.05, curve=1.4), noise(0.1, 0.09, 400, 3600, 0.9, attack=0.004, grain=0.7)],
    "Shot": [noise(0, 0.5, 60, 5200, 1, attack=0.001, curve=5), knock(0, 52, 1, 0.3), noise(0.06, 0.9, 80, 900, 0.35, attack=0.05, curve=2.4)],
    "Splash": [noise(0, 0.3, 300, 3800, 0.8, attack=0.02, grain=0.9), noise(0.1, 0.45, 900, 5200, 0.35, attack=0.1, grain=0.9),
               knock(0.22, 520, 0.14, 0.1, (1, 1.4)), knock(0.33, 690, 0.1, 0.1, (1, 1.4))],
    "Cloth": [noise(0, 0.22, 500, 3600, 0.6, attack=0.09, curve=1.4, grain=0.6), noise(0.16, 0.2, 400, 2800, 0.5, attack=0.06, grain=0.6)],
    "Coins": [knock(0, 2300, 0.3, 0.25, METAL), knock(0.06, 2750, 0.25, 0.25, METAL), knock(0.15, 2100, 0.3, 0.4, METAL), knock(0, 160, 0.3, 0.08)],
    "Chairs": chairs(3, 60, 0.5),
}


def main():
    FOLDER.mkdir(parents=True, exist_ok=True)
    for name, layers in SOUNDS.items():
        rng = random.Random(name)
        out = [0.0] * int((max(end for end, _ in layers) + 0.03) * RATE)
        for _, render in layers:
            render(out, rng)
        loudest = max(map(abs, out))
        samples = array.array("h", (int(value / loudest * 20000) for value in out))
        subprocess.run(["oggenc", "-Q", "--raw", "--raw-rate", str(RATE), "--raw-chan", "1", "-q", "3", "--serial", "1",
                        "-o", FOLDER / f"{name}.ogg", "-"], input=samples.tobytes(), check=True)


main()
