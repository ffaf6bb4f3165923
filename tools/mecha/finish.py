"""Shows how rare a unit is: common ones have dull primer, rare ones gold trims, glowing seams and a turning halo."""
from math import cos, pi, sin

from solids import lighter, mixed

RARITIES = ["N", "N+", "R", "R+", "SR", "SSR", "UR"]
SIDES = (("Left", -1), ("Right", 1))


def paint(colors, rare):
    """The colours of the plainest units are mixed with that of bare primer."""
    body, second, signal = colors
    if rare == "N":
        return [mixed(body, "#9a938a", 0.3), mixed(second, "#6b665f", 0.35), mixed(signal, "#8a7f75", 0.2)]
    return colors


def finish(s, f, rare, body, second, signal):
    grade = RARITIES.index(rare)
    b, t, w = f.broad, f.tall, f.limb
    upper, lower = 0.54 * f.grown, 0.53 * f.grown
    if grade >= RARITIES.index("SR"):
        gold = mixed(lighter(body, 0.3), "#e8c98a", 0.6)
        for side, x in SIDES:
            s.block("Chest", (x * 0.2 * b, 0.4 * t, 0.14 * b), (0.3 * b, 0.03 * t, 0.06 * b), gold, turn=(0, 0, x * 14))
            s.rod(side + "Forearm", (0, -0.38 * f.arm, 0), (0, -0.42 * f.arm, 0), 0.16 * w, gold, sides=6)
            s.rod(side + "Shin", (0, -0.93 * lower, 0), (0, -0.98 * lower, 0), 0.2 * w, gold, sides=6)
    if grade >= RARITIES.index("SSR"):
        for side, x in SIDES:
            s.block(side + "Leg", (x * 0.13 * w, -0.45 * upper, 0.1 * w), (0.025, 0.5 * upper, 0.03), signal, light=True)
            s.block(side + "Forearm", (x * 0.13 * w, -0.2 * f.arm, 0.08 * w), (0.03, 0.26 * f.arm, 0.03), signal, light=True)
            s.block("Chest", (x * 0.3 * b, 0.2 * t, 0.17 * b), (0.025, 0.24 * t, 0.03), signal, turn=(0, 0, -x * 16),
                    light=True)
    if grade >= RARITIES.index("UR"):
        f.add("Halo", "Back", (0, 0.3 * t, -0.3 * b))
        for i in range(5):
            angle = 2 * pi * i / 5
            out = (cos(angle), sin(angle))
            s.sheet("Halo", [(x * out[0] - y * out[1], x * out[1] + y * out[0], 0) for x,
                             y in ((0.62 * t, -0.06 * t), (0.95 * t, 0), (0.62 * t, 0.06 * t), (0.52 * t, 0))],
                    (0, 0, 0.035), signal if i % 2 else body, light=bool(i % 2))
