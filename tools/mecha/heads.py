"""Heads and what is carried on the back. Each must be recognisable in a picture of forty pixels."""
from solids import lighter, mixed

SIDES = (("Left", -1), ("Right", 1))


def head(s, f, body, second, signal):
    r = 0.17 * f.tall * (1.12 if f.school == "ROCK" else 1)  # half its height
    dark = mixed(second, "#10131a", 0.5)
    kind = f.look["head"]

    def eyes(y=0.95, z=0.72, wide=1.0):
        for _, x in SIDES:
            s.block("Head", (x * 0.36 * r * wide, y * r, z * r), (0.42 * r * wide, 0.17 * r, 0.2 * r), signal, top=(0.8, 1),
                    turn=(0, 0, x * 10), light=True)

    if kind == "beak":
        s.block("Head", (0, 0.95 * r, 0), (1.1 * r, 1.3 * r, 1.3 * r), body, top=(0.5, 0.8), bottom=(0.7, 0.7),
                shift=(0, -0.2 * r))
        s.spike("Head", [(-0.42 * r, 0.7 * r, 0.5 * r), (0.42 * r, 0.7 * r, 0.5 * r), (0, 1.25 * r, 0.5 * r)],
                (0, 0.5 * r, 2.1 * r), signal)
        s.spike("Head", [(-0.3 * r, 1.5 * r, -0.1 * r), (0.3 * r, 1.5 * r, -0.1 * r), (0, 1.1 * r, -0.5 * r)],
                (0, 2.2 * r, -1.7 * r), body)
        eyes(1.05, 0.6, 1.2)
    elif kind == "visor":
        s.block("Head", (0, 0.95 * r, 0), (1.35 * r, 1.3 * r, 1.5 * r), body, top=(0.75, 0.8), bottom=(0.7, 0.7))
        s.block("Head", (0, 1.0 * r, 0.62 * r), (1.42 * r, 0.3 * r, 0.5 * r), signal, light=True)
        s.block("Head", (0, 1.28 * r, 0.7 * r), (1.5 * r, 0.14 * r, 0.6 * r), second)
        s.block("Head", (0, 0.5 * r, 0.6 * r), (0.6 * r, 0.4 * r, 0.4 * r), dark, bottom=(0.6, 0.7))
    elif kind == "dome":
        s.rod("Head", (0, 0.3 * r, 0), (0, 1.0 * r, 0), 0.9 * r, body, 0.95 * r, 8)
        s.rod("Head", (0, 1.0 * r, 0), (0, 1.65 * r, 0), 0.95 * r, lighter(body, 0.15), 0.4 * r, 8)
        s.block("Head", (0, 0.85 * r, 0.78 * r), (1.0 * r, 0.26 * r, 0.3 * r), dark)
        eyes(0.85, 0.9, 0.7)
    elif kind == "lantern":
        s.rod("Head", (0, 0.25 * r, 0), (0, 0.5 * r, 0), 0.75 * r, second, 0.65 * r, 6)
        s.rod("Head", (0, 0.5 * r, 0), (0, 1.4 * r, 0), 0.5 * r, signal, 0.5 * r, 6, light=True)
        for x, z in ((1, 1), (1, -1), (-1, 1), (-1, -1)):
            s.rod("Head", (x * 0.48 * r, 0.4 * r, z * 0.48 * r), (x * 0.48 * r, 1.5 * r, z * 0.48 * r), 0.09 * r, dark, sides=4)
        s.rod("Head", (0, 1.4 * r, 0), (0, 2.0 * r, 0), 0.95 * r, body, 0.15 * r, 6)
    elif kind == "crest":
        s.block("Head", (0, 0.9 * r, 0), (1.25 * r, 1.3 * r, 1.4 * r), body, top=(0.8, 0.9), bottom=(0.65, 0.7))
        s.sheet("Head", [(0, 1.2 * r, 0.95 * r), (0, 2.5 * r, 0.3 * r), (0, 2.2 * r, -1.0 * r), (0, 1.2 * r, -0.9 * r)],
                (0.16 * r, 0, 0), signal)
        for _, x in SIDES:
            s.spike("Head", [(x * 0.5 * r, 0.9 * r, 0.3 * r), (x * 0.5 * r, 1.3 * r, 0.3 * r),
                             (x * 0.5 * r, 1.1 * r, -0.2 * r)], (x * 1.4 * r, 1.9 * r, -0.5 * r), second)
        s.block("Head", (0, 0.45 * r, 0.6 * r), (0.7 * r, 0.4 * r, 0.4 * r), dark, bottom=(0.6, 0.6))
        eyes()
    elif kind == "bell":
        s.rod("Head", (0, 0.2 * r, 0), (0, 0.55 * r, 0), 1.25 * r, body, 0.95 * r, 8)
        s.rod("Head", (0, 0.55 * r, 0), (0, 1.5 * r, 0), 0.95 * r, body, 0.6 * r, 8)
        s.rod("Head", (0, 1.5 * r, 0), (0, 1.85 * r, 0), 0.3 * r, second, 0.12 * r, 6)
        s.block("Head", (0, 1.0 * r, 0.7 * r), (0.14 * r, 0.75 * r, 0.3 * r), signal, light=True)
        s.block("Head", (0, 1.05 * r, 0.7 * r), (0.8 * r, 0.14 * r, 0.34 * r), signal, light=True)
    elif kind == "hat":
        s.block("Head", (0, 0.7 * r, 0), (1.0 * r, 0.9 * r, 1.1 * r), dark, bottom=(0.7, 0.7))
        s.rod("Head", (0, 1.05 * r, 0), (0, 1.9 * r, -0.1 * r), 1.65 * r, body, 0.1 * r, 6 if f.school != "PAPER" else 4)
        s.rod("Head", (0, 1.0 * r, 0), (0, 1.08 * r, 0), 1.7 * r, second, 1.7 * r, 6 if f.school != "PAPER" else 4)
        eyes(0.75, 0.55, 0.8)
    else:  # fin
        s.block("Head", (0, 0.9 * r, 0), (1.05 * r, 1.2 * r, 1.5 * r), body, top=(0.5, 0.8), bottom=(0.6, 0.6),
                shift=(0, -0.1 * r))
        s.sheet("Head", [(0, 1.1 * r, 0.9 * r), (0, 1.6 * r, 0.2 * r), (0, 2.1 * r, -2.0 * r), (0, 1.0 * r, -0.7 * r)],
                (0.14 * r, 0, 0), second)
        s.block("Head", (0, 0.95 * r, 0.62 * r), (1.0 * r, 0.18 * r, 0.35 * r), signal, top=(0.9, 1), light=True)
        s.spike("Head", [(-0.25 * r, 0.6 * r, 0.55 * r), (0.25 * r, 0.6 * r, 0.55 * r), (0, 0.25 * r, 0.4 * r)],
                (0, 0.45 * r, 1.2 * r), dark)


