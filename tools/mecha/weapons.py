"""What the hands hold. Blades stand away from the palm (z of the weapon bone), barrels lie along the forearm (its -y)."""
from solids import lighter, mixed

# How a weapon is held and used: the movements are made for these.
STYLES = {"SWORD": "blade", "KNIFE": "blade", "WSWORD_1H": "blade", "CLAW_1H": "blade", "WSWORD_2H": "twin", "CLAW_2H": "twin",
          "SPEAR": "pole", "HEAVY": "heavy", "BOW": "bow", "GUN_1H": "gun", "PISTOL_1H": "gun", "PISTOL_2H": "guns", "GUN_2H": "rifle",
          "BAZOOKA_1H": "cannon", "BAZOOKA_2H": "cannon", "ROCKET_GUN": "cannon", "LASER_CANNON": "cannon", "NONE": "fist"}


def weapon(s, f, kind, body, second, signal):
    """Builds it and returns its muzzles, a list of (bone, place)."""
    t = f.tall
    dark = mixed(second, "#10131a", 0.5)
    edge = lighter(body, 0.45)
    style = STYLES[kind]
    hands = {"twin": ("RightWeapon", "LeftWeapon"), "guns": ("RightWeapon", "LeftWeapon"),
             "bow": ("LeftWeapon",)}.get(style, ("RightWeapon",))
    muzzles = []

    def blade(bone, long, wide, thick=0.035):
        s.rod(bone, (0, 0, -0.16 * t), (0, 0, 0.12 * t), 0.03 * t, dark, sides=5)
        s.block(bone, (0, 0, 0.13 * t), (0.05 * t, (wide + 0.1) * t, 0.05 * t), second)
        shapes = {"PAPER": [(0, 0.5 * wide, 0.14), (0, 0.62 * wide, 0.62 * long), (0, 0, 0.14 + long), (0, -0.3 * wide, 0.14)],
                  "SHEAR": [(0, 0.5 * wide, 0.14), (0, 0.5 * wide, 0.02 + long), (0, -0.5 * wide, 0.14 + long),
                            (0, -0.5 * wide, 0.14)],
                  "ROCK": [(0, 0.45 * wide, 0.14), (0, 0.8 * wide, long), (0, 0.1 * wide, 0.18 + long), (0, -0.7 * wide, long),
                           (0, -0.45 * wide, 0.14)]}
        outline = [(x * t, y * t, z * t) for x, y, z in shapes.get(f.school, shapes["SHEAR"])]
        s.sheet(bone, outline, (thick * t, 0, 0), edge)
        s.sheet(bone, [(x, y * 0.34, z * 0.9) for x, y, z in outline], (thick * t * 1.7, 0, 0), signal)

    def gun(bone, long, thick, sight=True):
        s.block(bone, (0, 0.02 * t, 0.03 * t), (0.06 * t, 0.12 * t, 0.09 * t), dark)
        s.block(bone, (0, -0.1 * t, 0.1 * t), (thick * t, 0.34 * t, thick * 1.3 * t), body, bottom=(0.8, 0.8))
        s.rod(bone, (0, -0.24 * t, 0.11 * t), (0, -(0.24 + long) * t, 0.11 * t), thick * 0.32 * t, dark, sides=6)
        s.rod(bone, (0, -(0.16 + long) * t, 0.11 * t), (0, -(0.25 + long) * t, 0.11 * t), thick * 0.46 * t, second, sides=6)
        if sight:
            s.block(bone, (0, -0.08 * t, 0.1 * t + thick * 0.85 * t), (0.03 * t, 0.14 * t, 0.05 * t), signal, light=True)
        muzzles.append((bone, (0, -(0.27 + long) * t, 0.11 * t)))

    for bone in hands:
        if kind in ("SWORD",):
            blade(bone, 1.25, 0.15)
        elif kind == "KNIFE":
            blade(bone, 0.5, 0.1)
        elif kind in ("WSWORD_1H", "WSWORD_2H"):
            blade(bone, 1.0, 0.24)
        elif kind in ("CLAW_1H", "CLAW_2H"):
            s.block(bone, (0, 0.02 * t, 0.05 * t), (0.26 * t, 0.14 * t, 0.12 * t), second)
            for x in (-0.1, 0, 0.1):
                s.spike(bone, [((x - 0.03) * t, 0.06 * t, 0.08 * t), ((x + 0.03) * t, 0.06 * t, 0.08 * t),
                               (x * t, -0.07 * t, 0.08 * t)], (x * 1.5 * t, -0.38 * t, 0.34 * t), edge)
        elif kind == "SPEAR":
            s.rod(bone, (0, 0, -0.95 * t), (0, 0, 1.15 * t), 0.026 * t, dark, sides=6)
            s.rod(bone, (0, 0, 1.02 * t), (0, 0, 1.12 * t), 0.06 * t, signal, sides=6)
            s.spike(bone, [(0, 0.12 * t, 1.12 * t), (0.035 * t, 0, 1.12 * t), (0, -0.12 * t, 1.12 * t),
                           (-0.035 * t, 0, 1.12 * t)], (0, 0, 1.72 * t), edge)
            s.spike(bone, [(0, 0.04 * t, -0.9 * t), (0.04 * t, 0, -0.9 * t), (0, -0.04 * t, -0.9 * t),
                           (-0.04 * t, 0, -0.9 * t)], (0, 0, -1.15 * t), second)
        elif kind == "HEAVY":
            s.rod(bone, (0, 0, -0.45 * t), (0, 0, 0.95 * t), 0.036 * t, dark, sides=6)
            s.block(bone, (0, 0, 1.0 * t), (0.34 * t, 0.62 * t, 0.34 * t), second, top=(0.85, 0.85), bottom=(0.85, 0.85))
            for y in (0.34, -0.34):
                s.block(bone, (0, y * t, 1.0 * t), (0.4 * t, 0.12 * t, 0.4 * t), edge)
            s.block(bone, (0, 0, 1.0 * t), (0.36 * t, 0.08 * t, 0.36 * t), signal, light=True)
        elif kind == "BOW":
            for z in (1, -1):
                s.rod(bone, (0, -0.08 * t, z * 0.05 * t), (0, -0.2 * t, z * 0.5 * t), 0.045 * t, body, 0.035 * t, 4)
                s.rod(bone, (0, -0.2 * t, z * 0.5 * t), (0, 0.08 * t, z * 0.92 * t), 0.035 * t, edge, 0.008, 4)
                s.rod(bone, (0, 0.07 * t, z * 0.9 * t), (0, 0.1 * t, 0), 0.01 * t, signal, sides=3, light=True)
            s.rod(bone, (0, -0.08 * t, -0.08 * t), (0, -0.08 * t, 0.08 * t), 0.05 * t, dark, sides=5)
            muzzles.append((bone, (0, -0.3 * t, 0)))
        elif kind in ("PISTOL_1H", "PISTOL_2H"):
            gun(bone, 0.12, 0.11)
        elif kind == "GUN_1H":
            gun(bone, 0.34, 0.13)
        elif kind == "GUN_2H":
            gun(bone, 0.66, 0.15)
            s.block(bone, (0, 0.2 * t, 0.1 * t), (0.08 * t, 0.3 * t, 0.13 * t), second, top=(0.8, 1.3))
        elif style == "cannon":
            thick = 0.17 if kind.endswith("2H") or kind == "LASER_CANNON" else 0.14
            s.block(bone, (0, 0.02 * t, 0.05 * t), (0.07 * t, 0.12 * t, 0.12 * t), dark)
            s.rod(bone, (0, 0.45 * t, 0.2 * t), (0, -0.62 * t, 0.2 * t), thick * t, body, sides=8)
            s.rod(bone, (0, -0.55 * t, 0.2 * t), (0, -0.75 * t, 0.2 * t), thick * 0.9 * t, second, thick * 1.3 * t, 8)
            s.rod(bone, (0, 0.42 * t, 0.2 * t), (0, 0.52 * t, 0.2 * t), thick * 1.1 * t, dark, thick * 0.7 * t, 8)
            s.rod(bone, (0, -0.74 * t, 0.2 * t), (0, -0.755 * t, 0.2 * t), thick * 0.8 * t, signal, sides=8, light=True)
            s.rod(bone, (0, 0.05 * t, 0.2 * t), (0, 0.12 * t, 0.2 * t), thick * 1.08 * t, signal, sides=8)
            muzzles.append((bone, (0, -0.78 * t, 0.2 * t)))
    return muzzles
