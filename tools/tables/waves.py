"""Who comes in a stage, and what happens there: from the lines of content/tables/waves to the programmes that a battle runs."""
import functools
import glob
import math
import os
import re

from balance import shared
from catalogue import enemies, enemies_file, one_of, units
from moves import moves
from nodes import Node, replace
from road import fights, plan_of
from roster import enemy_id
from source import ATTRIBUTES, fault, read

WEIGHTS = {"mob": 8, "shooter": 10, "brute": 14, "elite": 30, "boss": 60, "thing": 4}
MOST_WEIGHT = 160
MOST_HEADS = 8
NO_MATTER = 1000
SIDES = {"us": (1, 3), "them": (2, 4)}  # side and layer

made = {}  # id: Node
BOSSES = ("boss", "other boss")  # the same machine, but the second one is announced with another line
CROWD = ("one", "two", "three")  # names in patterns for many stages: the enemies of `crowd`, in another order for each stage

COMMANDS = {"stop": 0, "stand": 1, "patrol": 2, "go": 3, "chase": 4, "attack": 6, "roam": 9}


@functools.cache
def by_name():
    """Enemies and machines by their English name. Called late, after faults in their records were reported."""
    return {one["name"][-1]: id for table in (enemies, units) for id, one in table.records.items()}


class Stage:
    """The waves of one stage with their script, and the waves that single units bring."""

    def __init__(self, id, written, place, crowd=(), night=False):
        self.id, self.place, self.fight, self.crowd, self.night = id, place, fights[id], crowd, night
        self.plan = plan_of(fights[id]["map"])
        self.groups_there, self.features_there = [group for group in self.plan["enemies"] if group != "Around"], list(self.plan.get("features") or ())
        if "Light" in self.features_there:
            self.features_there.append("Flame")  # inside it; see lamp
        self.node = Node(f"Wave_{id}")
        self.table, self.weight, self.lines = {}, {}, []  # spawn entries by name; what some say when they appear
        self.waves, self.groups, self.signals = {}, {}, []  # the script: by wave, by enemy, and signals
        self.conditions = set()
        self.round = 0  # for waves that repeat: each round has more and stronger enemies
        self.written = written
        self.bosses = []

    def complain(self, text):
        fault(f"{self.place}: {text}")  # in the same words by day and by night, so that it is told once

    # ---- who

    def entry(self, name):
        """The spawn entry of somebody, made when it is named for the first time."""
        boss = name in BOSSES
        key = name if boss or not self.round else f"{name} {self.round + 1}"
        if key in self.table:
            return key
        id = self.fight["boss"] if boss else by_name().get(name.removeprefix("false "))
        if id is None:
            self.complain(f"nobody in enemies or units is called \"{name}\" in English")
            return name
        if id not in units and id not in enemies:  # a boss, and another check has told
            return name
        own = enemy_id(id)
        rank = enemies[own]["rank"] if own in enemies else "elite"
        numbers, level = enemies_file["ranks"][rank], self.fight["level"]
        record = f"StaticTables/NPCInfoRes/{own}"
        attributes = {key: numbers["init"][key] + (level - 1) * numbers["inc"].get(key, 0) for key in numbers["init"]}
        attributes |= {name: attributes[name] * self.fight["percent"] // 100 for name in ATTRIBUTES}
        strength = self.written.get("strength", 100)
        hardy, strong = strength if isinstance(strength, list) else (strength, strength)
        own_strength = self.written.get("boss") if boss else None
        if own_strength:
            hardy, strong = hardy * own_strength[0] // 100, strong * own_strength[1] // 100
        growth = (("hpMax", hardy), ("phyAtk", strong), ("spAtk", strong))
        attributes |= {name: max(attributes[name] * percent * (4 + self.round) // 400, 1) for name, percent in growth}
        boss_temper = enemies[own].get("bossAi") if boss and own in enemies else None
        if id in units and units[id].get("waits"):
            attributes["moveSpeed"] //= 4
        if name.startswith("false "):  # a mirage: it falls at the first hit and does no damage
            attributes |= {"hpMax": 1, "phyAtk": 1, "spAtk": 1}
        self.table[key] = {
            "npcSubIndex": key, "npcInfo": record, "aiInfo": self.temper(record, rank, boss_temper, own_strength) if rank != "thing" else None,
            "npcType": "Boss" if boss else "Elite" if rank in ("elite", "boss") else "Normal",
            "damageElementType": (units if id in units else enemies)[id]["defaultDamageElementType"], "unitAttrib": attributes}
        self.weight[key] = WEIGHTS["thing" if name.startswith("false ") else rank]
        if boss and self.fight["says"]:
            self.lines.append({"npcSubIndex": key, "pilotInfo": f"StaticTables/{self.fight['pilot']}",
                               "appearDialogId": self.fight["says" if name == "boss" else "other_says"]})
        return key

    def temper(self, record, rank, boss_temper, is_strong_boss):
        """`temper` of a stage replaces the one of its small enemies."""
        if boss_temper:
            return f"StaticTables/Shared/temper-{one_of(boss_temper, shared['ai'], self.place, 'temper')}"
        if is_strong_boss:
            return "StaticTables/Shared/temper-proud"
        if "temper" not in self.written or rank not in ("mob", "brute"):
            return record
        return f"StaticTables/Shared/temper-{one_of(self.written['temper'], shared['ai'], self.place, 'temper')}"

    def answer_calls(self):
        """Some skills of enemies call "Helper": the first small enemy of this stage, or the first of all."""
        small = [name for name in self.table if self.weight[name] == WEIGHTS["mob"]]
        helper = self.table[small[0] if small else self.entry(next(iter(enemies))["name"][-1])]
        self.table["Helper"] = helper | {"npcSubIndex": "Helper"}

    # ---- when

    def lay_out(self):
        programme = self.programme(self.written, self.node)
        if "Light" in self.features_there and self.bosses:
            self.lamp(programme)
        for boss in self.bosses[:-1]:
            boss["npcDieEventEnum"] = "VICTORY_GROUP_MEMBER"
        for moment, actions in (self.written.get("then") or {}).items():
            self.at(moment, actions.split(", "))
        self.friends(programme)
        self.answer_calls()
        programme["spawnNPCInfoTable"] = list(self.table.values())
        if self.lines:
            programme["spawnNPCDialogParamTable"] = self.lines
        for child in self.node.children:
            child.parts["EnemySpawnProgramme"]["spawnNPCInfoTable"] = list(self.table.values())
        self.posts(programme)
        if self.waves or self.groups or self.signals:
            self.node.parts["StageProgramme"] = {
                "waveEvents": [{"waveNumber": number} | group for number, group in sorted(self.waves.items())],
                "unitEvents": [{"spawnNPCIndex": name} | group for name, group in self.groups.items()],
                "stageSignalActions": self.signals}
        return self.node

    def lamp(self, programme):
        """The lamp of the place goes on when the last boss is down."""
        if "other boss" in self.table:  # whoever falls first: the flame is a part of the light, and only both together are seen
            programme.setdefault("initInactiveMapFeatureNames", []).append("Flame")
            self.at("boss dies", ["open Light"])
            self.at("other boss dies", ["open Flame"])
        elif len(self.bosses) > 1:  # the same one comes again, at the end of each round
            self.at(f"wave {self.bosses[-1]['waveNumber']} beaten", ["open Light"])
        else:
            self.at("boss dies", ["open Light"])

    def friends(self, programme):
        """Those who help; where players fight together, the battle is over when one of them falls."""
        for friend in self.written.get("friends", []):
            helper = self.table[self.entry(friend)] | {"npcSubIndex": friend}
            if "hold" in self.written:
                numbers = helper["unitAttrib"]
                helper["unitAttrib"] = numbers | {"hpMax": numbers["hpMax"] * self.written["hold"] // 100}
            programme.setdefault("helperInfoArray", []).append(helper)

    def posts(self, programme):
        """Where friends stand in a fight together: "-4 12, turn 20"."""
        for number, line in enumerate(self.written.get("posts", []), 1):
            place, _, turn = line.partition(", turn ")
            x, z = map(float, place.split())
            self.node.add(f"Post{number}").place = {"at": [x, 0, z], "turn": [0, float(turn or 0), 0]}
            programme.setdefault("helperSpawnPosArray", []).append(f"Post{number}")

    def programme(self, written, node):
        programme = {"initMostHeadCount": written.get("most", MOST_HEADS) + 2 * self.night, "initMostEnemyWeight": MOST_WEIGHT, "spawnEvents": [], "waveActions": []}
        if "pace" in written:  # its waves wait for nobody, so nobody has to make room for them
            programme |= {"initMostHeadCount": NO_MATTER, "initMostEnemyWeight": NO_MATTER}
        node.parts["EnemySpawnProgramme"] = programme
        for ours, theirs in (("open", "initActiveMapFeatureNames"), ("shut", "initInactiveMapFeatureNames")):
            if ours in written:
                programme[theirs] = [self.feature(name) for name in written[ours]]
        if "guard" in written:
            programme["primaryTargetNames"] = [target(one) for one in written["guard"]]
        if written.get("again"):
            programme["looping"] = True
        clock = 0.0
        is_stage = node is self.node
        for number, wave in enumerate(written["waves"] * written.get("rounds", 1), 1):
            self.round = (number - 1) // len(written["waves"])
            wave = {"come": wave} if isinstance(wave, list) else wave
            if is_stage:
                self.wave_rules(number, wave, programme)
            latest = 0.0
            for line in wave["come"]:
                event = self.event(line, number if is_stage else 0, programme)
                if event:
                    latest = max(latest, event["eventSpawnTime"])
                    event["eventSpawnTime"] = round(clock + latest, 2)
                    programme["spawnEvents"].append(event)
            clock += latest
        self.round = 0
        return programme

    def wave_rules(self, number, wave, programme):
        """A wave waits until the one before it is beaten, unless `when` says something else."""
        info = {"waveNumber": number}
        when = wave.get("when", "beaten" if number > 1 else "at once")

        def let(moment):
            self.at(moment, [f"let wave {number}"], waiting=number)
        if when != "at once":
            info["waitProgrammeConditionName"] = f"wave {number}"
            let(f"wave {number - 1} beaten" if when == "beaten" else when)
            if hurt := re.fullmatch(r"(.+) below [\d.]+", when):  # he may fall without passing that mark
                let(f"{hurt[1]} dies")
            if waited := re.fullmatch(r"(wave \d+) after [\d.]+", when):  # earlier, if nobody is left to fight
                let(f"{waited[1]} beaten")
            if "pace" in self.written:  # or after this time, even if the last wave is not beaten
                let(f"wave {number - 1} after {self.written['pace']}")
        if "from" in wave:
            info["enemySpawnPointGroup"] = self.group(wave["from"])
            if number == 1:
                self.look_round(info["enemySpawnPointGroup"])
        start = {}
        for ours, theirs in (("open", "activeMapFeatureName"), ("shut", "inactiveMapFeatureName"), ("leave", "removePrimaryTargetNames")):
            if ours in wave:
                start[theirs] = [self.feature(name) for name in wave[ours]] if ours != "leave" else wave[ours]
        if "guard" in wave:
            start["addPrimaryTargetNames"] = [target(one) for one in wave["guard"]]
        if "order" in wave:
            command, _, feature = wave["order"].partition(" ")
            start |= {"changePlayerAICommand": True, "playerAICommand": {"commandType": COMMANDS[command], "targetFeatureName": feature}}
        if start:
            info["startEvent"] = start
        if len(info) > 1:
            programme["waveActions"].append(info)

    def group(self, name):
        """At night enemies come from the next group of places. "Behind" depends on the entrance of the stage."""
        if name not in self.groups_there:
            self.complain(f"the map has no {name} where enemies come from, only {', '.join(self.groups_there)}")
            return name
        name = self.groups_there[(self.groups_there.index(name) + self.night) % len(self.groups_there)]
        return name + self.fight.get("entrance", "") if name == "Behind" else name

    def look_round(self, group):
        """The first enemies must not appear where the team begins."""
        x, z = self.fight.get("start", (0, 0))
        places = [map(float, str(line).split(",")[0].split()) for line in self.plan["enemies"].get(group, ())]
        if places and all(math.hypot(a - x, b - z) < 10 for a, b in places):
            self.complain(f"the first ones come from {group}, right where one begins")

    def feature(self, name):
        if name not in self.features_there:
            self.complain(f"the map has no part called {name}, only {', '.join(self.features_there)}")
        return name

    def event(self, line, wave, programme):
        """"3.5 2 Snuffer + 1 Doorbolt, at most 5, brings Nest": when, how many, who, and what is special about it."""
        who, *more = str(line).split(", ")
        if who.count(" + ") > 1:
            self.complain(f"\"{line}\": no more than two kinds come at once")
        time, _, who = who.partition(" ")
        try:
            event = {"eventSpawnTime": float(time), "waveNumber": wave}
        except ValueError:
            self.complain(f"\"{line}\" does not begin with its time")
            return None
        for number, part in enumerate(who.split(" + ") if who else (), 1):
            count, name = re.fullmatch(r"(?:(\d+) )?(.*)", part).groups()
            count = int(count or 1) + (self.night and name not in BOSSES and int(count or 1) > 1)
            count += self.round * 2 // 3 if number == 1 else 0
            if name in CROWD and self.crowd:
                name = self.crowd[CROWD.index(name) % len(self.crowd)]
            ending = "" if number == 1 else "2"
            key = self.entry(name)
            event |= {f"spawnNPCIndex{ending}": key, f"headCount{ending}": int(count), f"assignEnemyWeight{ending}": self.weight.get(key, 0)}
            if name in BOSSES:
                event["npcDieEventEnum"] = "VICTORY_GROUP_MEMBER_FINAL"
                self.bosses.append(event)
        for one in more:
            self.special(one, event, line)
        heads = event.get("headCount", 0) + event.get("headCount2", 0)
        weight = event.get("headCount", 0) * event.get("assignEnemyWeight", 0) + event.get("headCount2", 0) * event.get("assignEnemyWeight2", 0)
        cap = event.get("mostHeadCount") or programme["initMostHeadCount"]
        if heads > cap:
            self.complain(f"\"{line}\" would wait for ever: {heads} come where {cap} may live")
        if weight > MOST_WEIGHT:
            self.complain(f"\"{line}\" would wait for ever: they weigh {weight} where {MOST_WEIGHT} may live")
        return event

    def special(self, one, event, line):
        word, _, rest = one.partition(" ")
        kinds = {"wins": "VICTORY", "loses": "LOSE", "ends": "PROGRAMME_END"}
        if one.startswith("at most "):
            event["mostHeadCount"] = int(rest.split()[-1])
        elif word == "chest":
            event |= {"spawnChest": True, "spawnChestInfo": f"battle/things/{rest or 'Goods'}"}
        elif word == "brings" and rest in self.written.get("nests", {}):
            if not any(child.name == rest for child in self.node.children):
                self.programme(self.written["nests"][rest], self.node.add(rest))
            event["extraProgramme"] = rest
        elif word in kinds:
            event["npcDieEventEnum"] = kinds[word]
        else:
            self.complain(f"\"{line}\": nobody knows what \"{one}\" means")

    # ---- the script

    def at(self, moment, actions, waiting=None):
        """Adds actions to a moment: "wave 2 after 10", "wave 2 beaten", "boss below 50", "boss after 8", "boss dies", "signal 3".
        A wave that is waiting for it can only wait for what comes before."""
        known = re.fullmatch(r"wave (\d+)(?: after ([\d.]+)| (beaten))?|signal (\d+)|(.+?) (?:(below|hit below|after) ([\d.]+)|(dies))", moment)
        if not known:
            return self.complain(f"\"{moment}\" is no moment")
        wave, after, beaten, signal, name, kind, number, dies = known.groups()
        if waiting and (int(wave) >= waiting if wave else name and name not in self.table and name not in self.written.get("friends", ())):
            return self.complain(f"wave {waiting} would wait for ever: no {name or 'wave ' + wave} comes before it")
        if wave:
            if int(wave) > len(self.written["waves"]) * self.written.get("rounds", 1) or int(wave) < 1:
                return self.complain(f"there is no wave {wave}")
            group = self.waves.setdefault(int(wave), {"timeEvents": []})
            if beaten:
                return self.add(group.setdefault("clearAction", {}), actions)
            return self.add(moment_of(group["timeEvents"], "time", float(after or 0)), actions)
        if signal:
            while len(self.signals) <= int(signal):
                self.signals.append({})
            return self.add(self.signals[int(signal)], actions)
        self.entry(name)
        group = self.groups.setdefault(name, {"timeEvents": [], "lifeEvents": []})
        if dies:
            return self.add(group.setdefault("dieActions", {}), actions)
        event = moment_of(group["timeEvents" if kind == "after" else "lifeEvents"], "conditionPara1", float(number), falling=kind != "after")
        if kind == "hit below":
            event["multiTrigger"] = True
        return self.add(event, actions)

    def add(self, holder, actions):
        for action in actions:
            made = map_action(action)
            if made and made["actionType"] == "SPAWN_POINT_GROUP":
                made["paraString"] = self.group(made["paraString"])
            if made and made["actionType"].startswith("MAP_FEATURE"):
                self.feature(made["paraString"])
            if made:
                holder.setdefault("mapActions", []).append(made)
                continue
            everybody, _, rest = action.rpartition(": ")
            made = unit_action(rest)
            if not made:
                self.complain(f"\"{action}\" is nothing that can happen")
            elif everybody:
                self.entry(everybody)
                self.groups.setdefault(everybody, {"timeEvents": [], "lifeEvents": []})
                holder.setdefault("unitGroupActions", []).append({"spawnNPCIndex": everybody, "unitActions": [made]})
            else:
                holder.setdefault("selfActions", []).append(made)


def moment_of(events, key, value, falling=False):
    """The event for this time or share of hit points, made if there is none. The list stays sorted."""
    for event in events:
        if event[key] == value:
            return event
    event = {key: value}
    events.append(event)
    events.sort(key=lambda one: one[key], reverse=falling)
    return event


def target(text):
    feature, _, object = text.partition("/")
    return {"mapFeatureName": feature, "gameObjectName": object}


def map_action(text):
    word, _, rest = text.partition(" ")
    plain = {"open": "MAP_FEATURE_ACTIVE", "shut": "MAP_FEATURE_INACTIVE", "let": "PROGRAMME_CONDITION", "from": "SPAWN_POINT_GROUP",
             "guard": "ADD_PRIMARY_TARGET", "leave": "REMOVE_PRIMARY_TARGET", "clear": "DESTROY_ALL", "take": "DESTROY_ONE"}
    if word in plain:
        return {"actionType": plain[word], "paraString": rest}
    if word == "make":  # make battle/effects/Beam as Beam
        template, _, key = rest.partition(" as ")
        return {"actionType": "INSTANTIATE", "paraObject": template, "paraString": key}
    if word == "signal":  # signal 2 in 5
        number, _, delay = rest.partition(" in ")
        return {"actionType": "STAGE_SIGNAL", "para1": int(number), "para2": int(delay or 0)}
    if word == "order":
        command, _, feature = rest.partition(" ")
        return {"actionType": "PLAYER_AI_COMMAND", "para1": COMMANDS[command], "paraString": feature or "none"}
    return None


def unit_action(text):
    word, _, rest = text.partition(" ")
    if text.startswith("heals to "):
        return {"actionType": "HEAL_LEVEL", "para1": int(text.split()[-1])}
    if text.startswith("joins "):
        side, layer = SIDES[rest]
        return {"actionType": "CHANGE_SIDE", "para1": side, "para2": layer}
    if text.startswith("fights like ") and text[12:] in by_name():
        return {"actionType": "CHANGE_AI_INFO", "paraObject": f"StaticTables/NPCInfoRes/{enemy_id(by_name()[text[12:]])}"}
    if word == "gets" and rest.split()[0] in moves["buffs"]:  # gets Quick 30: so much more of it, in per cent
        name, more = (rest + " 0").split()[:2]
        return {"actionType": "ADD_BUFF", "paraObject": f"battle/buffs/{name}", "para2": int(more)}
    if word == "does":  # does onDie
        name, *value = rest.split()
        return {"actionType": "SEND_MESSAGE_PARA1", "paraString": name, "para1": int(value[0])} if value else {"actionType": "SEND_MESSAGE", "paraString": name}
    return None


def lay_out():
    for path in sorted(glob.glob("content/tables/waves/*.yaml")):
        for written in read("waves/" + os.path.basename(path).removesuffix(".yaml")):
            if "stage" in written:
                keep(written["stage"], written, written.place)
                continue
            first, last = written["stages"]  # a pattern for all stages from one to the other
            for number, id in enumerate(sorted(id for id in fights if first <= id <= last)):
                crowd = written.get("crowd", [])
                turned = crowd[number % len(crowd):] + crowd[:number % len(crowd)] if crowd else []
                plans = written.get("plans") or [written]
                keep(id, written | plans[number % len(plans)], written.place, crowd=turned)
    for id, (_, written, place) in list(made.items()):
        if 10100 < id < 20000 and id + 10000 not in made:  # the same place at night
            keep(id + 10000, written | {"boss": None} | written.get("night", {}), place, night=True)
    for id, fight in fights.items():
        if id not in made and plan_of(fight["map"]):
            fault(f"content/tables/waves: nobody comes in stage {id}")


def keep(id, written, place, **more):
    if id not in fights:
        fault(f"{place}: there is no stage {id}")
    elif id in made:
        fault(f"{place}: the waves of stage {id} stand elsewhere, too")
    elif plan_of(fights[id]["map"]):  # else another check has told
        made[id] = Stage(id, written, place, **more).lay_out(), written, place


def write(folder):
    os.makedirs(folder + "/Waves", exist_ok=True)
    for id, (node, *_) in made.items():
        replace(f"{folder}/Waves/{id}.yaml", "\n".join(node.lines()) + "\n")
    for old in glob.glob(folder + "/Waves/*.yaml"):
        if int(os.path.basename(old).removesuffix(".yaml")) not in made:
            os.remove(old)
