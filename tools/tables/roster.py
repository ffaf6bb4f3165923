"""Units, enemies, pilots, ships, captains and unions, with the skills and costs that they share."""
import balance
import moves
from balance import shared
from nodes import text
from source import RARITIES, amount, each, fault, is_color
from catalogue import (captains, element, enemies, enemies_file, from_bundle, given, items, one_of, picture, pilot_skills, pilots, places,
                     ships, shops_with, skills, unions, units, won, chapters)

HEADS = "beak visor dome lantern crest bell hat fin".split()
BACKS = "none wings sail fins tank chimney banner ring".split()
LADDER = {"N": 1, "N+": 1, "R": 1, "R+": 1, "SR": 1, "SSR": 2, "UR": 3}
# What the stars of a machine add to all machines in a fight. There, luck would do nothing.
STAR_BONUS = {"duelist": "GEM_ATK", "bruiser": "GEM_HP", "gunner": "GEM_SATK", "scout": "GEM_SDEF", "guardian": "GEM_DEF", "mender": "GEM_SDEF"}


def lay_out(root):
    lay_out_shared(root.add("Shared"))
    moves.lay_out_shared()
    series = shared["series"]
    for index, words in enumerate(series):
        text("TarvexSeries", index, words, shared.place)

    units.lay_out(root, "charInfoArray", lay_out_unit)
    lay_out_enemies(root)
    pilots.lay_out(root, "pilotInfoArray", lay_out_pilot)
    ships.lay_out(root, "shipInfoArray", lay_out_ship)
    captains.lay_out(root, "shipCaptainInfoArray", lay_out_captain)
    unions.lay_out(root, "unionInfoArray", lay_out_union)


def lay_out_union(table, union):
    id = union["unionNameId"]
    text("CharUnion", id, union["name"], union.place)
    table.add(id, {"CharUnionInfo": {
        "unionNameId": id,
        "reqOwnedCharInfo": [units.ref(unit, union.place) for unit in union["units"]],
        "reqOwnedPilotInfo": [pilots.ref(pilot, union.place) for pilot in union["pilots"]],
        "bonusBattlePoint": union["bonusBattlePoint"]}})


# ---- what many records share

def lay_out_shared(node):
    for kind, section in (("LevelUpCostGroup", "levelUpCostGroup"), ("PilotLevelUpCostGroup", "pilotLevelUpCostGroup")):
        for name, rule in shared[section].items():
            node.add(name, {kind: {"cashCostArray": balance.level_costs(rule)}})
    for school, stock in shared["qualityMaterialCostGroup"].items():
        steps = []
        for materials, cash in balance.refit_materials(stock):
            step = {"reqCash": cash}
            for place, (item, quantity) in enumerate(materials, 1):
                step |= {f"materialInfo{place}": items.ref(item, shared.place), f"reqQty{place}": quantity}
            steps.append(step)
        node.add("refit-" + school, {"CharQualityMaterialGroup": {"qualityMaterialCost": steps}})
    for name, temper in shared["ai"].items():
        node.add("temper-" + name, {"NPCAiInfo": {"paraRec": dict(temper)}})
    for name, pattern in shared["skillUnlockPattern"].items():
        node.add("unlock-" + name, {"UnlockSkillPatternInfo": dict(pattern)})
    for name, pattern in shared["learnSkillPattern"].items():
        node.add(name, {"LearnSkillPatternInfo": dict(pattern)})

    # Battles only read which weapon a unit holds; its look is part of the unit's model.
    for name in skills["weapons"]:
        node.add("held-" + name, {"AbstractWeaponOnHand": {"weaponType": name}})


def hits_that_share(one):
    """Defence counts once for the whole skill, not for each hit; otherwise many small hits would do nothing."""
    hits = one.get("with", {}).get("hits") or skills["kinds"][one["kind"]].get("hits", 1)
    return hits if moves.strikes(one["kind"]) else 1


def radius(look):
    """How thick its body is: blows reach that much farther."""
    return round(0.9 * look["broad"], 2)


