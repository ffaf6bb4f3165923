"""Makes the events of skills from the patterns in moves.yaml: one template for each machine (build/made/Skills), one object for each skill."""
import glob
import math
import os
import re

import yaml

from nodes import Node, replace
from source import Block, fault, read

moves = read("moves")

BONES = "none Root_01 LeftWeapon RightWeapon LeftLeg RightLeg LeftHand RightHand 8 9".split() + [f"Ef_muzzle_{n:02}" for n in range(10)]
BONES += [f"Ef_vernier_{n:02}" for n in range(5)] + "25 26 27 28 29 Ef_muzzle_10 Ef_muzzle_11".split()
FEATURES = ["Default", "Weapon", "Vernier"] + [f"Weapon_{n}" for n in range(2, 10)] + ["RunVernier", "SpecialMode", "Hitted"]

# For each kind of event: the names of its values in moves.yaml, and the fields that they fill.
AREA = {"box": "paraPos", "sector": "paraEulerAngles"}
PLACE = {"at": "paraPos", "turn": "paraEulerAngles"}
SOUND = {"sound": "sound", "louder": "soundVolume"}
HIT = AREA | SOUND | {"more": "para3", "push": "paraVelocity", "ahead": "isVelocityZForward", "effect": "paraPrefab", "hit": "attackHitInfo",
                      "buff": "paraBuffInfo"}
EFFECT = PLACE | {"bone": "para2", "effect": "paraPrefab"}
BULLET = PLACE | {"bone": "para2", "speed": "paraVelocity", "bullet": "paraPrefab"}
MS = {"ms": "para3"}
FEATURE = {"feature": "para2", "stays": "para3"}
KINDS = {
    "FIRE_BULLET": BULLET | {"does": "para1"}, "FIRE_PARTICLE": EFFECT | {"ms": "para1"},
    "IGNORE_DAMAGE_PLAYER": MS, "IGNORE_DAMAGE": MS, "IGNORE_PAIN": MS, "IGNORE_PAIN_PLAYER": MS, "UNTARGETABLE_ON": MS,
    "PARTICLE_EMIT_ON": EFFECT | {"slot": "para1", "follow": "para3"}, "PARTICLE_EMIT_OFF": {"slot": "para1", "lets_go": "para3"},
    "ATTACH_BULLET": BULLET | {"slot": "para1", "does": "para3"}, "DETACH_BULLET": {"slot": "para1", "ms": "para3"},
    "SOUND_ONESHOT": SOUND, "SOUND_ON": SOUND | {"loops": "para2"}, "WARN_DAMAGE_LINE": EFFECT | {"line": "paraVelocity", "ms": "para1"},
    "TRANSFORM_STATE": EFFECT | {"follow": "para3"}, "WEAPON_DISPLAY": {"shown": "para1"},
    "EMIT_BOMB": PLACE | {"ms": "para1", "bomb": "paraPrefab"}, "SWITCH_MODEL_TYPE": {"model": "para1"}, "CAMERA_ZOOM_LEVEL": {"percent": "para1"},
    "SUMMON_NPC": PLACE | {"who": "para1", "level": "para2", "seconds": "para3"},
    "BODY_TRAIL_ON": {"pictures": "para1", "ms": "para2", "every": "para3"},
    "MODEL_FEATURE_ON": FEATURE, "MODEL_FEATURE_OFF": FEATURE, "MODEL_FEATURE_RESTORE": FEATURE,
    "ALLOW_MOVE": {"speed": "paraVelocity", "turning": "paraEulerAngles", "aims": "para1", "legs": "para2"}}
for _many in ("SINGLE", "MULTIPLE"):
    KINDS |= {f"DAMAGE_{_many}": HIT | {"gain": "para1", "add": "para2"}, f"HP_DAMAGE_{_many}": HIT | {"points": "para1", "share": "para2"},
              f"HEAL_{_many}": AREA | {"points": "para1", "share": "para2", "raises": "para3", "effect": "paraPrefab"},
              f"SUPPLY_SP_{_many}": AREA | {"points": "para1", "share": "para2", "effect": "paraPrefab"},
              f"BUFF_{_many}": AREA | {"buff": "paraBuffInfo"}, f"CLEAN_BUFF_{_many}": AREA,
              f"ADD_DAMAGE_SHIELD_{_many}": AREA | {"points": "para1", "bone": "para2", "seconds": "para3", "effect": "paraPrefab"}}
