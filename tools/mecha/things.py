"""Crates that players can break open: bodies, movements and the state machine."""
from solids import Solid, darker, lighter

IDLE, DIE, BEING_HIT = 1, 2, 3


class Crate:
    """Two bones: the box and its lid."""

    def __init__(self, look):
        self.tall, self.broad, self.grown = 2.2 * look["tall"], 1.3 * look["broad"], 1
        self.bones = {"Root_01": (None, (0, 0, 0)), "Box": ("Root_01", (0, 0, 0)),
                      "Lid": ("Box", (0, 0.78 * self.tall, -0.38 * self.broad))}

    def place(self, name):
        parent, place = self.bones[name]
        return tuple(a + b for a, b in zip(self.place(parent), place)) if parent else place

    def path(self, name):
        parent = self.bones[name][0]
        return (self.path(parent) + "/" if parent else "") + name

    def build(self, body, second, signal):
        s, b, t = Solid(), self.broad, self.tall
        s.block("Box", (0, 0.4 * t, 0), (b, 0.76 * t, 0.78 * b), body, bottom=(0.92, 0.92))
        for x in (-0.5, 0.5):
            s.block("Box", (x * b, 0.4 * t, 0), (0.1 * b, 0.8 * t, 0.84 * b), second, bottom=(1, 0.92))
        s.block("Box", (0, 0.05 * t, 0), (1.06 * b, 0.09 * t, 0.84 * b), darker(second))
        s.block("Box", (0, 0.62 * t, 0.4 * b), (0.2 * b, 0.2 * t, 0.06 * b), signal, light=True)
        s.block("Lid", (0, 0.07 * t, 0.38 * b), (1.08 * b, 0.2 * t, 0.86 * b), lighter(body, 0.15), top=(0.8, 0.7))
        s.block("Lid", (0, 0.08 * t, 0.38 * b), (0.16 * b, 0.22 * t, 0.9 * b), second, top=(1, 0.7))
        return s


def tracks(box, lid):
    return [{"path": "Root_01/Box", "field": "rotation", "smooth": True, "keys": box}, {"path": "Root_01/Box/Lid",
                                                                                        "field": "rotation", "smooth": True, "keys": lid}]


CLIPS = {"Idle": {"asset": "AnimationClip", "length": 0, "tracks": tracks([[0, 0, 0, 0]], [[0, 0, 0, 0]])},
         "Hitted": {"asset": "AnimationClip", "length": 0.4, "tracks": tracks([[0, 0, 0, 0], [0.06, -9, 0, 5],
                                                                               [0.16, 5, 0, -3], [0.4, 0, 0, 0]], [[0, 0, 0, 0], [0.1, -16, 0, 0], [0.3, 0, 0, 0]])},
         "Die": {"asset": "AnimationClip", "length": 0.7, "tracks": tracks([[0, 0, 0, 0], [0.08, -8, 0, 0], [0.25, 3, 0, 0],
                                                                            [0.4, 0, 0, 0]], [[0, 0, 0, 0], [0.16, -126, 0, 0], [0.3, -104, 0, 0], [0.42, -112, 0, 0]])}}


def machine(moves):
    return {"asset": "StateMachine", "parameters": {"action": IDLE, "triggerAction": "trigger", "triggerBeingHit": "trigger"},
            "layers": [
        {"states": [{"name": name, "tag": name, "clip": f"{moves}{name}"} for name in CLIPS],
         "transitions": [{"to": "Idle", "when": [f"action == {IDLE}"], "blend": 0.1},
                         {"to": "Die", "when": [f"action == {DIE}"], "blend": 0.02},
                         {"to": "Hitted", "when": [f"action == {BEING_HIT}", "triggerBeingHit"], "blend": 0.02,
                          "again": True}]}]}
