"""Makes animation clips from a few key poses. The legs are worked out from where the feet stand."""
from figure import ANKLE, HIP, SHIN, THIGH
from space import about, add, inverse, leg, multiply, rotate, sub, turn_between, turned

RATE = 30
# Of the common figure:
HIP_SIDE = 0.18                     # from the middle to a hip joint
SHOULDER = (0.42, 0.31, 0)          # from the chest to a shoulder
UPPER_ARM = LOWER_ARM = 0.42

# All values of a pose, as they are where a movement doesn't change them. Angles: down, aside, over. Feet: right, up, forward,
# then how far the toes point down and out. `grip`: where the left hand holds the weapon of the right one, and how firmly (0 to 1).
# `gaze`: how much the eyes stay on the enemy. `spin`: turns the whole body. `aim`: how much the barrel in each hand points at the enemy.
# `rHeld`: how what the right hand holds lies in it; the hand's muzzle stays as it is.
STAND = {"hips": (0, -0.05, 0), "turn": (0, 0, 0), "spine": (3, 0, 0), "chest": (0, 0, 0), "head": (0, 0, 0),
         "rArm": (6, 0, 11), "lArm": (6, 0, -11),
         "rFore": (-20, 0, 0), "lFore": (-20, 0, 0), "rHand": (0, 0, 0), "lHand": (0, 0, 0), "rFoot": (0.05, 0, -0.1, 0, 14), "lFoot": (-0.05, 0, 0.12, 0, -14),
         "wing": (0, 0, 0),
         "grip": (0, 0, 0), "gaze": (0.75,), "spin": (0,), "rHeld": (0, 0, 0),
         "aim": (0, 0)}

BONES = {"turn": "Root_01/Hips", "spine": "Spine", "chest": "Spine/Chest", "head": "Spine/Chest/Head",
         "rArm": "Spine/Chest/RightArm", "lArm": "Spine/Chest/LeftArm",
         "rFore": "Spine/Chest/RightArm/RightForearm", "lFore": "Spine/Chest/LeftArm/LeftForearm", "rHand": "Spine/Chest/RightArm/RightForearm/RightHand",
         "rHeld": "Spine/Chest/RightArm/RightForearm/RightHand/RightWeapon",
         "lHand": "Spine/Chest/LeftArm/LeftForearm/LeftHand", "rWing": "Spine/Chest/Back/RightWing", "lWing": "Spine/Chest/Back/LeftWing",
         "rLeg": "RightLeg", "rShin": "RightLeg/RightShin", "rFoot": "RightLeg/RightShin/RightFoot", "lLeg": "LeftLeg", "lShin": "LeftLeg/LeftShin", "lFoot": "LeftLeg/LeftShin/LeftFoot"}
PATHS = {name: path if name == "turn" else "Root_01/Hips/" + path for name, path in BONES.items()}


def smooth(keys, time, length, loops):
    """The value at a time on the curve through (time, value) pairs; it comes to rest at its ends unless it loops."""
    if len(keys) == 1:
        return keys[0][1]
    if loops:
        keys = [(keys[-1][0] - length, keys[-1][1])] + keys + [(keys[0][0] + length, keys[0][1]),
                                                               (keys[1][0] + length, keys[1][1])]
    if time <= keys[0][0]:
        return keys[0][1]
    for place in range(1, len(keys)):
        if time <= keys[place][0]:
            break
    else:
        return keys[-1][1]
    (start, a), (end, b) = keys[place - 1], keys[place]
    before = keys[place - 2] if place > 1 else None
    after = keys[place + 1] if place + 1 < len(keys) else None
    span = end - start
    u = (time - start) / span
    rest = 1 - u
    value = []
    for i, (from_, to) in enumerate(zip(a, b)):
        out = span * (to - before[1][i]) / (end - before[0]) if before else 0
        into = span * (after[1][i] - from_) / (after[0] - start) if after else 0
        # No overshoot where the value turns back.
        if before and (to - from_) * (from_ - before[1][i]) <= 0:
            out = 0
        if after and (to - from_) * (after[1][i] - to) <= 0:
            into = 0
        value.append(from_ * rest * rest * (1 + 2 * u) + to * u * u * (3 - 2 * u) + out * u * rest * rest - into * u * u * rest)
    return tuple(value)


def pose(at):
    """Rotations of all bones, and where the hips are."""
    hips = add((0, HIP, 0), at["hips"])
    turn = turned(at["turn"])
    made = {"turn": turn}
    for name in ("spine", "chest", "head", "rArm", "lArm", "rFore", "lFore", "rHand", "lHand", "rHeld"):
        made[name] = turned(at[name])
    # The head keeps its eyes on the enemy, whatever the body does.
    seen = multiply(turn, multiply(made["spine"], made["chest"]))
    made["head"] = multiply(between((0, 0, 0, 1), inverse(seen), at["gaze"][0]), made["head"])
    for side, much in zip("rl", at["aim"]):
        if much > 0.01:
            barrel = rotate(multiply(made[side + "Arm"], multiply(made[side + "Fore"], made[side + "Hand"])), (0, -1, 0))
            right = turn_between(barrel, rotate(inverse(seen), (0, 0, 1)))
            made[side + "Arm"] = multiply(between((0, 0, 0, 1), right, min(much, 1)), made[side + "Arm"])
    if at["grip"][2] > 0.01:
        for name, reaching in zip(("lArm", "lFore"), second_hand(made, at["grip"])):
            made[name] = between(made[name], reaching, min(at["grip"][2], 1))
    wing = at["wing"]
    made["rWing"], made["lWing"] = turned((wing[0], wing[1], wing[2])), turned((wing[0], -wing[1], -wing[2]))

    for side, sign in (("r", 1), ("l", -1)):
        x, y, z, down, out = at[side + "Foot"]
        ankle = (sign * HIP_SIDE + x, max(y, 0) + lifted(down), z)
        joint = add(hips, rotate(turn, (sign * HIP_SIDE, 0, 0)))
        knees = rotate(inverse(turn), rotate(about((0, 1, 0), out * 0.8), (0, 0, 1)))
        thigh, shin = leg(THIGH, SHIN, rotate(inverse(turn), sub(ankle, joint)), knees)
        sole = multiply(about((0, 1, 0), out), about((1, 0, 0), down))
        made[side + "Leg"], made[side + "Shin"] = thigh, shin
        made[side + "Foot"] = multiply(inverse(multiply(turn, multiply(thigh, shin))), sole)
    made["turn"] = multiply(about((0, 1, 0), at["spin"][0]), turn)
    return made, hips