KINDS |= {kind: {} for kind in """ACCEPT_ACTION_ON ACCEPT_ACTION_OFF ACCEPT_BUFFER_ACTION ACCEPT_BUFFER_ACTION_OFF PEND_BUFFER_ACTION
    PEND_BUFFER_ACTION_BUFFER_OFF SOUND_OFF CAMERA_VIBRATE CAMERA_ZOOM_IN CAMERA_ZOOM_OUT CAMERA_RETURN CAMERA_CURVE_ON CAMERA_CURVE_OFF SUICIDE
    HIDE_RENDERER SHOW_RENDERER BODY_TRAIL_OFF ALLOW_MOVE_OFF CLEAR_TEMP_TARGET UNTARGETABLE_OFF""".split()}
# Kinds of events that a ship can use, since it has no body.
WITHOUT_BODY = re.compile(r"(HP_)?DAMAGE_|HEAL_|(CLEAN_)?BUFF_|SUPPLY_|ADD_DAMAGE|FIRE_|PARTICLE_|SOUND_|CAMERA_VIBRATE|SUMMON|EMIT_BOMB")

files = {}  # path below build/made: its tree
_awaited = set()


def widened(effect, wide, far):
    """A template that shows the effect so many times as wide, and as far ahead."""
    tenths = [round(wide * 10), round(far * 10)]
    if tenths == [10, 10] or not effect:
        return effect
    name = f"{os.path.basename(effect)}{tenths[0]}" + (f"x{tenths[1]}" if wide != far else "")
    files[f"battle/wide/{name}"] = node = Node(name)
    node.place = {"scale": [tenths[0] / 10, 1, tenths[1] / 10]}
    shown = node.add("Effect")
    shown.use = effect.removeprefix("asset:")
    with open(f"content/{shown.use}.yaml") as file:
        own = yaml.safe_load(file).get("place")
    if own:  # the whole template stands at its height: whoever turns it doesn't turn it into the ground
        node.place["at"], shown.place = own["at"], own | {"at": [0, 0, 0]}
    return f"asset:battle/wide/{name}"


def template(folder, name, school, foe=False):
    """The template of the school, or else the common one; enemies may have their own. None if there is none yet."""
    for own in (*((name + "Foe" + school, name + "Foe") if foe else ()), name + school, name):
        if os.path.exists(f"content/battle/{folder}/{own}.yaml"):
            return f"asset:battle/{folder}/{own}"
    _awaited.add(f"battle/{folder}/{name}")
    return None


