"""The three schools of shipwrights. Each function builds torso and limbs; heads, backs and weapons are common to all."""
from solids import darker, lighter, mixed

SIDES = (("Left", -1), ("Right", 1))


def paper(s, f, body, second, signal):
    """Folders: thin plates with sharp creases, triangles everywhere, long limbs."""
    b, t, w = f.broad, f.tall, f.limb
    shade = darker(body, 0.14)
    ink = mixed(second, "#10131a", 0.35)

    # Skirt of folded triangles under a narrow waist.
    s.block("Hips", (0, 0.03 * t, 0), (0.36 * b, 0.17 * t, 0.24 * b), ink, bottom=(0.6, 0.7))
    for x, z, wide in ((0, 0.17, 0.13), (0, -0.17, 0.15)):
        s.sheet("Hips", [(-wide * b, 0.1 * t, z * b), (wide * b, 0.1 * t, z * b), (0, -0.34 * t, z * b * 1.9)], (0, 0, 0.03),
                body)
    for _, x in SIDES:
        s.sheet("Hips", [(x * 0.2 * b, 0.12 * t, 0.15 * b), (x * 0.2 * b, 0.12 * t, -0.15 * b),
                         (x * 0.36 * b, -0.36 * t, -0.05 * b)], (0.03, 0, 0), shade)
    s.rod("Spine", (0, -0.06 * t, 0), (0, 0.2 * t, 0), 0.1 * b, ink, 0.12 * b, 5)

    # The breast is one sheet, folded to a prow.
    s.block("Chest", (0, 0.2 * t, -0.02 * b), (0.56 * b, 0.36 * t, 0.24 * b), shade, top=(1.25, 1.1), bottom=(0.42, 0.7))
    for _, x in SIDES:
        s.sheet("Chest", [(0, -0.06 * t, 0.2 * b), (x * 0.36 * b, 0.34 * t, 0.1 * b), (x * 0.12 * b, 0.42 * t, 0.13 * b),
                          (0, 0.33 * t, 0.34 * b)], (0, 0.01, 0.035), body if x > 0 else lighter(body, 0.25))
    s.block("Chest", (0, 0.2 * t, 0.305 * b), (0.05, 0.13 * t, 0.05), signal, top=(1, 1), bottom=(0.2, 1), light=True)
    s.rod("Chest", (0, 0.36 * t, 0), (0, 0.5 * t, 0.01), 0.07 * b, ink, 0.05 * b, 5)

    for side, x in SIDES:
        # Sleeves: a crane's wing folded over the shoulder.
        s.rod(side + "Arm", (0, 0.04, 0), (0, -0.43 * f.arm, 0), 0.075 * w, ink, 0.06 * w, 5)
        s.sheet(side + "Arm", [(-x * 0.06, 0.13 * t, 0.13 * b), (x * 0.34 * b, 0.2 * t, 0), (x * 0.14 * b, -0.22 * t, 0.05)],
                (0.02, 0, 0.03), body)
        s.sheet(side + "Arm", [(-x * 0.06, 0.13 * t, -0.13 * b), (x * 0.34 * b, 0.2 * t, 0), (x * 0.14 * b, -0.22 * t, -0.05)],
                (0.02, 0, 0.03), shade)
        s.sheet(side + "Arm", [(x * 0.3 * b, 0.21 * t, 0.02), (x * 0.43 * b, 0.3 * t, -0.02), (x * 0.3 * b, 0.08 * t, 0)],
                (0, 0, 0.035), signal)
        s.rod(side + "Forearm", (0, 0.02, 0), (0, -0.4 * f.arm, 0), 0.06 * w, body, 0.14 * w, 3)
        s.sheet(side + "Forearm", [(x * 0.05, -0.06 * f.arm, -0.02), (x * 0.1, -0.42 * f.arm, 0.03),
                                   (x * 0.13, -0.1 * f.arm, -0.24)], (0.03, 0, 0), shade)
        s.block(side + "Hand", (0, -0.05, 0), (0.1 * w, 0.15, 0.12 * w), ink, bottom=(0.8, 0.6))

        upper, lower = 0.54 * f.grown, 0.53 * f.grown
        s.rod(side + "Leg", (0, 0, 0), (0, -upper, 0), 0.1 * w, ink, 0.075 * w, 5)
        s.sheet(side + "Leg", [(x * 0.03, -0.04, 0.12 * w), (x * 0.13 * w, -0.2 * upper, 0),
                               (x * 0.02, -upper * 0.92, 0.12 * w)], (0.04, 0, 0.02), body)
        s.spike(side + "Shin", [(-0.09 * w, 0.02, 0.06 * w), (0.09 * w, 0.02, 0.06 * w), (0, -0.16, 0.12 * w)],
                (0, 0.2, 0.2 * w), signal)
        s.rod(side + "Shin", (0, 0, 0), (0, -lower, 0), 0.06 * w, shade, 0.17 * w, 3)
        s.sheet(side + "Shin", [(0, -0.08, 0.09 * w), (-0.12 * w, -lower * 1.02, 0.09 * w),
                                (0.12 * w, -lower * 1.02, 0.09 * w)], (0, 0, 0.04), body)
        s.sheet(side + "Shin", [(0, -0.1 * lower, -0.05 * w), (0, -lower * 0.75, -0.09 * w), (0, -lower * 0.3, -0.33 * w)],
                (0.03, 0, 0), body)
        s.spike(side + "Foot", [(-0.11 * w, -0.13 * f.grown, -0.08), (0.11 * w, -0.13 * f.grown, -0.08),
                                (0.07 * w, 0.05, -0.02), (-0.07 * w, 0.05, -0.02)],
                (0, -0.12 * f.grown, 0.4 * f.grown), ink)
        s.spike(side + "Foot", [(-0.05 * w, -0.13 * f.grown, -0.06), (0.05 * w, -0.13 * f.grown, -0.06), (0, 0.02, -0.05)],
                (0, -0.12 * f.grown, -0.24 * f.grown), ink)