def skill_events(owner, name, one, power, place, school, look, role, foe):
    damage = "SP_MELEE" if skills["kinds"][one["kind"]].get("sp") else "PHY_MELEE"
    return moves.skill(owner, name, one["kind"], power, place, school, radius(look), role, one.get("with"), damage, one.get("touch"), hits_that_share(one), foe)


def skill(owner, name, one, place, school, look, role=None, cheap=False):
    """Adds a skill below the object of its owner; answers its name for the owner's list."""
    kind_name, power = one["kind"], amount("power", one["power"], place)
    if kind_name not in skills["kinds"]:
        fault(f"{place}: there is no kind of skill {kind_name}")
        return None
    kind = skills["kinds"][kind_name]
    parts = hits_that_share(one)
    row = {"spCost": 0 if cheap else kind["spCost"], "skillCoolDown": kind["skillCoolDown"]}
    for what, value in row.items():
        amount(what, value, kind.place)
    if kind.get("buff"):
        row["damagePara2"] = power
    elif kind.get("shield"):
        power *= 12
        row["damagePara1"] = power
    elif kind.get("heal"):
        row["damagePara1"] = power
    elif not kind.get("plain"):
        row["damagePara1"] = round(power * 100 / moves.share(parts)) - 100
    fields = {"animationName": kind["animationName"], "allowMove": kind.get("allowMove", False),
              "targetMask": {"TEAM": "ALLY"}.get(kind.get("targetMask"), kind.get("targetMask", "HOSTILE")),  # the player's own team waits outside the fight
              "levelInfoArray": [row], "useReadySkill": cheap,
              "skillIconRef": picture("Skills", kind_name),
              "eventInfoRef": skill_events(owner.name, name, one, power, place, school, look, role, foe=cheap)}
    if kind_name == "company":
        fields["summonNPCParamArray"] = [{
            "guestCharInfo": units.ref(one["calls"]["unit"], place), "npcSubIndex": one["calls"].get("entry", "Helper"),
            "guestCharParam": {"Star": one["calls"].get("star", 1), "Quality": one["calls"].get("quality", 0)}}]
    if "name" in one:
        filled = {"power": power, "hits": kind.get("hits"), "time": kind.get("time")} | one.get("with", {})
        fields["skillNameId"] = text("Skill", None, one["name"], place)
        zh, en, *single = one.get("detail", kind["detail"])  # English may have a third text, for a count of one
        detail = [zh.format(**filled), (single[0] if single and filled["hits"] == 1 else en).format(**filled)]
        added = [skills["pulls"]] if one.get("with", {}).get("push", 0) < 0 and kind_name != "gather" else []
        if "touch" in one:
            added.append(moves.touched(one["touch"], place))
        for zh, en in added:
            detail = [detail[0] + zh, f"{detail[1]} {en}"]
        fields["skillDetailTextId"] = text("SkillDetail", None, detail, place)
    owner.add(name, {"SkillInfo": fields})
    return name


def weapon(owner, name, steps, look, place, school, role=None, touch=None, pace=1):
    """The normal attacks of a machine with its weapon, as a record of its own."""
    kind = skills["weapons"][one_of(name, skills["weapons"], place, "weapon")]
    names = [f"{name}_{letter}" for letter in "ABCD"[:steps]]
    category = owner.add(name, {"WeaponOnHandCategory": {"weaponType": name, "idleAnimName": kind["idleAnimName"], "normalAttackSeq": names}})
    arm = round((look["arms"] * look["tall"]) ** 0.8, 2)
    for step, power in zip(names, kind["steps"]):
        category.add(step, {"SkillInfo": {
            "animationName": "Melee_" + step[-1], "initAcceptingBufferedAction": pace == 1, "weaponPlayAnimation": True, "levelInfoArray": [{"damagePara1": power - 100}],
            "eventInfoRef": moves.blow(owner.name, step, kind["blow"], step[-1], place, school, radius(look), role, arm, kind.get("damage", "PHY_MELEE"), touch, pace)}})
    return name


