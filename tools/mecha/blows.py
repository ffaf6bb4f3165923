"""Blows, shots and skills."""
import sys

from moves import Moves


def mirrored(change):
    """The same with left and right exchanged."""
    made = {}
    for name, value in change.items():
        if name[0] in "rl" and name[1].isupper():
            name = ("l" if name[0] == "r" else "r") + name[1:]
            value = (-value[0],) + tuple(value[1:4]) + (-value[4],) if name.endswith("Foot") else (value[0], -value[1], -value[2])
        elif name == "hips":
            value = (-value[0],) + tuple(value[1:])
        elif name in ("turn", "spine", "chest", "head"):
            value = (value[0], -value[1], -value[2])
        elif name == "spin":
            value = (-value[0],)
        made[name] = value
    return made


def landed(moments, hit, held):
    """Holds the pose of the hit for so many seconds, which makes the blow look heavy."""
    made = []
    for time, change in moments:
        made.append((time if time <= hit else time + held, change))
        if time == hit:
            made.append((hit + held, change))
    return made


STEP = {"hips": (0, -0.16, 0.16), "lFoot": (-0.04, 0, 0.5, 0, -4), "rFoot": (0.06, 0, -0.34, 22, 26)}
CROUCH = {"hips": (0, -0.2, -0.1), "lFoot": (-0.04, 0, 0.2, 0, -4), "rFoot": (0.08, 0, -0.28, 0, 30)}