def shear(s, f, body, second, signal):
    """Edgewrights: long parallel edges, a narrow waist, joints like those of scissors."""
    b, t, w = f.broad, f.tall, f.limb
    steel = lighter(body, 0.25)
    dark = darker(second, 0.45)

    s.block("Hips", (0, 0.03 * t, 0), (0.34 * b, 0.14 * t, 0.26 * b), dark, bottom=(0.7, 0.8))
    s.block("Hips", (0, -0.08 * t, 0.14 * b), (0.11 * b, 0.3 * t, 0.07 * b), second, bottom=(0.5, 0.6))
    for _, x in SIDES:
        s.rod("Hips", (x * 0.17 * b, 0, 0), (x * 0.27 * b, 0, 0), 0.1 * t, steel, sides=8)
        s.sheet("Hips", [(x * 0.25 * b, 0.11 * t, 0.1 * b), (x * 0.25 * b, 0.06 * t, -0.18 * b),
                         (x * 0.33 * b, -0.3 * t, -0.26 * b), (x * 0.33 * b, -0.22 * t, -0.02 * b)], (0.035, 0, 0), body)
    s.block("Spine", (0, 0.06 * t, 0), (0.17 * b, 0.24 * t, 0.17 * b), dark)
    for z in (-0.02, 0.05, 0.12):
        s.block("Spine", (0, z * t, 0.01), (0.2 * b, 0.025 * t, 0.2 * b), steel)

    # The breast: two blades side by side, and the light that they guard.
    s.block("Chest", (0, 0.2 * t, -0.02 * b), (0.5 * b, 0.36 * t, 0.28 * b), second, top=(1.1, 0.9), bottom=(0.45, 0.8))
    for _, x in SIDES:
        s.block("Chest", (x * 0.17 * b, 0.22 * t, 0.13 * b), (0.21 * b, 0.34 * t, 0.16 * b), body, top=(1.3, 0.7),
                bottom=(0.35, 1.1), shift=(x * 0.06 * b, -0.03 * b))
        s.sheet("Chest", [(x * 0.06 * b, 0.43 * t, 0.1 * b), (x * 0.4 * b, 0.47 * t, 0.03 * b),
                          (x * 0.4 * b, 0.42 * t, -0.2 * b), (x * 0.06 * b, 0.36 * t, -0.2 * b)], (0, 0.04, 0), steel)
    s.block("Chest", (0, 0.2 * t, 0.15 * b), (0.045 * b, 0.24 * t, 0.1 * b), signal, bottom=(0.6, 1), light=True)
    s.rod("Chest", (0, 0.36 * t, 0), (0, 0.5 * t, 0.01), 0.07 * b, dark, sides=6)

    for side, x in SIDES:
        s.rod(side + "Arm", (-x * 0.05, 0, 0), (x * 0.13 * b, 0, 0), 0.1 * t, steel, sides=8)
        s.block(side + "Arm", (0, -0.22 * f.arm, 0), (0.12 * w, 0.4 * f.arm, 0.13 * w), dark)
        # Shoulder blades: three long edges behind each other.
        for place, wide, color in ((0, 1, body), (0.09, 0.78, second), (0.17, 0.56, body)):
            y = (0.15 - place) * t
            s.sheet(side + "Arm", [(x * 0.02 * b, y, 0.16 * b * wide), (x * 0.42 * b * wide, y - 0.05 * t, 0.03),
                                   (x * 0.36 * b * wide, y - 0.09 * t, -0.2 * b), (x * 0.02 * b, y - 0.02, -0.17 * b)],
                    (0, 0.045 * t, 0), color)
        s.sheet(side + "Arm", [(x * 0.4 * b, 0.13 * t, 0.02), (x * 0.47 * b, 0.09 * t, -0.04),
                               (x * 0.38 * b, 0.06 * t, -0.2 * b)], (0, 0.02 * t, 0), signal)
        s.rod(side + "Forearm", (-0.09 * w, 0, 0), (0.09 * w, 0, 0), 0.085 * w, steel, sides=8)
        s.block(side + "Forearm", (0, -0.24 * f.arm, 0), (0.16 * w, 0.38 * f.arm, 0.2 * w), body, top=(0.8, 0.7),
                bottom=(1, 0.8))
        s.sheet(side + "Forearm", [(x * 0.08 * w, -0.43 * f.arm, -0.05), (x * 0.09 * w, -0.4 * f.arm, -0.14 * w),
                                   (x * 0.1 * w, 0.2 * f.arm, -0.26 * w), (x * 0.09 * w, -0.05 * f.arm,
                                                                           -0.06)], (0.035, 0, 0), steel)
        s.block(side + "Hand", (0, -0.06, 0), (0.12 * w, 0.16, 0.14 * w), dark, bottom=(0.8, 0.7))

        upper, lower = 0.54 * f.grown, 0.53 * f.grown
        s.block(side + "Leg", (0, -0.5 * upper, 0), (0.16 * w, upper, 0.18 * w), dark, top=(1.1, 1.1))
        s.block(side + "Leg", (x * 0.03 * w, -0.45 * upper, 0.05 * w), (0.2 * w, 0.72 * upper, 0.16 * w), body, top=(1, 0.9),
                bottom=(0.75, 0.6), shift=(x * 0.02, 0))
        s.rod(side + "Shin", (-0.12 * w, 0, 0), (0.12 * w, 0, 0), 0.1 * w, steel, sides=8)
        s.block(side + "Shin", (0, -0.52 * lower, 0), (0.18 * w, 0.9 * lower, 0.2 * w), second, top=(0.8, 0.8),
                bottom=(0.8, 0.8))
        # The edge of the shin stands above the knee.
        s.sheet(side + "Shin", [(0, 0.24 * lower, 0.16 * w), (0, -0.1 * lower, 0.21 * w), (0, -0.96 * lower, 0.13 * w),
                                (0, -0.5 * lower, 0.06 * w), (0, 0, 0.06 * w)], (0.09 * w, 0, 0), body)
        s.sheet(side + "Shin", [(0, -0.1 * lower, -0.08 * w), (0, -0.7 * lower, -0.1 * w), (0, -0.34 * lower, -0.34 * w),
                                (0, -0.02 * lower, -0.3 * w)], (0.05 * w, 0, 0), steel)
        ground = -0.13 * f.grown
        s.block(side + "Foot", (0, 0.5 * ground, 0.07), (0.17 * w, -ground, 0.36 * f.grown), dark, top=(0.7, 0.45),
                shift=(0, -0.05))
        s.sheet(side + "Foot", [(0, ground, 0.44 * f.grown), (0, 0.02, 0.02), (0, ground, 0)], (0.08 * w, 0, 0), steel)
        s.block(side + "Foot", (0, 0.7 * ground, -0.16 * f.grown), (0.08 * w, -0.6 * ground, 0.14 * f.grown), dark,
                top=(1, 0.4))


