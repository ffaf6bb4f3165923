"""What the machines can do. Times are in seconds at the pace of the Edgewrights; Folders are quicker, Casters slower."""
from math import cos, radians, sin

from figure import HIP
from motion import RATE, STAND, clip, lifted
from space import about, angles_of, inverse, multiply, turned

PACE = {"PAPER": 0.9, "SHEAR": 1.0, "ROCK": 1.18}

# How each school stands, and how each kind of weapon is carried.
SCHOOL = {
    "PAPER": {"hips": (0, -0.04, 0), "rFoot": (0.02, 0, -0.16, 10, 16), "lFoot": (-0.02, 0, 0.14, 0, -8), "wing": (0, 8, 0)},
    "SHEAR": {"hips": (0, -0.09, 0), "turn": (0, 18, 0), "rFoot": (0.07, 0, -0.2, 0, 32), "lFoot": (-0.04, 0, 0.2, 0, -4)},
    "ROCK": {"hips": (0, -0.13, 0), "spine": (8, 0, 0), "rFoot": (0.16, 0, -0.06, 0, 22), "lFoot": (-0.16, 0, 0.08, 0, -22),
             "rArm": (2, 0, 24), "lArm": (2, 0, -24), "rFore": (-34, 0, 0), "lFore": (-34, 0, 0)},
}
HOLD = {
    "fist": {},
    "blade": {"rArm": (4, 0, 24), "rFore": (-38, 0, 0), "rHand": (22, 0, 0), "lArm": (14, 0, -16), "lFore": (-30, 0, 0)},
    "twin": {"rArm": (10, 0, 30), "rFore": (-36, 0, 0), "rHand": (24, 0, 0), "lArm": (10, 0, -30), "lFore": (-36, 0, 0),
             "lHand": (24, 0, 0)},
    "pole": {"rArm": (24, 0, 20), "rFore": (-62, 0, 0), "rHand": (30, -24, 0), "grip": (0.36, -0.09, 1)},
    "heavy": {"rArm": (-18, 0, 18), "rFore": (-132, 0, 0), "rHand": (-10, 0, 0), "lArm": (8, 0, -26), "lFore": (-40, 0, 0)},
    "gun": {"rArm": (-14, 0, 16), "rFore": (-58, 0, 0), "lArm": (10, 0, -16), "lFore": (-30, 0, 0)},
    "guns": {"rArm": (-14, 0, 20), "rFore": (-58, 0, 0), "lArm": (-14, 0, -20), "lFore": (-58, 0, 0)},
    "rifle": {"rArm": (16, 0, 26), "rFore": (-70, -34, 0), "grip": (0.1, -0.3, 1)},
    "bow": {"lArm": (-16, 0, -18), "lFore": (-44, 0, 0), "rArm": (10, 0, 14), "rFore": (-34, 0, 0)},
    "cannon": {"rArm": (-4, 0, 24), "rFore": (-72, 0, 0), "lArm": (10, 0, -20), "lFore": (-36, 0, 0)},
}
LYING = {"hips": (0, -1.0, -0.5), "turn": (-84, 0, 0), "spine": (-2, 0, 0), "chest": (0, 0, 0), "rArm": (-10, 0, 74),
         "lArm": (-6, 0, -66),
         "rFoot": (0.1, 0.02, 0.42, -20, 24), "lFoot": (-0.1, 0.02, 0.3, -20, -20), "gaze": (0,), "head": (4, 0, 0), "grip": (0, 0, 0)}