# ---- units

# Metres that the standard figure of a school walks in a second, as animated in tools/mecha.
STRIDES = {"PAPER": 7.7, "SHEAR": 6.7, "ROCK": 4.5}


def body(look, school, place):
    """Radius, height and stride, from the proportions of the model."""
    one_of(look["head"], HEADS, place, "head")
    one_of(look["back"], BACKS, place, "back")
    if len(look["colours"]) != 3 or not all(map(is_color, look["colours"])):
        fault(f"{place}: colours are three like '#E8DCC2', not {look['colours']}")
    return {"bodyRadius": radius(look), "bodyHeight": round(2.6 * look["tall"], 2),
            "modelUnscaledRadius": radius(look),
            "walkAnimationSpeed": round(STRIDES.get(school, 0) * look["tall"] * look["legs"], 2),
            "aimPositions": [[0, round(1.5 * look["tall"], 2), 0], [0, round(2.2 * look["tall"], 2), 0]]}


# Sounds of a machine when an action begins; blows and skills have their own.
ACTIONS = "NONE IDLE DIE BEING_HIT WALK MELEE_ATTACK SKILL_ATTACK DASH_STEP SKILL_ATTACK_AI TRANSFORM RUN SPECIAL_IDLE LANDING".split()


# Colour of the copies that a fast machine leaves behind.
TRAILS = {"PAPER": "#fffdf6", "SHEAR": "#5ff0e2", "ROCK": "#ff9a5c"}


def trail(school):
    color = TRAILS.get(school)
    return {"bodyTrailCustomization": {"customizeColor": True, "startColor": color + "48", "endColor": color + "00"}} if color else {}


def sounds(school):
    """`school` is the element. The sounds of walking and gliding repeat until the next action."""
    if school == "NONE":  # boxes only have a sound for breaking
        return {"soundEffects": [None, None, "asset:Sounds/Crack"], "soundEffectsLooped": []}
    own = school.capitalize()
    heard = {"DIE": "Die", "WALK": f"Walk{own}", "DASH_STEP": f"Dash{own}", "RUN": "Boost", "LANDING": f"Land{own}"}
    return {"soundEffects": [f"asset:Sounds/{heard[action]}" if action in heard else None for action in ACTIONS],
            "soundEffectsLooped": [int(action in ("WALK", "RUN")) for action in ACTIONS], "flySoundEffect": "asset:Sounds/Boost"}


def shape_sounds(school):
    """Sounds of the other shape: machines fly or skate on thrusters, those of rock roll."""
    heard = "asset:Sounds/" + ("WalkRock" if school == "ROCK" else "Boost")
    moves = [action in ("WALK", "RUN") for action in ACTIONS]
    return {"transformSoundEffects": [heard if one else None for one in moves], "transformSoundEffectsLooped": [int(one) for one in moves],
            "transformFlySoundEffect": "asset:Sounds/Boost"}


unit_skills = {}  # the objects of each unit's skills