class Move:
    """One skill: the numbers of its pattern, changed by role and school of the machine."""

    def __init__(self, pattern, place, school="", role=None, own=None, damage="PHY_MELEE", touch=None, bends=(), parts=1, foe=False, body=0):
        self.parts = parts  # number of hits that share the power
        self.first_hit = 0  # which of the school's three sounds it begins with
        self.foe = foe
        self.pattern, self.place, self.school, self.damage, self.touch = pattern, place, school.capitalize(), damage, touch
        self.material = self.school or "Shear"  # what its blows sound of
        own = own or {}
        self.numbers = {name: value for name, value in pattern.items() if isinstance(value, (int, float))}
        self.span = pattern.get("way")
        if self.span:
            self.numbers["way"] = self.span[2] if isinstance(self.span, list) else self.span
        for name in own:
            if name not in self.numbers:
                fault(f"{place}: this pattern has no {name}; it has {', '.join(sorted(self.numbers))}")
        self.school_bends = moves["schools"].get(school, {})
        self.pace = self.school_bends.get("pace", 1)
        for bend in (self.school_bends, moves["roles"].get(role, {}), *bends):
            for name, factor in bend.items():
                if name in self.numbers and name not in own and isinstance(factor, (int, float)):
                    self.numbers[name] = round(self.numbers[name] * factor, 3)
        self.numbers |= own | {"body": body}
        self.bullets = list(pattern.get("bullets", {}))

    def number(self, value, i=0):
        if isinstance(value, (int, float)):
            return value
        if isinstance(value, str) and re.fullmatch(r"[\w\s.,+*/%()>-]+", value) and "__" not in value:
            try:
                return round(eval(value, {"__builtins__": {}}, self.numbers | {"i": i, "max": max, "min": min}), 4)
            except (NameError, SyntaxError, TypeError, ZeroDivisionError) as error:
                fault(f"{self.place}: \"{value}\": {error}")
                return 0
        fault(f"{self.place}: {value} is no number")
        return 0

    def times(self, time):
        if isinstance(time, list):
            return [self.number(one) for one in time]
        if isinstance(time, dict):
            first, gap = self.number(time["from"]), self.number(time["every"])
            return [round(first + gap * i, 3) for i in range(int(self.number(time["times"])))]
        return [self.number(time)]

    def value(self, name, field, value, i):
        """The value for a field; None leaves the field out."""
        if name in ("effect", "bullet", "bomb"):
            return template(name + "s", value, self.school, self.foe)
        if name == "hit":
            return named(value, "hits", self.place)
        if name == "buff":
            return None if value == "own" else named(value, "buffs", self.place)
        if name == "sound":
            return "asset:Sounds/" + value.replace("{School}", self.material)
        if name in ("bone", "feature", "does"):
            known = {"bone": BONES, "feature": FEATURES, "does": self.bullets}[name]
            chosen = value[i % len(value)] if isinstance(value, list) else value
            if chosen not in known:
                fault(f"{self.place}: there is no {name} {chosen}; known are {', '.join(known)}")
                return 0
            return known.index(chosen)
        if field.startswith("para") and field[-1].isdigit() or field == "soundVolume":
            return round(self.number(value, i))
        if field == "isVelocityZForward":
            return bool(value)
        if not isinstance(value, list) or len(value) != 3:
            fault(f"{self.place}: {name} takes three numbers, not {value}")
            return None
        return [round(self.number(one, i), 3) for one in value]

    def event(self, kind, values, time=0, i=0):
        if kind not in KINDS:
            fault(f"{self.place}: there is no event {kind}; known are {', '.join(sorted(KINDS))}")
            return {}
        made = {"eventTime": round(time * self.pace, 3), "skillEventType": kind}
        if "DAMAGE_" in kind and kind.startswith(("DAMAGE", "HP_")):
            made["paraDamageType"] = self.damage
            values = {"effect": "Hit", "sound": f"Hit{{School}}{(self.first_hit + i) % 3 + 1}"} | ({"buff": self.touch} if self.touch else {}) | values
        wide = None
        for name, value in values.items():
            if name == "wide" and "effect" in values:
                wide = [self.number(one, i) for one in (value if isinstance(value, list) else [value, value])]
                continue
            if name not in KINDS[kind]:
                fault(f"{self.place}: {kind} has no {name}; it has {', '.join(KINDS[kind]) or 'no values'}")
                continue
            made[KINDS[kind][name]] = self.value(name, KINDS[kind][name], value, i)
        if wide:
            made["paraPrefab"] = widened(made.get("paraPrefab"), *wide)
        if self.foe and kind in ("SOUND_ONESHOT", "SOUND_ON"):  # a third quieter than the player's own
            made["soundVolume"] = round((made.get("soundVolume", 0) + 100) * 2 / 3) - 100
        if self.parts > 1 and kind.startswith("DAMAGE"):
            made["para3"] = round((100 + made.get("para3", 0)) * share(self.parts) / 100) - 100
        return {field: value for field, value in made.items() if value is not None}

    def info(self, more=(), kinds=None):
        """The fields of a SkillEventInfo."""
        events = []
        for time, kind, *values in [*more, *self.pattern["events"]]:
            if kinds and not kinds.match(kind):
                continue
            events += [self.event(kind, values[0] if values else {}, at, i) for i, at in enumerate(self.times(time))]
        events.sort(key=lambda event: event["eventTime"] if event else 0)
        made = {"events": events, "bulletEvents": [self.event(kind, values) for kind, values in self.pattern.get("bullets", {}).values()]}
        if self.span and not kinds:
            start, end = self.span[:2] if isinstance(self.span, list) else (max(self.numbers["strike"] - 0.16, 0), self.numbers["strike"])
            made |= {"locomotionEnable": True, "locomotionZ": self.curve([start, 0], [end, self.numbers["way"]])}
            if self.numbers.get("lift"):
                made["locomotionY"] = self.curve([start, 0], [(start + end) / 2, self.numbers["lift"]], [end, 0])
            elif self.numbers.get("hop"):
                edge = (end - start) / 5
                made["locomotionY"] = self.curve([start, 0], [start + edge, self.numbers["hop"]], [end - edge, self.numbers["hop"]], [end, 0])
        if "zoom" in self.pattern:
            made["cameraZoomLevel"] = self.curve(*self.pattern["zoom"])
        return made

    def curve(self, *points):
        return [[round(time * self.pace, 3), value] for time, value in points]

    def hurts(self):
        return any("DAMAGE_" in kind and "SHIELD" not in kind for _, kind, *_ in self.pattern["events"])

    def ending(self, pend="PEND_BUFFER_ACTION"):
        """When the next action may begin. A press shortly before that is kept until then."""
        free = self.numbers.get("free")
        return [] if free is None else [[max(free - 0.3, 0), "ACCEPT_BUFFER_ACTION"], [free, pend], [free + 0.06, "ACCEPT_ACTION_ON"]]