def back(s, f, body, second, signal):
    b, t = f.broad, f.tall
    dark = mixed(second, "#10131a", 0.5)
    pale = lighter(body, 0.2)
    kind = f.look["back"]
    s.block("Back", (0, 0, 0.03 * b), (0.34 * b, 0.3 * t, 0.16 * b), dark, top=(0.9, 0.8), bottom=(0.8, 0.7))
    for _, x in SIDES:  # thrusters
        s.rod("Back", (x * 0.12 * b, -0.02 * t, -0.05 * b), (x * 0.16 * b, -0.17 * t, -0.15 * b), 0.05 * t, second, 0.08 * t, 6)
        s.rod("Back", (x * 0.157 * b, -0.155 * t, -0.14 * b), (x * 0.163 * b, -0.18 * t, -0.157 * b), 0.065 * t, signal,
              0.05 * t, 6, light=True)

    for side, x in SIDES:
        wing = side + "Wing"
        if kind == "wings":
            for i, (reach, up, color) in enumerate(((1.0, 0.62, body), (0.86, 0.3, pale), (0.66, 0.02, body))):
                s.sheet(wing, [(0, 0.04 * t - i * 0.04, 0), (x * reach * 0.95 * t, up * t, -0.34 * t),
                               (x * reach * 0.42 * t, (up * 0.28 - 0.14) * t, -0.22 * t)], (0.01, 0.015, 0.03), color)
            s.sheet(wing, [(x * 0.8 * t, 0.5 * t, -0.285 * t), (x * 0.95 * t, 0.62 * t, -0.34 * t),
                           (x * 0.74 * t, 0.4 * t, -0.29 * t)], (0.01, 0.015, 0.045), signal)
        elif kind == "fins":
            for angle, (long, color) in enumerate(((0.95, body), (0.8, second), (0.6, body))):
                out, up = (0.35, 0.62, 0.85)[angle], (0.9, 0.62, 0.28)[angle]
                s.sheet(wing, [(x * 0.02, -0.05 * t, 0), (x * long * out * t, long * up * t, -0.1 * t),
                               (x * long * out * t * 0.9, long * up * t * 0.72, -0.3 * t), (x * 0.03, -0.08 * t, -0.1 * t)],
                        (0.03 * x, -0.02, 0), color)
        elif kind == "tank":
            s.rod("Back", (x * 0.17 * b, -0.12 * t, -0.14 * b), (x * 0.17 * b, 0.3 * t, -0.14 * b), 0.115 * t, body, sides=8)
            s.rod("Back", (x * 0.17 * b, 0.3 * t, -0.14 * b), (x * 0.17 * b, 0.38 * t, -0.14 * b), 0.115 * t, second, 0.05 * t,
                  8)
            s.rod("Back", (x * 0.17 * b, 0.08 * t, -0.14 * b), (x * 0.17 * b, 0.13 * t, -0.14 * b), 0.122 * t, signal, sides=8)
        elif kind == "chimney":
            s.rod("Back", (x * 0.2 * b, 0, -0.12 * b), (x * 0.26 * b, 0.62 * t, -0.22 * b), 0.09 * t, second, 0.1 * t, 8)
            s.rod("Back", (x * 0.26 * b, 0.58 * t, -0.22 * b), (x * 0.267 * b, 0.68 * t, -0.23 * b), 0.13 * t, dark, sides=8)
            s.rod("Back", (x * 0.267 * b, 0.66 * t, -0.23 * b), (x * 0.268 * b, 0.69 * t, -0.232 * b), 0.09 * t, signal,
                  sides=8, light=True)
    if kind == "sail":
        s.rod("Back", (0, -0.1 * t, -0.12 * b), (0, 1.05 * t, -0.3 * b), 0.028 * t, dark, 0.015 * t, 5)
        s.sheet("Back", [(0, 1.0 * t, -0.3 * b), (0.62 * t, 0.12 * t, -0.42 * b), (0, 0.06 * t, -0.16 * b)], (0, 0, 0.03), body)
        s.sheet("Back", [(0, 0.95 * t, -0.3 * b), (-0.4 * t, 0.2 * t, -0.4 * b), (0, 0.1 * t, -0.17 * b)], (0, 0, 0.03), second)
        s.sheet("Back", [(0.08 * t, 0.6 * t, -0.3 * b), (0.25 * t, 0.36 * t, -0.33 * b), (0.08 * t, 0.3 * t, -0.26 * b)],
                (0, 0, 0.05), signal)
    elif kind == "banner":
        s.rod("Back", (0.12 * b, -0.1 * t, -0.12 * b), (0.12 * b, 1.2 * t, -0.22 * b), 0.025 * t, dark, sides=5)
        s.rod("Back", (0.12 * b, 1.14 * t, -0.215 * b), (-0.3 * t, 1.14 * t, -0.25 * b), 0.02 * t, dark, sides=5)
        s.sheet("Back", [(0.1 * b, 1.12 * t, -0.22 * b), (-0.3 * t, 1.12 * t, -0.25 * b), (-0.3 * t, 0.42 * t, -0.33 * b),
                         (-0.1 * t, 0.55 * t, -0.29 * b), (0.1 * b, 0.38 * t, -0.24 * b)], (0, 0, 0.03), signal)
        s.sheet("Back", [(0.02 * t, 0.98 * t, -0.22 * b), (-0.16 * t, 0.98 * t, -0.24 * b), (-0.07 * t, 0.74 * t, -0.26 * b)],
                (0, 0, 0.06), body)
    elif kind == "ring":
        from math import cos, pi, sin
        count, radius = 12, 0.58 * t
        ring = [(cos(2 * pi * i / count) * radius, 0.34 * t + sin(2 * pi * i / count) * radius, -0.2 * b) for i in range(count)]
        for i in range(count):
            s.rod("Back", ring[i], ring[(i + 1) % count], 0.035 * t, signal if i % 3 == 0 else body, sides=4, light=i % 3 == 0)
        s.rod("Back", (0, 0, -0.08 * b), (0, 0.34 * t - radius, -0.2 * b), 0.03 * t, dark, sides=4)
