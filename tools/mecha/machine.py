"""The state machine of a unit: which movement follows which, by the parameters that battles set."""
from weapons import STYLES

# The kinds of actions, by the numbers that battles use.
IDLE, DIE, BEING_HIT, WALK, MELEE, SKILL, DASH, READY, TRANSFORM, RUN, SPECIAL_IDLE, LANDING = range(1, 13)

FALL = -4  # metres a second

PARAMETERS = {"action": IDLE, "triggerAction": "trigger", "normalAttackSeq": 0, "aiming": False, "skillIndex": 0, "air": False,
              "hittedLevel": 0,
              "triggerBeingHit": "trigger", "hittedAbsDir": 0, "aimEulerX": 0.0, "aimEulerY": 0.0, "aimDownWeight": 0.0, "aimUpWeight": 0.0,
              "strafeForwardWeight": 0.0, "strafeBackwardWeight": 0.0, "strafeLeftWeight": 0.0, "strafeRightWeight": 0.0, "lowerWalk": False, "speedY": 0.0}


def machine(moves, skills, pace=1):
    """The names of the clips begin with `moves`; skills are the names of the movements in the unit's slots. The tag of a
    state is the name under which battles wait for the movement: that of the action or of the skill. A larger `pace` slows down normal attacks."""
    states, ways = [], []

    def state(name, tag=None, clip=None, **more):
        states.append({"name": name, "tag": tag or name, "clip": f"{moves}{clip or name}", **more})

    def way(to, when, blend=0.1, **more):
        ways.append({**more, "to": to, "when": when, "blend": blend})

    for name, action, blend in (("Idle", IDLE, 0.18), ("Walk", WALK, 0.12)):
        state(name)
        way(name, [f"action == {action}", f"speedY > {FALL}"], blend)
        # Only in a longer fall: a step down ends before it gets so fast.
        way("Fly", [f"action == {action}", f"speedY < {FALL}"], 0.2)
    state("Fly")
    state("Run")
    way("Run", [f"action == {RUN}"], 0.14)
    # A unit that already lies on the ground doesn't fall again.
    state("Die")
    state("DieLying", "Die")
    lying = ["Down", "DieLying"]
    way("Die", [f"action == {DIE}"], 0.08, unless=lying)
    way("DieLying", [f"action == {DIE}"], 0.05, **{"from": "Down"})
    for number in range(4):
        state("Melee_" + "ABCD"[number], speed=round(1 / pace, 4))
        way("Melee_" + "ABCD"[number], [f"action == {MELEE}", "triggerAction", f"normalAttackSeq == {number}"], 0.05,
            again=True)
    for slot, name in enumerate(skills):
        state(f"Skill{slot + 1}", name, name)
        way(f"Skill{slot + 1}", [f"action == {SKILL}", "triggerAction", f"skillIndex == {slot}"], 0.06, again=True)
    for name, action in (("Dash", DASH), ("Ready", READY), ("Transform", TRANSFORM), ("SpecialIdle", SPECIAL_IDLE)):
        state(name)
        way(name, [f"action == {action}", "triggerAction"], 0.06, again=True)
    for name in ("Hover", "Aiming"):  # screens ask for them by name
        state(name)
    # A hard hit throws the unit down; it gets up by itself once it lies on the ground.
    state("Down", "Hitted", "Fall")
    way("Down", [f"action == {BEING_HIT}", "triggerBeingHit", "hittedLevel > 1"], 0.05, again=True)
    state("HittedBehind", "Hitted")
    way("HittedBehind", [f"action == {BEING_HIT}", "triggerBeingHit", "hittedAbsDir > 110"], 0.04, again=True)
    state("Hitted")
    way("Hitted", [f"action == {BEING_HIT}", "triggerBeingHit"], 0.04, again=True)
    state("Landing")
    way("Landing", [f"action == {LANDING}", "triggerBeingHit"], 0.05, again=True)
    state("Getup")
    ways.append({"from": "Down", "to": "Getup", "when": ["!air"], "after": 1, "blend": 0.1})

    strafe = [{"clip": f"{moves}Strafe{way}",
               "weight": f"strafe{way}Weight"} for way in ("Forward", "Backward", "Left", "Right")]
    legs = ["Root_01/Hips/LeftLeg", "Root_01/Hips/RightLeg"]
    return {"asset": "StateMachine", "parameters": PARAMETERS, "layers": [
        {"name": "Body", "states": states, "transitions": ways},
        {"name": "Legs", "bones": legs, "states": [{"name": "Standing"}, {"name": "Strafe", "blend": strafe}],
         "transitions": [{"from": "Standing", "to": "Strafe", "when": ["lowerWalk"], "blend": 0.15},
                         {"from": "Strafe", "to": "Standing", "when": ["!lowerWalk"], "blend": 0.15}]},
        {"name": "AimDown", "adding": True, "weight": "aimDownWeight",
         "states": [{"name": "AimDown", "clip": f"{moves}AimDown"}]},
        {"name": "AimUp", "adding": True, "weight": "aimUpWeight", "states": [{"name": "AimUp", "clip": f"{moves}AimUp"}]},
        # A hit that does not stop the action only shakes it.
        {"name": "Flinch", "adding": True, "states": [{"name": "Steady"}, {"name": "Flinch", "clip": f"{moves}Flinch"}],
         "transitions": [{"to": "Flinch", "when": ["triggerBeingHit", f"action != {BEING_HIT}", f"action != {LANDING}"],
                          "blend": 0.03, "again": True},
                         {"from": "Flinch", "to": "Steady", "after": 1, "blend": 0}]}]}


def other_shape(moves):
    """For the second shape of a unit, which only stands and moves. Any other action brings the first shape back."""
    return {"asset": "StateMachine", "parameters": PARAMETERS, "layers": [
        {"name": "Body", "states": [{"name": name, "tag": name, "clip": f"{moves}Shape{clip}"}
                                    for name, clip in (("Idle", "Idle"), ("Walk", "Walk"), ("Run", "Walk"))],
         "transitions": [{"to": name, "when": [f"action == {action}"], "blend": 0.12}
                         for name, action in (("Idle", IDLE), ("Walk", WALK), ("Run", RUN))]}]}


def style_of(unit):
    kinds = unit.get("weaponCategories") or [unit.get("weapon", "NONE")]
    return STYLES[kinds[0]]