class Moves:
    """The movements of one school with one kind of weapon."""

    def __init__(self, school, style):
        self.school, self.style = school, style
        self.pace = PACE[school]
        self.stance = {**SCHOOL[school], **HOLD[style]}
        self.heavy = school == "ROCK"
        # Weapons that are held at their end lie flat beside the arm, not in the ground.
        flat = {"rHand": (84, 0, 0), "lHand": (84, 0, 0)} if style in ("blade", "twin", "pole", "heavy") else {}
        self.lying = LYING | flat | {"rFore": (-8, 0, 0), "lFore": (-14, 0, 0)}

    def clip(self, length, moments, **more):
        pace = self.pace
        for times in ("events", "boost", "dust"):
            if times in more:
                more[times] = [(time[0] * pace, time[1]) if times == "events" else time * pace for time in more[times]]
        return clip(round(length * pace, 3), [(time * pace, change) for time, change in moments], stance=self.stance, **more)

    def off(self, **change):
        """These values of the stance, changed by so much."""
        base = {**STAND, **self.stance}
        return {name: tuple(a + b for a, b in zip(base[name], by)) for name, by in change.items()}

    def back(self, time):
        """Back in the stance."""
        return (time, {**STAND, **self.stance})

    # ---- standing and going

    def Idle(self):
        up = 0.02 if not self.heavy else 0.015
        return self.clip(2.6, [self.back(0),
                               (1.3, self.off(hips=(0, -up, 0), spine=(2.5, 0, 0), rArm=(-3, 0, 3), lArm=(-3, 0, -3),
                                              wing=(3, 6, 0)))], loops=True)

    def SpecialIdle(self):
        if self.school == "ROCK":  # knocks its fists together
            return self.clip(2.2, [(0.5, {"rArm": (-52, -16, 34), "lArm": (-52, 16, -34), "rFore": (-62, 0, 0),
                                          "lFore": (-62, 0, 0), "spine": (2, 0, 0)}),
                                   (0.72, {"rArm": (-54, -44, 22), "lArm": (-54, 44, -22), "rFore": (-70, 0, 0),
                                           "lFore": (-70, 0, 0), "spine": (12, 0, 0)}),
                                   (1.0, {"rArm": (-52, -16, 34), "lArm": (-52, 16, -34), "spine": (2, 0, 0)}),
                                   (1.22, {"rArm": (-54, -44, 22), "lArm": (-54, 44, -22),
                                           "spine": (14, 0, 0)}), self.back(2.2)])
        if self.school == "PAPER":  # stretches like a bird
            return self.clip(2.4, [(0.8, {"hips": (0, 0.02, 0), "rArm": (0, 0, 82), "lArm": (0, 0, -82), "spine": (-12, 0, 0),
                                          "wing": (-10, -38, 0), "rFoot": (0.02, 0.34, 0.1, 50, 10), "head": (-10, 0, 0)}),
                                   (1.5, {"hips": (0, 0.02, 0), "rArm": (-10, 0, 70), "lArm": (-10, 0, -70),
                                          "wing": (0, 24, 0), "rFoot": (0.02, 0.3, 0.06, 50, 10)}),
                                   self.back(2.4)])
        return self.clip(2.0, [(0.5, {"rArm": (-70, -20, 10), "rFore": (-70, 0, 0), "head": (14, -14, 0),
                                      "chest": (0, 14, 0)}),  # looks along the edge
                               (1.3, {"rArm": (-74, -34, 10), "rFore": (-62, 0, 0), "head": (14, -18, 0), "chest": (0, 18, 0)}),
                               (1.5, {"rArm": (10, 20, 60), "rFore": (-10, 0, 0), "head": (0, 0, 0), "chest": (0, -8, 0)}),
                               self.back(2.0)])

    def Walk(self):
        """A run with long flights. On the ground a foot goes back as fast as most machines go ahead: 6.5 metres a second."""
        ahead, behind, lift = (0.34, 0.6, 0.34) if not self.heavy else (0.3, 0.5, 0.24)
        beat = 0.6  # the sound of the steps is as long: tools/sounds/effects.cpp
        wide = 0.1 if self.heavy else 0.0

        def foot(side, shift):
            s = 1 if side == "r" else -1
            x, out = s * wide, s * (14 if self.heavy else 3)
            moments = [(0, (x, 0, ahead, -6, out)), (0.12, (x, 0, (ahead - behind) / 2, 4, out)), (0.24, (x, 0, -behind, 34, out)),
                       (0.37, (x, lift * 0.9, -behind * 1.15, 66, out)), (0.58, (x, lift, -0.08, 34, out)),
                       (0.82, (x, lift * 0.6, ahead * 1.55, -12, out))]
            return [((time + shift) % 1 * beat, {side + "Foot": place}) for time, place in moments]

        moments = foot("r", 0) + foot("l", 0.5)
        swing = 30 if not self.heavy else 18
        sway = 0.05 if self.heavy else 0.02
        facing = -self.stance.get("turn", (0, 0, 0))[1]
        for half, x in ((0, 1), (0.5, -1)):
            moments += [(half * beat, self.off(turn=(9, facing - x * 10, 0), chest=(0, x * 16, 0), spine=(11, 0, -x * 2),
                                               hips=(x * sway, -0.08, 0)) | self.arms(x * swing)),
                        ((half + 0.12) * beat, self.off(hips=(x * sway, -0.13, 0))), ((half + 0.37) * beat, self.off(hips=(0, 0.04, 0)))]
        merged = {}
        for time, change in moments:
            merged.setdefault(round(time, 4), {}).update(change)
        return self.clip(beat, sorted(merged.items()), loops=True)

    def arms(self, swing):
        """The free hand swings more than the one that carries."""
        free = self.style in ("fist",)
        if self.style in ("pole", "rifle"):
            return self.off(rArm=(swing * 0.15, 0, 0))
        return self.off(rArm=(swing * (1 if free else 0.45), 0, 0),
                        lArm=(-swing * (0.45 if self.style in ("bow", "twin", "guns") else 1), 0, 0), lFore=(-18, 0, 0))

    def Run(self):
        """Gliding a hand above the ground, thrusters burning."""
        lean = 26 if not self.heavy else 18
        glide = {"turn": (lean, 0, 0), "spine": (8, 0, 0), "rFoot": (0.02, 0.2, -0.62, 62, 8),
                 "lFoot": (-0.03, 0.34, -0.08, 34, -6), "hips": (0, 0.02, 0.04), "wing": (6, 26, 0)}
        back = self.off(lArm=(34, 0, -12), rArm=(22 if self.style not in ("gun", "guns", "rifle", "cannon", "pole",
                                                                          "heavy") else 0, 0, 8))
        return self.clip(0.9, [(0, glide | back | {"hips": (0, 0.02, 0.04), "spine": (8, 0, 2)}),
                               (0.45, {"hips": (0, 0.06, 0.04), "spine": (6, 0, -2), "rFoot": (0.02, 0.23, -0.58, 58, 8),
                                       "lFoot": (-0.03, 0.31, -0.12, 38, -6)})],
                         loops=True, boost=(0,))

    def Hover(self):
        """Hangs on its thrusters, about to be dropped into a battle."""
        hang = {"turn": (10, 0, 0), "spine": (5, 0, 0), "wing": (4, 22, 0), "hips": (0, 0.3, 0),
                "rFoot": (0.04, 0.32, -0.34, 48, 10), "lFoot": (-0.04, 0.46, 0.04, 30, -8)} | self.off(rArm=(10, 0, 8), lArm=(10, 0, -8))
        return self.clip(1.8, [(0, hang), (0.9, {"hips": (0, 0.37, 0), "rFoot": (0.04, 0.37, -0.36, 52, 10),
                                                 "lFoot": (-0.04, 0.52, 0.02, 34, -8)} | self.off(rArm=(13, 0, 12), lArm=(13, 0, -12)))],
                         loops=True, boost=(0,))

    def Fly(self):
        """Falls, or is on its way up: arms out, the legs look for ground."""
        arms = {"rArm": (-24, 0, 62), "lArm": (-24, 0, -62), "grip": (0, 0, 0)}
        return self.clip(0.8, [(0, arms | {"hips": (0, 0.06, 0), "turn": (10, 0, 0), "spine": (8, 0, 3), "wing": (0, -34, 0),
                                           "rFoot": (0.08, 0.24, -0.34, 44, 12), "lFoot": (-0.08, 0.4, 0.16, 22, -10)}),
                               (0.4, {"hips": (0, 0.1, 0), "spine": (8, 0, -3), "rArm": (-16, 0, 70), "lArm": (-30, 0, -56), "wing": (0, -26, 0),
                                      "rFoot": (0.08, 0.3, -0.26, 40, 12), "lFoot": (-0.08, 0.34, 0.08, 28, -10)})], loops=True)

    def Dash(self):
        return self.clip(0.5, [(0.06, {"hips": (0, -0.26, 0), "turn": (16, 0, 0), "spine": (16, 0, 0),
                                       "rFoot": (0.04, 0, -0.28, 24, 10)}),
                               (0.14, {"hips": (0, -0.1, 0.2), "turn": (46, 0, 0), "spine": (10, 0, 0),
                                       "lFoot": (-0.03, 0.3, 0.0, 40, 0), "rFoot": (0.03, 0.16, -0.85, 74,
                                                                                    4), "lArm": (66, 0, -16), "wing": (10, 40, 0)} | self.off(rArm=(36, 0, 6))),
                               (0.34, {"hips": (0, -0.12, 0.2), "turn": (40, 0, 0), "lFoot": (-0.03, 0.22, 0.1, 30, 0),
                                       "rFoot": (0.03, 0.16, -0.8, 70, 4), "lArm": (60, 0, -18)}),
                               (0.5, self.off(hips=(0, -0.1, 0), turn=(6, 0, 0), spine=(6, 0, 0), lFoot=(0, 0, 0.14, 0, 0),
                                              rFoot=(0, 0, -0.12, 14, 0), lArm=(16, 0, 0), rArm=(0, 0, 0), wing=(0, 0, 0)))],
                         boost=(0.08, 0.4))

    def Landing(self):
        return self.clip(0.4, [(0, {"hips": (0, -0.06, 0), "rArm": (0, 0, 46), "lArm": (0, 0, -46)}),
                               (0.1, {"hips": (0, -0.44, 0), "spine": (26, 0, 0), "rFoot": (0.14, 0, -0.16, 16, 20),
                                      "lFoot": (-0.12, 0, 0.2, 0, -16)}),
                               self.back(0.4)], boost=(0, 0.12), dust=(0, 0.1))

    # ---- what lies over other movements: legs that walk while the arms fight, and where the body aims
    def strafe(self, right, ahead):
        wide = 0.08 if self.heavy else 0.02
        moments = {}
        for side, sign, shift in (("r", 1, 0), ("l", -1, 0.5)):
            for time, along, up in ((0, 0.3, 0), (0.25, 0, 0), (0.5, -0.3, 0), (0.75, 0, 0.16)):
                place = (sign * wide + right * along * 0.8, up, ahead * along * 1.2, 20 * up / 0.16, sign * 10)
                moments.setdefault(round((time + shift) % 1 * 0.6, 3), {})[side + "Foot"] = place
        return self.clip(0.6, sorted(moments.items()), loops=True, only=("rLeg", "rShin", "rFoot", "lLeg", "lShin", "lFoot"))

    def StrafeForward(self):
        return self.strafe(0, 1)

    def StrafeBackward(self):
        return self.strafe(0, -1)

    def StrafeLeft(self):
        return self.strafe(-1, 0)

    def StrafeRight(self):
        return self.strafe(1, 0)

    def leaning(self, down):
        """Leans towards the enemy, not towards where the chest looks: an archer stands sideways."""
        at = {**STAND, **self.stance, **self.aim()}
        seen = multiply(turned(at["turn"]), multiply(turned(at["spine"]), turned(at["chest"])))
        lean = multiply(inverse(seen), multiply(about((1, 0, 0), down), seen))
        return clip(0.1, [(0, {"chest": (0, 0, 0)}), (0.1, {"chest": angles_of(lean)})], only=("chest",))

    def AimDown(self):
        return self.leaning(22.5)

    def AimUp(self):
        return self.leaning(-22.5)

    def Flinch(self):
        return clip(0.34, [(0, {"spine": (0, 0, 0), "chest": (0, 0, 0)}), (0.03, {"spine": (-14, 0, 7), "chest": (-10, 16, 0)}),
                          (0.09, {"spine": (-14, 0, 7), "chest": (-10, 16, 0)}), (0.18, {"spine": (4, 0, -3)}), (0.34, {"spine": (0, 0, 0), "chest": (0, 0, 0)})], only=("spine", "chest"))

    # ---- being hit

    def Hitted(self):
        """Thrown back at once, and held there as long as the attacker's pose (`landed` in blows.py)."""
        struck = {"hips": (0, -0.12, -0.24), "turn": (-18, 16, 0), "spine": (-26, 0, 8), "chest": (-12, 26, 0), "head": (-30, 0, 0),
                  "rArm": (-34, 0, 58), "lArm": (-38, 0, -64), "rFoot": (0.06, 0, -0.42, 0, 20), "wing": (0, -24, 0), "grip": (0, 0, 0)}
        return self.clip(0.5, [(0.03, struck), (0.1, struck),
                               (0.24, {"hips": (0, -0.14, -0.2), "spine": (4, 0, 2), "chest": (6, 8, 0), "head": (8, 0, 0),
                                      "rArm": (-10, 0, 40), "lArm": (-16, 0, -40)}),
                               self.back(0.5)])

    def HittedBehind(self):
        """Pushed a step ahead."""
        return self.clip(0.5, [(0.07, {"hips": (0, -0.1, 0.2), "turn": (12, -10, 0), "spine": (-16, 0, -6), "chest": (-14, -12, 0),
                                       "head": (-22, 0, 0), "rArm": (38, 0, 44), "lArm": (42, 0, -50), "lFoot": (-0.06, 0, 0.46, 0, -10),
                                       "rFoot": (0.05, 0, -0.2, 30, 16), "wing": (0, 30, 0), "grip": (0, 0, 0)}),
                               (0.2, {"hips": (0, -0.18, 0.24), "turn": (20, -4, 0), "spine": (18, 0, 0), "chest": (8, 0, 0), "head": (6, 0, 0),
                                      "rArm": (-14, 0, 34), "lArm": (-20, 0, -36)}),
                               self.back(0.5)])

    def Fall(self):
        """Thrown over backwards; ends on its back."""
        return self.clip(0.9, [(0.1, {"hips": (0, 0.06, -0.2), "turn": (-34, 0, 0), "spine": (-16, 0, 0), "rArm": (-70, 0, 50),
                                      "lArm": (-70, 0, -50), "rFoot": (0.06, 0.22, 0.3, -30, 10), "lFoot": (-0.06, 0.34, 0.42, -40, -10), "gaze": (0.2,), "grip": (0, 0, 0)}),
                               (0.42, self.lying | {"hips": (0, -0.98, -0.5), "rFoot": (0.1, 0.5, 0.5, -60, 24),
                                               "lFoot": (-0.1, 0.42, 0.46, -50,
                                                         -20), "spine": (14, 0, 0)}), (0.56, {"hips": (0, -0.92, -0.52), "spine": (4, 0, 0)}), (0.7, self.lying), (0.9, self.lying)])

    def Getup(self):
        return self.clip(0.8, [(0, self.lying), (0.3, {"hips": (0, -0.78, -0.34), "turn": (-20, 0, 0), "spine": (30, 0, 0),
                                                  "rArm": (40, 0, 26), "lArm": (34, 0, -30), "rFoot": (0.12, 0, 0.06, 0, 24), "lFoot": (-0.12, 0, 0.2, 0, -20), "gaze": (0.6,)}),
                               (0.52, {"hips": (0, -0.5, -0.04), "turn": (14, 0, 0), "spine": (24, 0, 0)}), self.back(0.8)])

    def DieLying(self):
        """Rears up once more, then lies still."""
        return self.clip(0.9, [(0, self.lying), (0.14, self.lying | {"spine": (22, 0, 0), "head": (20, 0, 0), "rFore": (-40, 0, 0)}),
                               (0.4, self.lying | {"head": (2, 34, 0), "rArm": (-4, 0, 86)}), (0.9, {"head": (2, 38, 0)})])

    def Die(self):
        """Sinks to its knees, then falls on its face."""
        return self.clip(1.5, [(0.12, {"hips": (0, -0.1, -0.12), "spine": (-18, 0, 8), "head": (-20, 0, 0),
                                       "rArm": (-20, 0, 46), "lArm": (-20, 0, -50), "grip": (0, 0, 0)}),
                               (0.55, {"hips": (0, -0.62, 0.04), "turn": (6, 0, 0), "spine": (18, 0, -4), "head": (30, 0, 0),
                                       "rArm": (6, 0, 18), "lArm": (8, 0, -16), "rFoot": (0.1, 0, -0.42, 64, 16), "lFoot": (-0.1, 0, -0.36, 60, -14), "gaze": (0.3,)}),
                               (0.85, {"hips": (0, -0.66, 0.04), "spine": (24, 0, -2), "head": (36, 0, 0), "rArm": (2, 0, 14),
                                       "lArm": (2, 0, -12)}),
                               (1.2, {"hips": (0, -1.0, 0.16), "turn": (78, 6, 0), "spine": (4, 0, 0), "head": (6, 20, 0),
                                      "rArm": (-130, 0, 40), "lArm": (-34, 0, -34), "rFore": (-24, 0, 0), "rFoot": (0.1, 0.02, -0.95, 82, 16), "lFoot": (-0.12, 0.02, -0.88, 80, -16), "gaze": (0,)}),
                               (1.3, {"hips": (0, -0.97, 0.16)}), (1.5, {"hips": (0, -1.0, 0.16), "turn": (80, 6, 0)})])

    def Ready(self):
        """Gathers its strength, then strikes a pose. Fights only wait for the first half; the cut-in of a skill shows both."""
        gathered = self.off(hips=(0, -0.18, -0.08), spine=(9, 0, 0), chest=(0, 26, 0), rArm=(28, 0, 22), wing=(0, -26, 0))
        free = self.off(hips=(0, 0.02, 0.12), turn=(0, -14, 0), spine=(-10, 0, 0), chest=(-4, -34, 0), head=(-8, 12, 0), rArm=(-64, 0, 40),
                        lArm=(30, 0, -44), wing=(0, 40, 0))
        if self.school == "ROCK":  # a fist of that size would hide the face in its pictures
            free |= {"turn": (0, 0, 0), "chest": (-4, 4, 0), "rArm": (-20, 0, 84), "lArm": (30, 0, -30)}
            if self.style == "heavy":
                free["rHand"] = (133, 0, 0)
        further = {name: tuple(part * 1.35 for part in value) for name, value in free.items()}
        return self.clip(1.1, [(0.3, gathered), (0.5, gathered), (0.64, free), (1.1, further)], boost=(0.52, 1.05))

    def Transform(self):
        return self.clip(0.7, [(0.25, {"hips": (0, -0.4, 0), "spine": (30, 0, 0), "rArm": (-60, -50, 10),
                                       "lArm": (-60, 50, -10), "wing": (0, 50, 0)}),
                               (0.45, {"hips": (0, 0.04, 0), "spine": (-14, 0, 0), "rArm": (0, 0, 84), "lArm": (0, 0, -84),
                                       "wing": (0, -40, 0)}), self.back(0.7)], boost=(0.3, 0.6))

    # ---- the other shape: paper flies, steel skates, stone rolls

    def ShapeIdle(self):
        if self.school == "PAPER":
            return self.clip(1.6, [(0, self.kite(62, 0.5, -46)), (0.8, self.kite(58, 0.62, -14))], loops=True, boost=(0,))
        if self.school == "SHEAR":
            low = self.skate(0.14, 0.2)
            return self.clip(1.8, [(0, low), (0.9, low | {"hips": (0, -0.36, -0.1), "spine": (20, 0, 0)})], loops=True)
        return self.clip(2.0, [(0, rolled(-7)), (1.0, rolled(7))], loops=True)

    def ShapeWalk(self):
        if self.school == "PAPER":
            return self.clip(0.7, [(0, self.kite(84, 0.5, -50)), (0.35, self.kite(80, 0.6, 6))], loops=True, boost=(0,))
        if self.school == "SHEAR":
            strides = [(0, self.skate(0.1, 0.3) | {"rFoot": (0.34, 0.1, -0.72, 40, 30), "chest": (0, 16, 0), "hips": (-0.1, -0.4, 0)}),
                       (0.25, self.skate(0.16, 0.24)),
                       (0.5, self.skate(0.3, 0.1) | {"lFoot": (-0.34, 0.1, -0.72, 40, -30), "chest": (0, -16, 0), "hips": (0.1, -0.4, 0)}),
                       (0.75, self.skate(0.24, 0.16))]
            return self.clip(1.0, strides, loops=True, boost=(0,))
        # Round and round: the end of one turn is the beginning of the next.
        frames = round(0.6 * self.pace * RATE)
        return self.clip(0.6, [(0.6 * i / frames, rolled(360 * i / frames)) for i in range(frames + 1)]) | {"loop": True}

    def kite(self, lean, high, wing):
        """Flat on the air, arms and legs folded back."""
        return {"hips": (0, high, 0), "turn": (lean, 0, 0), "spine": (-6, 0, 0), "chest": (-6, 0, 0), "wing": (0, wing, 0), "grip": (0, 0, 0),
                "rArm": (8, 0, 16), "lArm": (8, 0, -16), "rFore": (-4, 0, 0), "lFore": (-4, 0, 0), "rHand": (0, 0, 0), "lHand": (0, 0, 0),
                "rFoot": (-0.08, high + 0.75, -0.95, 84, 4), "lFoot": (0.08, high + 0.7, -0.95, 84, -4)}

    def skate(self, right, left):
        """Low over both edges, the arms behind; how far ahead each foot glides."""
        return {"hips": (0, -0.4, -0.1), "turn": (48, 0, 0), "spine": (16, 0, 0), "chest": (0, 0, 0), "wing": (0, 34, 0), "grip": (0, 0, 0),
                "rArm": (74, 0, 20), "lArm": (74, 0, -20), "rFore": (-4, 0, 0), "lFore": (-4, 0, 0), "rHand": (0, 0, 0), "lHand": (0, 0, 0),
                "rFoot": (0.08, 0, right, 0, 10), "lFoot": (-0.08, 0, left, 0, -10)}


def rolled(angle):
    """Curled up, and turned ahead by so much round the middle of the ball; the feet go along."""
    cosine, sine = cos(radians(angle)), sin(radians(angle))

    def place(up, ahead):
        return up * cosine - ahead * sine, up * sine + ahead * cosine

    hips = (0.72 - place(0, 0.26)[0], -place(0, 0.26)[1])
    foot = (hips[0] + place(-0.16, 0.5)[0], hips[1] + place(-0.16, 0.5)[1])
    down = (angle + 180) % 360 - 180
    return {"hips": (0, hips[0] - HIP, hips[1]), "turn": (angle, 0, 0), "spine": (50, 0, 0), "chest": (40, 0, 0), "head": (44, 0, 0), "gaze": (0,),
            "grip": (0, 0, 0), "rArm": (-56, -34, 10), "lArm": (-56, 34, -10), "rFore": (-84, 0, 0), "lFore": (-84, 0, 0), "rHand": (0, 0, 0),
            "lHand": (0, 0, 0), "rFoot": (0.02, foot[0] - lifted(down), foot[1], down, 6), "lFoot": (-0.02, foot[0] - lifted(down), foot[1], down, -6)}