def named(name, section, place):
    if name not in moves[section]:
        fault(f"{place}: there is no {name} among the {section}; known are {', '.join(moves[section])}")
    return f"asset:battle/{section}/{name}"


def put(owner, name, info, buffs=()):
    """Adds the events to the template of this owner; answers the reference for the record of the skill. `buffs` has one for each level."""
    path = f"Skills/{owner}"
    root = files.setdefault(path, Node(owner))
    node = root.add(name, {"SkillEventInfo": info})
    for level, buff in enumerate(buffs, 1):
        node.add(f"Own{level}", {"BuffInfo": buff})
    if buffs:
        info["levelInfoArray"] = [{"buffInfo": f"Own{level}"} for level in range(1, len(buffs) + 1)]
    return {"assetPath": f"Assets/{path}.yaml", "assetName": name}


def weakening(pattern, strengths, seconds):
    """Levels add their value to a buff, also to a negative one. That would weaken it, so a negative one begins twice as strong."""
    if "weakens" not in pattern:
        return []
    return [{"modifierType": pattern["weakens"], "modifierValue": -2 * strength, "duration": seconds, "collisionGroup": 2, "cleanLevel": 5,
             "attachmentPrefab": template("effects", "Glued", ""), "attachBoneName": "Root_01"} for strength in strengths]


def strikes(kind):
    """Whether the event itself does damage; mines do theirs later."""
    pattern = moves["skills"].get(kind, {"events": []})
    return any(what.startswith("DAMAGE") for what in [*(event[1] for event in pattern["events"]), *(hit[0] for hit in pattern.get("bullets", {}).values())])


def share(parts):
    """Whole per cent of a skill's power that each of its hits has."""
    return round(100 / parts)


def differs_for_foes(kind):
    return "foes" in moves["skills"].get(kind, {})


def skill(owner, name, kind, power, place, school, body, role=None, own=None, damage="PHY_MELEE", touch=None, parts=1, foe=False):
    pattern = moves["skills"].get(kind)
    if not pattern:
        fault(f"{place}: moves.yaml does not say what happens in {kind}")
        return {}
    own = (own or {}) | (pattern.get("foes", {}) if foe else {})
    move = Move(pattern, place, school, role, own, damage, touch, parts=parts, foe=foe, body=body)
    always = move.school_bends.get("always", []) if move.hurts() else []
    # The player has paid for the skill, so small hits don't interrupt it before its first blow.
    steady = [0, "IGNORE_PAIN_PLAYER", {"ms": 1000 * move.pace * move.numbers["strike"] + 50}]
    info = move.info([steady, *always, *move.ending()])
    blows = [event["eventTime"] for event in info["events"] if event.get("skillEventType", "").startswith(("DAMAGE", "FIRE_BULLET", "EMIT_BOMB"))]
    if blows and max(blows) >= move.numbers.get("free", math.inf) * move.pace:
        fault(f"{place}: the next action cuts off the last blow of {kind}")
    return put(owner, name, info, weakening(pattern, [power], move.numbers.get("time")))