def lay_out_unit(table, unit):
    id, rare, role, place = unit["charInfoId"], unit["rare"], unit["role"], unit.place
    rare = one_of(rare, RARITIES, place, "rarity")
    numbers = shared["roles"][one_of(role, shared["roles"], place, "role")]
    percent = shared["rarityPercent"][rare]
    grade = RARITIES.index(rare)
    own = element(unit["defaultDamageElementType"], place)
    school = {"PAPER": 1, "SHEAR": 2, "ROCK": 3}[own]
    sources = unit.get("sources")
    text("Char", id - 1000, unit["name"], place)

    node = table.add(id)
    attacks = [skill(node, f"Skill{slot}", one, place, own, unit["look"], role) for slot, one in enumerate(unit["skillAttacks"], 1)]
    unit_skills[id] = list(node.children)
    weapons = [weapon(node, name, 4, unit["look"], place, own, role, unit.get("touch")) for name in unit["weaponCategories"]]
    shape = unit.get("shape")
    if shape:
        node.add("Shape", {"DynLoadedAnimator": from_bundle(f"Assets/Models/Units/{id}_shape.yaml"), "SkillInfo": {"animationName": "Transform", "targetMask": "SELF", "levelInfoArray": [{"spCost": 60, "durationAdd": shape.get("seconds", 0)}],
                                         "eventInfoRef": moves.shape(id, place, own)}})
    node.parts["DynLoadedAnimator"] = from_bundle(f"Assets/Models/Units/{id}.yaml")
    node.parts["CharInfo"] = {
        "charInfoId": id, "charUniqueNameId": id - 1000, "tarvexSeriesIndex": unit.get("tarvexSeriesIndex", school),
        "defaultDamageElementType": own,
        "initUnitAttrib": balance.attributes(numbers["init"], percent), "incUnitAttrib": balance.attributes(numbers["inc"], percent),
        "skillAttacks": attacks, "readyCutinSkill": attacks[0],
        "painDef": numbers["painDef"], "dashPtRegen": numbers["dashPtRegen"], **body(unit["look"], own, place),
        "unitWalkVernierType": "ALL" if unit["look"]["back"] in ("wings", "sail", "fins", "ring") else "SEA_AIR",
        "headIconRef": picture("Units", id, "_Head"), "cardGraphicRef": picture("Units", id, "_Card"),
        "weaponCategories": weapons, "defaultWeaponPrefab": f"Shared/held-{weapons[0]}",
        "modelPrefabRef": "self", **sounds(own), **trail(own), "noTransformState": not shape, **({} if not shape else {
            "transformSkill": "Shape", "transformModelPrefabRef": "Shape", "transformMoveSpeedGain": shape["faster"], "transformIdleAnimName": "Hover", "transformWalkAnimName": "Run",
            "transformWalkVernierType": "ALL", "transformFootDustDisable": own == "PAPER", **shape_sounds(own)}),
        "initStar": LADDER[rare], "maxStar": 7, "initQuality": 0, "rare": grade,
        "starShardCost": shared["starShardCost"][rare],
        "levelUpCostGroup": f"Shared/units-{balance.cost_group(rare)}",
        "qualityMaterialCostGroup": f"Shared/refit-{own.lower()}",
        "skillUnlockPattern": f"Shared/unlock-{'early' if grade < 2 else 'steady' if grade < 5 else 'late'}",
        "collectStarBonus": [{"starRank": star, "attribType": STAR_BONUS[role], "value": round(value * percent / 100)}
                             for star, value in enumerate((4, 8, 14, 22, 32, 44, 60), 1)],
        "sortOrderOverride": grade,
        "showMission": ("CHAR_SHARD", id) in won, "showGift": ("CHAR_SHARD", id) in given or "gift" in (sources or ()),
        "showEggDraw": sources is None, **shops_with("CHAR_SHARD", id), "showTryUse": grade > 4,
        "IsBigTarvex": unit.get("IsBigTarvex", False)}


def bosses():
    """Everybody who is the boss of some stage."""
    for chapter in chapters:
        yield from chapter["bosses"]
    yield from places["shards"]["units"]
    for section in ("fixed", "sorties", "challenges", "seasons"):
        yield from (place["boss"] for place in places[section])


def enemy_id(boss):
    """A machine as an enemy has a record of its own: 1003 is enemy 2303."""
    return boss + 1300 if boss < 2000 else boss