class Blows(Moves):
    # ---- one blow each; `hit` is the time at which it lands
    def slash(self, hit):
        return [(hit - 0.1, CROUCH | {"chest": (0, 44, 0), "turn": (0, 16, 0), "spine": (2, 0, 0), "rArm": (-14, 52, 100),
                                      "rFore": (-44, 0, 0), "rHand": (0, 0, 0), "lArm": (-40, 0, -22), "grip": (0, 0, 0)}),
                (hit, STEP | {"chest": (4, -20, 0), "turn": (6, -14, 0), "spine": (10, 0, 0), "rArm": (-4, -62, 88),
                              "rFore": (-8, 0, 0), "rHand": (66, 0, 0), "lArm": (34, 0, -44)}),
                (hit + 0.09, {"chest": (6, -46, 0), "turn": (6, -24, 0), "rArm": (4, -132, 74), "rFore": (-14, 0, 0),
                              "rHand": (60, 0, 0), "lArm": (44, 0, -50)})]

    def backhand(self, hit):
        return [(hit - 0.1, CROUCH | {"chest": (4, -50, 0), "turn": (4, -18, 0), "rArm": (2, -142, 78), "rFore": (-46, 0, 0),
                                      "rHand": (30, 0, 0), "lArm": (20, 0, -30), "grip": (0, 0, 0)}),
                (hit, STEP | {"chest": (2, 4, 0), "turn": (4, 8, 0), "spine": (8, 0, 0), "rArm": (-6, -64, 92),
                              "rFore": (-6, 0, 0), "rHand": (70, 0, 0), "lArm": (20, 0, -56)}),
                (hit + 0.1, {"chest": (0, 42, 0), "turn": (2, 18, 0), "rArm": (-6, 26, 96), "rFore": (-10, 0, 0),
                             "rHand": (64, 0, 0), "lArm": (30, 0, -60)})]

    def chop(self, hit):
        return [(hit - 0.14, {"hips": (0, 0.0, -0.06), "spine": (-18, 0, 0), "chest": (-12, 14, 0), "rArm": (-168, 0, 16),
                              "rFore": (-58, 0, 0), "rHand": (0, 0, 0), "lArm": (-60, 0, -30), "lFoot": (-0.04, 0.3, 0.3, 10, -4), "grip": (0.2, -0.05, 0.9 if self.style == "heavy" else 0)}),
                (hit, STEP | {"hips": (0, -0.26, 0.2), "spine": (30, 0, 0), "chest": (16, -8, 0), "rArm": (-62, 0, 4),
                              "rFore": (-8, 0, 0), "rHand": (52, 0, 0), "lArm": (30, 0, -40)}),
                (hit + 0.1, {"hips": (0, -0.3, 0.2), "spine": (34, 0, 0), "chest": (18, -10, 0), "rArm": (-44, 0, 2),
                             "rHand": (60, 0, 0)})]

    def thrust(self, hit):
        long = self.style == "pole"
        return [(hit - 0.12, CROUCH | {"chest": (0, 46, 0), "turn": (2, 16, 0), "rArm": (54, 0, 16), "rFore": (-104, 0, 0),
                                       "rHand": (50, -50, 0), "lArm": (-50, 10, -10), "grip": (0.45, -0.05, 1 if long else 0)}),
                (hit, STEP | {"hips": (0, -0.24, 0.3), "lFoot": (-0.04, 0, 0.68, 0, -4), "chest": (4, -36, 0),
                              "turn": (12, -12, 0), "spine": (12, 0, 0), "rArm": (-70, 24, 6), "rFore": (-12, 0, 0), "rHand": (48, 20, 0), "lArm": (40, 0, -40), "grip": (0.1, -0.05, 0.7 if long else 0)}),
                (hit + 0.12, {"hips": (0, -0.25, 0.31), "rArm": (-72, 24, 6)})]

    def spinning(self, start, end, turns=1, both=False):
        arms = {"rArm": (-4, 0, 90), "rFore": (-4, 0, 0), "rHand": (72, 0, 0), "lArm": (-4, 0, -90 if both else -50),
                "lFore": (-8, 0, 0), "lHand": (72 if both else 0, 0, 0)}
        return [(start, CROUCH | arms | {"spin": (0,), "gaze": (0.1,), "spine": (10, 0, 0), "chest": (0, 30, 0),
                                         "grip": (0, 0, 0)}),
                ((start + end) / 2, arms | {"hips": (0, 0.08, 0.05), "lFoot": (-0.08, 0.16, 0.12, 40, 0),
                                            "rFoot": (0.1, 0.2, -0.2, 46, 10), "wing": (0, 34, 0)}),
                (end, STEP | arms | {"spin": (-360 * turns,), "gaze": (0.1,), "chest": (4, -30, 0)})]

    def unwound(self, moments, length):
        """Ends in the stance, but keeps the last `spin`: going back to 0 would turn the machine once more."""
        last = self.back(length)
        spins = [change["spin"] for _, change in moments if "spin" in change]
        return moments + [(length, last[1] | ({"spin": spins[-1]} if spins else {}))]

    def aim(self):
        """Where the weapon of this style points at the enemy."""
        if self.style == "rifle":
            return {"turn": (0, 24, 0), "chest": (4, 14, 0), "rArm": (-28, 0, 36), "rFore": (-62, -36, 0), "rHand": (0, 0, 0),
                    "head": (0, 0, 6)}
        if self.style == "bow":
            return {"turn": (0, 40, 0), "chest": (0, 24, 0), "lArm": (0, 26, -90), "lFore": (0, 0, 0), "lHand": (0, 90, 0),
                    "rArm": (0, 20, 84), "rFore": (-148, 0, 0)}
        if self.style == "guns":
            return {"chest": (0, 0, 0), "rArm": (-88, -4, 4), "rFore": (-2, 0, 0), "lArm": (-88, 4, -4), "lFore": (-2, 0, 0)}
        if self.style == "cannon":
            return {"turn": (0, 12, 0), "chest": (0, 6, 0), "rArm": (-58, -10, 14), "rFore": (-34, -8, 0),
                    "lArm": (-62, 34, -6), "lFore": (-40, 0, 0)}
        return {"turn": (0, 14, 0), "chest": (0, 8, 0), "rArm": (-88, -22, 4), "rFore": (-2, 0, 0), "rHand": (0, 0, 0),
                "lArm": (-40, 0, -20), "grip": (0, 0, 0)}

    def Aiming(self):
        """Holds the weapon on the enemy."""
        aimed = CROUCH | self.aim() | {"aim": (self.style != "bow", self.style in ("bow", "guns"))}
        if self.style in ("blade", "twin", "pole", "heavy"):
            aimed |= {"rHand": (74, 0, 0), "aim": (0, 0)}
        return self.clip(1.6, [(0, aimed | {"hips": (0, -0.14, -0.04)}), (0.8, aimed | {"hips": (0, -0.16, -0.04)})], loops=True)

    def shots(self, times, length, lift=0, low=0, left=False):
        aimed = CROUCH | self.aim() | {"hips": (0, -0.14 - low, -0.04),
                                       "aim": (self.style != "bow", self.style in ("bow", "guns"))}
        if lift:
            aimed |= {"spine": (-lift, 0, 0), "aim": (0, 0)}
        if self.style == "pole":
            aimed |= {"rHeld": (80, 0, 0)}
        strong = 2.2 if self.style == "cannon" else 1
        moments = [(min(0.09, times[0] * 0.7), aimed)]
        for number, time in enumerate(times):
            side = "l" if (left and number % 2) or self.style == "bow" else "r"
            x, y, z = aimed.get(side + "Arm", (0, 0, 0))
            fx, fy, fz = aimed.get(side + "Fore", (0, 0, 0))
            kick = {"aim": (0.8 * aimed["aim"][0], 0.8 * aimed["aim"][1]), "spine": (-5 * strong - lift, 0, 0),
                    "hips": (0, -0.15 - low, -0.07 * strong)}
            if self.style == "bow":
                kick |= {"rFore": (-120, 0, 0), "rArm": (0, 40, 88)}
            else:
                kick |= {side + "Arm": (x - 5 * strong, y, z), side + "Fore": (fx - 12 * strong, fy, fz)}
            moments += [(time + 0.03, aimed), (time + 0.05, aimed | kick)]  # the shot leaves a frame later, and not upwards
            if number + 1 < len(times):
                moments.append(((time + times[number + 1]) / 2 + 0.02, aimed))
        return self.clip(length, moments + [(times[-1] + 0.16, aimed), self.back(length)])

    # ---- the steps of a normal attack
    def melee(self, letter):
        style, step = self.style, "ABCD".index(letter)
        if style in ("gun", "rifle", "cannon", "bow"):
            return self.shots([(0.12, 0.12, 0.12, 0.2)[step] if style != "bow" else 0.26],
                              {"bow": 0.72, "cannon": 0.7}.get(style, 0.44))
        if style == "guns":
            return self.shots([0.1, 0.2] if step < 3 else [0.1, 0.17, 0.24, 0.31], 0.46 if step < 3 else 0.6, left=True)
        order = {"blade": (self.slash, self.backhand, self.chop, None), "twin": (self.slash, None, self.chop, None),
                 "pole": (self.thrust, self.slash, self.thrust, None),
                 "heavy": (self.slash, self.backhand, self.chop, self.chop), "fist": (self.thrust, None, self.chop,
                                                                                      None)}[style]
        hit = 0.24 if step < 2 else 0.3
        if order[step]:
            moments = order[step](hit)
        elif step == 1:  # the other hand
            moments = [(time, mirrored(change)) for time, change in (self.slash if style == "twin" else self.thrust)(hit)]
            moments = [(time, {name: value for name, value in change.items() if not name.endswith("Foot")}) for time,
                       change in moments]
        else:
            moments = self.spinning(0.12, 0.42, both=style == "twin")
            return self.clip(0.74, self.unwound(moments, 0.74), boost=(0.14, 0.4))
        held = 0.09 if style == "heavy" or order[step] == self.chop else 0.06
        return self.clip(hit + 0.34, landed(moments, hit, held) + [self.back(hit + 0.34)])

    # ---- skills
    def Sweep(self):
        return self.clip(0.95, self.unwound([(0.16, CROUCH | {"chest": (0, 50, 0), "rArm": (-10, 54, 96), "rHand": (60, 0, 0),
                                                              "grip": (0, 0, 0)})] + self.spinning(0.26, 0.56), 0.95), boost=(0.2, 0.5))

    def Flurry(self):
        moments = []
        for number in range(5):
            hit = 0.16 + number * 0.16
            blow = self.slash(hit) if number % 2 == 0 else self.backhand(hit)
            moments += [(hit - 0.07, blow[0][1]), (hit, blow[1][1])]
        return self.clip(1.15, moments + [(0.92, self.backhand(0.9)[2][1]), self.back(1.15)])

    def Lunge(self):
        return self.clip(0.9, self.thrust(0.34)[:2] + [(0.6, {"hips": (0, -0.26, 0.32)}), self.back(0.9)], boost=(0.22, 0.6))

    def Whirl(self):
        return self.clip(1.5, self.unwound(self.spinning(0.16, 1.2, turns=4, both=self.style == "twin"), 1.5),
                         boost=(0.16, 1.1))

    def leap(self, top, hit, length, landing):
        up = {"hips": (0, 0.75, 0.1), "lFoot": (-0.06, 0.95, 0.25, 30, -4), "rFoot": (0.08, 0.62, -0.3, 56, 14),
              "wing": (0, 36, 0)}
        return self.clip(length, [(0.12, CROUCH | {"hips": (0, -0.42, 0), "spine": (24, 0, 0)}),
                                  (top, up | self.chop(1)[0][1]
                                   | {"hips": up["hips"], "lFoot": up["lFoot"]}), (hit, landing), (hit + 0.2, landing), self.back(length)], boost=(0.14, hit - 0.06))

    def Cleave(self):
        return self.leap(0.36, 0.54, 1.1, STEP | self.chop(1)[2][1] | {"hips": (0, -0.4, 0.2)})

    def Slam(self):
        return self.leap(0.4, 0.58, 1.2, {"hips": (0, -0.58, 0.08), "spine": (36, 0, 0), "chest": (14, 0, 0),
                                          "rArm": (-34, 0, 10), "lArm": (-34, 0, -10), "rFore": (-6, 0, 0), "lFore": (-6, 0, 0), "rFoot": (0.18, 0, -0.2, 30, 22), "lFoot": (-0.16, 0, 0.26, 0, -14), "grip": (0, 0, 0)})

    def Quake(self):
        low = {"hips": (0, -0.6, 0.1), "turn": (18, -10, 0), "spine": (40, 0, 0), "chest": (10, -20, 0), "rArm": (-40, 0, 4),
               "rFore": (-4, 0, 0), "lArm": (30, 0, -50), "rFoot": (0.1, 0, -0.5, 50, 20), "lFoot": (-0.1, 0, 0.36, 0, -6), "grip": (0, 0, 0)}
        return self.clip(1.3, [(0.26, self.chop(1)[0][1]), (0.42, low), (0.46, low | {"hips": (0, -0.63, 0.1)}), (0.9, low),
                               self.back(1.3)])

    def Charge(self):
        lean = {"hips": (0, -0.22, 0.24), "turn": (26, 44, 0), "spine": (18, 0, 0), "chest": (0, 20, 0),
                "lArm": (-44, 30, -16), "lFore": (-90, 0, 0), "rArm": (44, 0, 20), "grip": (0, 0, 0), "lFoot": (-0.04, 0.06, 0.4, 0, 0), "rFoot": (0.04, 0.08, -0.64, 60, 10)}
        return self.clip(1.1, [(0.14, CROUCH), (0.26, lean), (0.5, lean | {"hips": (0, -0.18, 0.24)}), (0.72, lean),
                               self.back(1.1)], boost=(0.16, 0.72))

    def Guard(self):
        cross = {"hips": (0, -0.2, 0), "spine": (10, 0, 0), "rArm": (-62, -44, 14), "rFore": (-78, 0, 0),
                 "lArm": (-62, 44, -14), "lFore": (-78, 0, 0), "grip": (0, 0, 0), "wing": (0, 60, 0)}
        return self.clip(1.0, [(0.2, cross), (0.66, cross | {"hips": (0, -0.22, 0)}), self.back(1.0)])

    def Call(self):
        return self.clip(1.1, [(0.16, CROUCH | {"spine": (14, 0, 0)}), (0.36, {"hips": (0, 0, 0), "spine": (-12, 0, 0),
                                                                               "head": (-16, 0, 0), "rArm": (-172, 0, 8), "rFore": (-6, 0, 0), "lArm": (18, 0, -40), "wing": (0, -36, 0), "grip": (0, 0, 0)}), (0.76, {"hips": (0, 0.02, 0), "rArm": (-174, 0, 10)}), self.back(1.1)])

    def Storm(self):
        up = {"hips": (0, 0.42, 0), "spine": (-14, 0, 0), "head": (-10, 0, 0), "rArm": (-30, 0, 118), "lArm": (-30, 0, -118),
              "rFore": (-10, 0, 0), "lFore": (-10, 0, 0), "rFoot": (0.02, 0.32, -0.2, 62, 10), "lFoot": (-0.02, 0.48, 0.06, 46, -8), "wing": (-8, -44, 0), "grip": (0, 0, 0)}
        return self.clip(2.0, [(0.2, CROUCH | {"hips": (0, -0.4, 0), "rArm": (-30, -40, 20), "lArm": (-30, 40, -20)}),
                               (0.5, up), (1.0, up | {"hips": (0, 0.5, 0)}), (1.5, up), self.back(2.0)], boost=(0.22, 1.6))

    def Finale(self):
        moments = self.slash(0.26)[:2] + self.backhand(0.5)[:2] + self.thrust(0.78)[:2] + self.spinning(0.94, 1.3) + [(1.48, self.chop(1)[0][1] | {"spin": (-360,)}), (1.62, STEP | self.chop(1)[1][1])]
        return self.clip(2.1, self.unwound(moments, 2.1), boost=(0.9, 1.3))

    def Avalanche(self):
        pound = self.chop(1)
        return self.clip(2.2, [(0.3, pound[0][1] | {"lArm": (-166, 0, -16), "lFore": (-50, 0, 0)}),
                               (0.48, pound[2][1] | {"lArm": (-44, 0, -4), "lFore": (-8, 0, 0), "hips": (0, -0.46, 0.1)}),
                               (0.8, pound[0][1] | {"lArm": (-166, 0, -16),
                                                    "lFore": (-50, 0, 0)}), (0.98, pound[2][1] | {"lArm": (-44, 0, -4), "hips": (0, -0.46, 0.1)}),
                               (1.36, pound[0][1] | {"hips": (0, 0.3, 0), "lFoot": (-0.06, 0.5, 0.2, 30, -4),
                                                     "rFoot": (0.06, 0.4, -0.2, 40, 10), "lArm": (-170, 0, -12)}), (1.56, pound[2][1] | {"lArm": (-44, 0, -4), "hips": (0, -0.6, 0.1)}), (1.8, {}), self.back(2.2)])

    def AimVolley(self):
        return self.shots([0.14 + 0.11 * i for i in range(8)], 1.25, left=self.style == "guns")

    def AimPierce(self):
        return self.shots([0.55], 1.0, low=0.1)

    def AimBeam(self):
        return self.shots([0.3 + 0.12 * i for i in range(10)], 1.8, low=0.06)

    def AimMortar(self):
        return self.shots([0.45], 1.1, lift=34, low=0.2)

    def Swarm(self):
        open_ = {"hips": (0, -0.14, 0), "spine": (18, 0, 0), "chest": (10, 0, 0), "rArm": (24, 0, 66), "lArm": (24, 0, -66),
                 "wing": (0, -50, 0), "grip": (0, 0, 0)}
        return self.clip(1.4, [(0.2, open_), (0.5, open_ | {"spine": (22, 0, 0)}), (0.9, open_), self.back(1.4)])

    def Mines(self):
        return self.clip(1.0, [(0.2, CROUCH | {"hips": (0, -0.34, 0), "chest": (10, 50, 0), "lArm": (-50, 0, -20)}),
                               (0.46, {"hips": (0, -0.3, 0.06), "chest": (8, -56, 0), "turn": (6, -20, 0),
                                       "lArm": (64, -20, -40), "lFore": (-6, 0, 0)}), self.back(1.0)])


SHARED = ("Idle", "SpecialIdle", "Walk", "Run", "Hover", "Fly", "Aiming", "Dash", "Landing", "Hitted", "HittedBehind", "Fall",
          "Getup", "Die", "DieLying", "Ready", "Transform",
          "StrafeForward", "StrafeBackward", "StrafeLeft",
          "StrafeRight", "AimDown", "AimUp", "Flinch")


def movement(school, style, name):
    moves = Blows(school, style)
    if name.startswith("Melee_"):
        return moves.melee(name[-1])
    if not hasattr(moves, name):
        sys.exit(f"content/tables/skills.yaml: there is no movement {name} in tools/mecha/blows.py")
    return getattr(moves, name)()