# Power of a ship's skill, all hits together: per cent of its attack, and points that help new ships. It can be used once a
# minute and should take a tenth of a boss's hit points.
SHIP_POWER, SHIP_ADDS, SHIP_AIMS = 500, 3200, 7


def ship_skill(owner, name, kind, rows, above, place, school, hits=1, is_shown=True):
    pattern = moves["skills"][kind]
    move = Move(pattern, place, damage="SP_MELEE", bends=[{"reach": 1.8, "width": 2, "sides": 1.8}], parts=hits)
    move.material = school
    info = move.info(kinds=WITHOUT_BODY)
    for event in info["events"]:
        if event.get("skillEventType") == "FIRE_BULLET":  # falls to the ground, a little ahead of the machine
            turn = event.get("paraEulerAngles", [0, 0, 0])
            event["paraEulerAngles"] = [round(turn[0] + math.degrees(math.atan2(above[1] - 1.2, SHIP_AIMS - above[2])), 1), *turn[1:]]
            event["paraVelocity"] = [0, 0, event["paraVelocity"][2]]
    if not is_shown:
        info["events"] = [event for event in info["events"] if event.get("skillEventType") not in ("SOUND_ONESHOT", "FIRE_PARTICLE")]
    strikes = [event for event in [*info["events"], *info["bulletEvents"]] if event.get("skillEventType", "").startswith("DAMAGE")]
    for event in strikes:
        event |= {"para1": SHIP_POWER - 100, "para2": SHIP_ADDS}
        if "paraEulerAngles" in event:  # all in its ring, on higher and lower ground, too
            event["paraEulerAngles"] = [90, *event["paraEulerAngles"][1:]]
    if strikes and kind != "swarm":  # darts fly to whoever is there
        info["events"].insert(0, field(f"{owner}{name}", strikes, any(event in info["bulletEvents"] for event in strikes), above))
    return put(owner, name, info, weakening(pattern, [row.get("damagePara2", 0) for row in rows], move.numbers.get("time")))


def field(name, strikes, is_shot, above):
    """Shows on the ground whom a ship will reach: a ring, or a row of them along a lane."""
    reach = max(event.get("paraEulerAngles", [0, 0, 0])[2] for event in strikes)
    side, _, length = max((event.get("paraPos", [0, 0, 0]) for event in strikes), key=lambda box: box[2])
    ahead = SHIP_AIMS - above[2] if is_shot else 0
    if is_shot and not reach:  # each shot hits whoever stands on its way down
        side, length, ahead = 1.4, 8.4, 2.5 - above[2]
    radius = reach or side
    node = Node(name)
    for number in range(max(round(length / 2 / radius), 1) if not reach else 1):
        ring = node.add(f"Ring{number + 1}", {"LyingOnGround": {"falls": ["Default", "Ground", "Floor"]}})
        ring.place = {"at": [0, 0, round(ahead + (radius * (2 * number + 1) if length and not reach else 0), 2)]}
        light = ring.add("Light", {"ParticleSystem": {
            "falls": ["Default", "Ground", "Floor"], "rate": 0, "bursts": [{"count": 1}], "duration": 0.1, "lifetime": {"from": 1.3, "to": 1.3},
            "speed": {"from": 0, "to": 0}, "width": {"from": 2 * radius, "to": 2 * radius}, "widthOverLife": [[0, 0.85], [0.12, 1], [1, 1]],
            "colors": ["#ffb454"], "colorOverLife": ["#ffffff00", "#ffffff", "#ffffffc0", "#ffffff00"]}})
        light.place = {"at": [0, 0.1, 0]}
    files[f"battle/fields/{name}"] = node
    return {"eventTime": 0, "skillEventType": "FIRE_PARTICLE", "para1": 1400, "paraPos": [0, -above[1], 0], "paraPrefab": f"asset:battle/fields/{name}"}