def lay_out_enemies(root):
    ranks = enemies_file["ranks"]
    twins = sorted({boss for boss in bosses() if boss in units})
    ids = list(enemies.records) + [enemy_id(twin) for twin in twins]
    table = root.add("NPCInfoRes", {"NPCInfoRes": {"npcInfoArray": [str(id) for id in ids]}})

    each(enemies, lambda enemy: lay_out_enemy(table, enemy))
    for twin in twins:
        unit, own = units[twin], enemy_id(twin)
        path = units.ref(twin, unit.place)
        elite = ranks["elite"]
        node = table.add(own)
        for slot, one in zip(unit_skills[twin], unit["skillAttacks"]):  # the same skills, but with a warning before them
            fields = slot.parts["SkillInfo"] | {"useReadySkill": True}
            if moves.differs_for_foes(one["kind"]):
                fields["eventInfoRef"] = skill_events(node.name, slot.name, one, one["power"], unit.place, unit["defaultDamageElementType"], unit["look"], unit["role"], foe=True)
            node.add(slot.name, {"SkillInfo": fields})
        node.parts |= {"NPCAiInfo": {"paraRec": dict(shared["ai"]["captain"])}, "NPCInfo": {
            "charInfoId": own, "charUniqueNameId": twin - 1000, "tarvexSeriesIndex": 4,
            "defaultDamageElementType": unit["defaultDamageElementType"],
            "initUnitAttrib": dict(elite["init"]), "incUnitAttrib": dict(elite["inc"]), "painDef": elite["painDef"],
            "skillAttacks": [slot.name for slot in unit_skills[twin]], **body(unit["look"], unit["defaultDamageElementType"], unit.place),
            "headIconRef": picture("Units", twin, "_Head"), "cardGraphicRef": picture("Units", twin, "_Card"),
            "weaponCategories": [f"{path}/{name}" for name in unit["weaponCategories"]],
            "defaultWeaponPrefab": f"Shared/held-{unit['weaponCategories'][0]}", "modelPrefabRef": path, **sounds(unit["defaultDamageElementType"]), **trail(unit["defaultDamageElementType"]), "noTransformState": True}}


def lay_out_enemy(table, enemy):
    id, place = enemy["charInfoId"], enemy.place
    rank = enemies_file["ranks"][one_of(enemy["rank"], enemies_file["ranks"], place, "rank")]
    text("Char", id - 1700, enemy["name"], place)
    node = table.add(id)
    own = element(enemy["defaultDamageElementType"], place)
    known = enemy.get("skills") or ([enemy["skill"]] if "skill" in enemy else [])
    attacks = [skill(node, f"Skill{slot}", {"kind": kind, "power": power, "calls": enemy.get("calls")}, place, own, enemy["look"], cheap=True)
               for slot, (kind, power) in enumerate(known, 1)]
    held = {} if enemy["rank"] == "thing" else {
        "weaponCategories": [weapon(node, enemy["weapon"], rank["steps"], enemy["look"], place, own, touch=enemy.get("touch"), pace=rank.get("pace", 1))],
        "defaultWeaponPrefab": f"Shared/held-{enemy['weapon']}"}
    node.parts["DynLoadedAnimator"] = from_bundle(f"Assets/Models/Enemies/{id}.yaml")
    node.parts["NPCInfo"] = {
        "charInfoId": id, "charUniqueNameId": id - 1700, "tarvexSeriesIndex": 4,
        "defaultDamageElementType": own,
        "initUnitAttrib": dict(rank["init"]), "incUnitAttrib": dict(rank["inc"]), "painDef": rank["painDef"],
        "skillAttacks": attacks, **body(enemy["look"], own, place),
        "headIconRef": picture("Enemies", id, "_Head"), "cardGraphicRef": picture("Enemies", id, "_Card"),
        **held, "modelPrefabRef": "self", **sounds(own), **trail(own), "noTransformState": True}
    if "ai" in enemy:
        node.parts["NPCAiInfo"] = {"paraRec": dict(shared["ai"][one_of(enemy["ai"], shared["ai"], place, "temper")])}


# ---- people