def rock(s, f, body, second, signal):
    """Casters: poured armour in heavy chunks, big fists, big feet."""
    b, t, w = f.broad, f.tall, f.limb
    soot = mixed(second, "#1c1816", 0.55)
    worn = lighter(body, 0.16)

    s.rod("Hips", (0, -0.08 * t, 0), (0, 0.12 * t, 0), 0.2 * b, soot, 0.25 * b, 8)
    s.block("Hips", (0, -0.07 * t, 0.18 * b), (0.2 * b, 0.24 * t, 0.12 * b), second, bottom=(0.7, 0.7))
    for _, x in SIDES:
        s.block("Hips", (x * 0.29 * b, -0.02 * t, 0), (0.13 * b, 0.26 * t, 0.36 * b), body, top=(0.7, 0.8), bottom=(1, 0.9),
                shift=(-x * 0.05 * b, 0))
    s.rod("Spine", (0, -0.04 * t, 0), (0, 0.2 * t, 0), 0.25 * b, soot, 0.27 * b, 8)
    s.block("Spine", (0, 0.06 * t, 0.15 * b), (0.32 * b, 0.15 * t, 0.2 * b), second, top=(1.1, 1), bottom=(0.8, 0.8))

    s.block("Chest", (0, 0.15 * t, 0.02 * b), (0.74 * b, 0.24 * t, 0.52 * b), body, bottom=(0.72, 0.8))
    s.block("Chest", (0, 0.35 * t, 0), (0.74 * b, 0.17 * t, 0.5 * b), worn, top=(0.6, 0.6), shift=(0, -0.03 * b))
    s.rod("Chest", (0, 0.4 * t, 0), (0, 0.53 * t, 0.02), 0.13 * t, soot, 0.11 * t, 8)
    s.rod("Chest", (0, 0.16 * t, 0.2 * b), (0, 0.16 * t, 0.33 * b), 0.11 * t, soot, 0.09 * t, 8)
    s.rod("Chest", (0, 0.16 * t, 0.3 * b), (0, 0.16 * t, 0.345 * b), 0.06 * t, signal, 0.05 * t, 8, light=True)
    for _, x in SIDES:
        for y in (0.09, 0.22):
            s.rod("Chest", (x * 0.27 * b, y * t, 0.24 * b), (x * 0.27 * b, y * t, 0.3 * b), 0.025 * t, soot, sides=6)

    for side, x in SIDES:
        # Shoulders like boulders.
        s.rod(side + "Arm", (x * -0.02 * b, 0.03 * t, 0), (x * 0.13 * b, 0.04 * t, 0), 0.2 * t, body, 0.22 * t, 8)
        s.rod(side + "Arm", (x * 0.13 * b, 0.04 * t, 0), (x * 0.27 * b, 0.01 * t, 0), 0.22 * t, worn, 0.11 * t, 8)
        s.rod(side + "Arm", (x * 0.24 * b, 0.02 * t, 0), (x * 0.285 * b, 0.01 * t, 0), 0.07 * t, signal, 0.05 * t, 8)
        s.rod(side + "Arm", (x * 0.06 * b, 0, 0), (x * 0.06 * b, -0.45 * f.arm, 0), 0.13 * w, soot, 0.12 * w, 6)
        s.rod(side + "Forearm", (x * 0.05 * b, 0.04, 0), (x * 0.05 * b, -0.2 * f.arm, 0), 0.13 * w, second, 0.22 * w, 8)
        s.rod(side + "Forearm", (x * 0.05 * b, -0.2 * f.arm, 0), (x * 0.05 * b, -0.42 * f.arm, 0), 0.22 * w, body, 0.2 * w, 8)
        s.block(side + "Hand", (x * 0.05 * b, -0.1 * w, 0.01), (0.25 * w, 0.24 * w, 0.28 * w), soot, top=(0.8, 0.8))
        s.block(side + "Hand", (x * 0.05 * b, -0.16 * w, 0.12 * w), (0.24 * w, 0.14 * w, 0.1 * w), worn)

        upper, lower = 0.54 * f.grown, 0.53 * f.grown
        s.rod(side + "Leg", (0, 0.02, 0), (0, -upper, 0), 0.16 * w, soot, 0.13 * w, 6)
        s.block(side + "Leg", (x * 0.03, -0.45 * upper, 0.03 * w), (0.3 * w, 0.6 * upper, 0.32 * w), second, top=(0.9, 0.9),
                bottom=(0.85, 0.85))
        s.block(side + "Shin", (0, 0.02, 0.12 * w), (0.22 * w, 0.2 * w, 0.16 * w), worn, top=(0.7, 0.7), bottom=(0.9, 0.9))
        s.rod(side + "Shin", (0, -0.08 * lower, 0), (0, -0.62 * lower, 0), 0.15 * w, body, 0.24 * w, 8)
        s.rod(side + "Shin", (0, -0.62 * lower, 0), (0, -lower, 0), 0.24 * w, worn, 0.22 * w, 8)
        ground = -0.13 * f.grown
        s.block(side + "Foot", (0, 0.45 * ground, 0.06), (0.34 * w, -1.1 * ground, 0.5 * f.grown), soot, top=(0.8, 0.6),
                shift=(0, -0.05))
        for toe in (-0.11, 0.11):
            s.block(side + "Foot", (toe * w, 0.65 * ground, 0.33 * f.grown), (0.16 * w, -0.7 * ground, 0.16 * f.grown), body,
                    top=(0.8, 0.5), shift=(0, -0.03))


BUILD = {"PAPER": paper, "SHEAR": shear, "ROCK": rock}