def blow(owner, name, style, letter, place, school, body, role, arm, damage, touch=None, pace=1):
    """One step of a normal attack; `arm` is how far this machine reaches, `pace` how slowly it strikes, both 1 for most."""
    pattern = moves["blows"][style][letter]
    # Machines of players all move equally far towards a target. Enemies strike slowly and walk there.
    way = {"way": round(pattern["way"] * (1 if pace == 1 else 0.5), 2)} if "way" in pattern else None
    move = Move(pattern, place, school, role, way, damage, touch if letter == "D" else None, [{"reach": arm, "hop": pace == 1}], foe=pace > 1, body=body)
    move.pace *= pace
    move.first_hit = "ABCD".index(letter)
    move.numbers["free"] = round(move.numbers["strike"] + move.numbers.get("late", 0.2), 3)
    more = move.ending()[1:]  # presses are kept from the first moment on
    if move.numbers.get("aims"):
        more.append([0, "ALLOW_MOVE", {"speed": [5, 0, 5], "turning": [0, 180, 0], "aims": 1, "legs": 1}])
    elif pace == 1:  # towards the target; with the stick pushed it goes further
        strike = move.numbers["strike"]
        more += [[0, "ALLOW_MOVE", {"speed": [2, 0, 6], "turning": [0, 360, 0], "aims": 1}], [strike, "ALLOW_MOVE_OFF"],
                 [max(strike - 0.14, 0), "IGNORE_PAIN_PLAYER", {"ms": 160}]]
    if pace > 1:  # a slow one turns to its target late, and shows when it begins
        more.append([max(move.numbers["free"] - 0.45 / move.pace, 0), "ACCEPT_BUFFER_ACTION"])
        more += [[0, "PARTICLE_EMIT_ON", {"slot": 6, "bone": "Root_01", "follow": 1, "effect": "Tell"}]] if letter == "A" else []
    steady = moves["roles"].get(role, {}).get("steady")
    if steady:
        more.append([0, "IGNORE_PAIN_PLAYER", {"ms": steady}])
    if letter == "D":
        more += move.school_bends.get("always", [])
    return put(owner, name, move.info(more))


def shape(owner, place, school):
    move = Move(moves["shape"], place, school)
    return put(owner, "Shape", move.info(move.ending()))


def touched(name, place):
    """The text about a buff that comes with hits, in both languages."""
    if name not in moves["buffs"]:
        named(name, "buffs", place)  # tells it
        return ["", ""]
    buff = moves["buffs"][name]
    return [words.format(amount=abs(buff["modifierValue"]), seconds=buff["duration"]) for words in buff["says"]]


def lay_out_shared():
    """Hits, buffs and the skills that templates name themselves."""
    for name, info in moves["hits"].items():
        files[f"battle/hits/{name}"] = Node(name, {"AttackHitInfo": dict(info)})
    for name, buff in moves["buffs"].items():
        effect = template("effects", buff["effect"], "") if "effect" in buff else None
        fields = {field: value for field, value in buff.items() if field not in ("effect", "says")}
        files[f"battle/buffs/{name}"] = Node(name, {"BuffInfo": fields | {"attachmentPrefab": effect, "attachBoneName": "Root_01" if effect else None}})
    for name, one in [*moves["dashes"].items(), *moves["things"].items()]:
        own = Block((key, value) for key, value in one.items() if key not in ("dashPtCost", "strong"))
        own["strike"] = 0
        move = Move(own, one.place, one.get("school", ""))
        skill = {"animationName": one.get("animationName", ""), "targetMask": one.get("targetMask", "SELF"),
                 "levelInfoArray": [{"dashPtCost": one.get("dashPtCost", 0), "damagePara2": one.get("strong", 0)}],
                 "endAfterLastEventTime": one.get("ends", False),
                 "eventInfoRef": {"resRef": "self"}}  # inside the template, so it is always loaded
        files[f"Skills/{name}"] = Node(name, {"SkillInfo": skill, "SkillEventInfo": move.info(move.ending("PEND_BUFFER_ACTION_BUFFER_OFF"))})


def write(folder):
    for path, root in files.items():
        os.makedirs(os.path.dirname(f"{folder}/{path}"), exist_ok=True)
        replace(f"{folder}/{path}.yaml", "\n".join(root.lines()) + "\n")
    for old in glob.glob(folder + "/Skills/*.yaml") + glob.glob(folder + "/battle/*/*.yaml"):
        if old[len(folder) + 1:-len(".yaml")] not in files:
            os.remove(old)
    replace(folder + "/awaited.txt", "".join(f"{path}\n" for path in sorted(_awaited)))
    if _awaited:
        print(f"{len(_awaited)} templates that skills name are still to be made; {folder}/awaited.txt lists them")