def lay_out_pilot(table, pilot):
    id, rare, place = pilot["pilotInfoId"], pilot["rare"], pilot.place
    grade = RARITIES.index(one_of(rare, RARITIES, place, "rarity"))
    text("Pilot", id - 2000, pilot["name"], place)
    text("PilotSkillMsg", id - 2000, pilot["line"], place)
    table.add(id, {"PilotInfo": {
        "pilotInfoId": id, "pilotUniqueNameId": id - 2000, "pilotSkillMsgId": id - 2000, "rare": grade, "rareForDrawEgg": grade,
        "pilotSeriesIndex": pilot["pilotSeriesIndex"], "initStar": LADDER[rare], "maxStar": 6,
        "starShardCost": shared["starShardCost"][rare][:6], "levelUpCostGroup": f"Shared/pilots-{balance.cost_group(rare)}",
        "initUnitAttrib": balance.pilot_attributes(one_of(pilot["role"], shared["roles"], place, "role"), rare),
        "headIconRef": picture("Pilots", id, "_Head"), "cardGraphicRef": picture("Pilots", id, "_Card"),
        "skilledInfo": [{"targetChar": units.ref(unit, place), "displayPercent": percent} for unit, percent in pilot["skilled"].items()],
        "passiveSkillInfo": [f"PilotSkills/{one_of(name, pilot_skills, place, 'pilot skill')}" for name in pilot["passives"]],
        "sortOrderOverride": grade,
        "showMission": ("PILOT_SHARD", id) in won, "showGift": ("PILOT_SHARD", id) in given, "showEggDraw": True,
        **shops_with("PILOT_SHARD", id)}})


def lay_out_pilot_skills(root):
    table = root.add("PilotSkills")
    for index, (name, one) in enumerate(pilot_skills.items(), 1):
        for effect in one["effects"]:
            if effect["targetType"] in ("CHAR_INFO", "ENEMY_INFO"):
                units.ref(effect["targetId"], one.place)
        table.add(name, {"PilotPassiveSkillInfo": {
            "pilotPassiveSkillInfoId": index, "skillNameId": text("PilotPassiveSkill", index, one["name"], one.place),
            "skillCostType": one["skillCostType"], "passiveSkillInfo": [dict(effect) for effect in one["effects"]]}})


# ---- ships and their captains

# What each refit takes besides equal numbers of all four ship parts (see NetShipInfo): an item, and its count by the
# rarity of the ship. The first entry is for winning the ship.
SHIP_ITEMS = [3100, 3100, 3101, 3102, 3103]
SHIP_QUANTITIES = [[10, 20, 40, 60, 80], [10, 20, 40, 60, 80], [20, 40, 60, 80, 100], [20, 40, 60, 80, 100],
                   [40, 80, 100, 120, 140], [50, 100, 120, 140, 160], [60, 120, 160, 200, 240]]


NO_TEXT = 11  # a number of ShipDetail that stays empty
SHIPYARDS = {1: "Paper", 3: "Rock"}  # what the blows of a ship sound of, by its series