def lifted(down):
    """How high the ankle is over the lowest point of a foot whose toes point down by so much."""
    return ANKLE + 0.12 * max(down, 0) / 45


def between(a, b, factor):
    sign = 1 if sum(x * y for x, y in zip(a, b)) >= 0 else -1
    mixed = [x + (y * sign - x) * factor for x, y in zip(a, b)]
    size = sum(part * part for part in mixed) ** 0.5
    return tuple(part / size for part in mixed)


def second_hand(made, place):
    """The left arm that reaches for what the right hand holds."""
    elbow = add(SHOULDER, rotate(made["rArm"], (0, -UPPER_ARM, 0)))
    lower = multiply(made["rArm"], made["rFore"])
    hand = multiply(lower, made["rHand"])
    grip = add(add(elbow, rotate(lower, (0, -LOWER_ARM, 0))), rotate(hand, (0, place[1], place[0])))
    target = sub(grip, (-SHOULDER[0], SHOULDER[1], SHOULDER[2]))
    upper, bend = leg(UPPER_ARM, LOWER_ARM + 0.07, target, (-0.6, -0.7, -0.3))
    return multiply(upper, about((0, 1, 0), 180)), inverse(bend)


def thin(frames, tolerance):
    """Leaves out keys that lie on a straight line between their neighbours."""
    kept = [0]
    last = len(frames) - 1

    def split(first, end):
        worst, place = tolerance, None
        for i in range(first + 1, end):
            u = (frames[i][0] - frames[first][0]) / (frames[end][0] - frames[first][0])
            off = max(abs(a + (b - a) * u - c) for a, b, c in zip(frames[first][1], frames[end][1], frames[i][1]))
            if off > worst:
                worst, place = off, i
        if place:
            split(first, place)
            kept.append(place)
            split(place, end)

    if last:
        split(0, last)
        if any(abs(a - b) > tolerance for a, b in zip(frames[0][1], frames[last][1])) or len(kept) > 1:
            kept.append(last)
    return [frames[i] for i in kept]


def clip(length, moments, loops=False, stance=None, events=(), boost=(), dust=(), only=None):
    """Moments are (time, values that differ from the stance). `boost` and `dust` are the times at which the thrusters and the dust
    around the feet go on, off, on and so forth. `only` names the bones to move, for clips that lie over others."""
    stance = {**STAND, **(stance or {})}
    curves = {}
    for name, value in stance.items():
        keys = [(time, change[name]) for time, change in moments if name in change]
        if keys and not loops:
            if keys[0][0] > 0:
                keys.insert(0, (0, value))
        curves[name] = keys or [(0, value)]
    count = max(round(length * RATE), 1)
    frames, places = {name: [] for name in PATHS}, []
    for i in range(count + 1):
        time = round(length * i / count, 4)
        rotations, hips = pose({name: smooth(keys, time, length, loops) for name, keys in curves.items()})
        places.append((time, hips))
        for name, rotation in rotations.items():
            row = frames[name]
            if row and sum(a * b for a, b in zip(row[-1][1], rotation)) < 0:
                rotation = tuple(-part for part in rotation)
            row.append((time, rotation))
    tracks = [] if only else [{"path": PATHS["turn"], "field": "position",
                               "keys": [[time] + [round(part, 3) for part in place] for time, place in thin(places, 0.004)]}]
    for name, rows in frames.items():
        if (name in only) if only else (name != "rHeld" or any(row[1] != (0, 0, 0, 1) for row in rows)):
            tracks.append({"path": PATHS[name], "field": "rotation",
                           "keys": [[time] + [round(part, 3) for part in rotation] for time, rotation in thin(rows, 0.006)]})
    if not only:
        for path, times in (("Root_01/Hips/Spine/Chest/Back/Ef_vernier_00", boost), ("Root_01/Hips/Spine/Chest/Back/Ef_vernier_01", boost),
                            ("Root_01", dust)):
            keys = [[0, 0]] if not times or times[0] > 0 else []
            keys += [[time, 1 - number % 2] for number, time in enumerate(times)]
            tracks.append({"path": path, "component": "ParticleEmitter", "field": "emitting", "keys": keys})
    made = {"asset": "AnimationClip", "length": length}
    if loops:
        made["loop"] = True
    if events:
        made["events"] = [{"time": time, "call": call} for time, call in events]
    return made | {"tracks": tracks}