def lay_out_ship(table, ship):
    id, place = ship["shipInfoId"], ship.place
    grade = RARITIES.index(one_of(ship["rare"], RARITIES, place, "rarity"))
    text("Ship", id - 5000, ship["name"], place)
    node = table.add(id)
    fired = []
    for number, one in enumerate(ship["skills"], 1):
        kind = skills["kinds"][one_of(one["kind"], skills["kinds"], place, "kind of skill")]
        rows = []
        for level in range(one["rows"]["levels"]):
            row = {"skillCoolDown": ship["shipSkillBaseCooldown"]}
            for name, grown in one["rows"].items():
                if name != "levels":
                    row[name] = grown[0] + level * grown[1]
            rows.append(row)
        if one["pattern"] not in shared["learnSkillPattern"]:
            fault(f"{place}: there is no learning pattern {one['pattern']}")
        words = text("ShipDetail", ship_detail(), one["effect"], place, ("number 1", "number 2", "number 3", "seconds"))
        mask = kind.get("targetMask", "HOSTILE")
        # A ship helps a whole team: whoever is out there, and with a second skill, unseen, those who wait for their turn.
        for name, mask, words in ([(f"Skill{number}", "FRIEND", words), (f"Skill{number}Waiting", "TEAMMATE_EXCLUSIVE", NO_TEXT)]
                                  if mask == "TEAM" else [(f"Skill{number}", mask, words)]):
            node.add(name, {"SkillInfo": {
                "skillNameId": text("Skill", None, ship["skillName"], place), "targetMask": mask,
                "levelInfoArray": rows, "skillIconRef": picture("Skills", one["kind"]),
                "eventInfoRef": moves.ship_skill(id, name, one["kind"], rows, one["spawnPosition"], place, SHIPYARDS.get(ship["shipSeriesIndex"], "Shear"),
                                                 kind.get("hits", 1), words != NO_TEXT)}})
            fired.append({"m_SkillInfo": name, "m_learnSkillPattern": "Shared/" + one["pattern"], "shipSkillDescId": words,
                          "level1Info": rows[0], "level2Info": rows[min(1, len(rows) - 1)], "level3Info": rows[min(2, len(rows) - 1)],
                          "spawnPosition": one["spawnPosition"]})
    odd, even = (text("ShipSkillLevelupInfo", None, words, place) for words in ship["levelup"])
    node.parts["ShipInfo"] = {
        "shipInfoId": id, "shipUniqueNameId": id - 5000, "shipSkillNameId": text("ShipDetail", ship_detail(), ship["skillName"], place),
        "rare": grade, "shipSeriesIndex": ship["shipSeriesIndex"], "initQuality": 0,
        "shipSkillBaseCooldown": ship["shipSkillBaseCooldown"], "shipSkillQualityCooldownReduce": ship["shipSkillQualityCooldownReduce"],
        "ShipSkillLevelupText_1": odd, "ShipSkillLevelupText_2": even, "shipSkillInfo": fired,
        "shipQualityUnlockList": [
            {"questInfoList": [quest(one, place) for one in quests], "materialInfo": items.ref(SHIP_ITEMS[step], place), "reqQty": SHIP_QUANTITIES[grade][step]}
            for step, quests in enumerate(ship["unlock"])],
        "headIconRef": picture("Ships", id, "_Head"), "cardGraphicRef": picture("Ships", id, "_Card")}


_ship_details = NO_TEXT


def ship_detail():
    """The first eleven texts of this group are the conditions of refits."""
    global _ship_details
    _ship_details += 1
    return _ship_details


quest_stages = []  # (stage, place): looked up when all stages are laid out


def quest(one, place):
    kind, id, quantity = one
    if kind == "STAGE_FINISH":
        quest_stages.append((id, place))
    elif kind.startswith("CHAR_") and id:
        units.ref(id, place)
    elif kind.startswith("PILOT_") and id:
        pilots.ref(id, place)
    return {"questType": kind, "questReqId": id, "questReqQty": quantity}


TARGETS = {"SHIP": ships, "CHAR_INFO": units, "ENEMY_INFO": units, "PILOT_INFO": pilots}  # other targets have no record


def lay_out_captain(table, captain):
    id, place = captain["shipCaptainInfoId"], captain.place
    text("ShipCaptain", id - 6000, captain["name"], place)
    ships.ref(captain["ship"], place)
    node = table.add(id)
    names = []
    for number, (target, target_id, effect, unit, amounts) in enumerate(captain["habits"], 1):
        if target in TARGETS:
            TARGETS[target].ref(target_id, place)
        names.append(f"Habit{number}")
        node.add(names[-1], {"ShipCaptainPassiveSkillInfo": {
            "shipCaptainPassiveSkillInfoId": id * 10 + number,
            "passiveSkillInfo": [{"targetType": target, "targetId": target_id, "effectType": effect, "effectParaType": unit, "effectPara": amount}
                                 for amount in amounts]}})
    rare = ["N", "R+", "SR", "SSR"][captain["initStar"]]
    node.parts["ShipCaptainInfo"] = {
        "shipCaptainInfoId": id, "shipCaptainUniqueNameId": id - 6000, "initStar": captain["initStar"], "maxStar": 6,
        "shipCaptainSeriesIndex": captain["shipCaptainSeriesIndex"], "starShardCost": shared["starShardCost"][rare][:6],
        "headIconRef": picture("Captains", id, "_Head"), "cardGraphicRef": picture("Captains", id, "_Card"), "passiveSkillInfo": names}
