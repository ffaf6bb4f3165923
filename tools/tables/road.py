"""Stages, chapters and errands: from a few lines about a place to every record that a battle needs."""
import functools
import os

import balance
from nodes import text
from source import fault, is_color, read
from catalogue import (chapters, element, enemies, enemies_file, expeditions, from_bundle, items, one_of, picture, pilots, places, reward,
                     reward_item, shops_with, shown_item, slims, units, won)

TERRAIN = {"Map_Canyon": "Canyon", "Map_Harbour": "City", "Map_SaltDesert": "Desert", "Map_Terraces": "GrassLand", "Map_SnowLine": "SnowLand",
           "Map_Wrecks": "Space", "Map_DarkMoon": "Space", "Map_FirstLantern": "City", "Map_Arena": "City", "Map_Fortress": "City"}
SWEEP_TICKET = 3027
FIRST_NIGHT = 20101
ARRIVAL = 14  # height from which the team drops in, in metres
HOURS = 7.5, 8.5, 9.5, 11, 12, 13.5, 15, 16.5, 18, 19  # time of day in stages 1 to 10 of a chapter
# Stages of a chapter whose first win yields ship parts: (item, how many times the number of the chapter).
SHIP_PARTS = {4: (3100, 20), 6: (3101, 12), 8: (3102, 12), 10: (3103, 12)}
# Nights whose first win yields rare stock: the item in chapters 1 to 4. Chapters 5 and 6 yield the next item, 7 and 8 the one after.
RARE_STOCK = {4: 3036, 7: 3041, 9: 3046}

BEATEN_BY = {"PAPER": "SHEAR", "SHEAR": "ROCK", "ROCK": "PAPER"}

stages = {}  # id: where it is written
maps = {}  # used by stages
fights = {}  # id: what waves.py needs to know of a stage
said = {}  # boss: the words with which he first comes on the road, then those for everywhere else


@functools.cache
def plan_of(map):
    """The file in content/places for this map. Empty if there is none; another check reports that."""
    name, _, variant = map.removeprefix("Map_").partition("_")
    if not os.path.exists(f"content/places/{name}.yaml"):
        return {}
    plan = read(name, "content/places")
    return plan | (plan.get(variant.lower(), {}) if variant == "Held" else {})


def begin(stage, chapter, position):
    """Puts the team at the entrance that the chapter names; entrances are written "-16 2, turn 50"."""
    name = chapter["from"].split()[position - 1]
    entrances = plan_of(chapter["levelName"]).get("entrances")
    if not entrances:
        return
    if name not in entrances:
        fault(f"{chapter.place}: {chapter['levelName']} has no entrance {name}, only {', '.join(entrances)}")
        return
    place, _, turn = entrances[name].partition(", turn ")
    x, z = map(float, place.split())
    stage.place = {"at": [x, ARRIVAL, z], "turn": [0, float(turn or 0), 0]}
    fights[int(stage.name)] |= {"entrance": "" if name == next(iter(entrances)) else name, "start": (x, z)}


def boss_path(boss, place):
    return (units if boss in units else enemies).ref(boss, place)


def boss_numbers(boss, level, percent):
    """The boss's numbers on the stage screens. A machine as a boss has those of an elite."""
    rank = enemies_file["ranks"][enemies[boss]["rank"] if boss in enemies else "elite"]
    def grown(name):
        return (rank["init"][name] + (level - 1) * rank["inc"].get(name, 0)) * percent // 100
    return {"bossMaxHP": grown("hpMax"), "bossPhyDef": grown("phyDef"), "bossSpDef": grown("spDef")}


def boss_element(boss):
    return (units if boss in units else enemies)[boss]["defaultDamageElementType"] if boss in units or boss in enemies else "NONE"


def stars(conditions, place):
    """From "UNIT_ALIVE 2" or "UNIT_TYPE_CONTAIN ROCK" to records. The first star is always for winning."""
    if "STAR_COMPLETE_SAMETIME" in conditions[:-1]:
        fault(f"{place}: STAR_COMPLETE_SAMETIME looks at the stars before it, so it stands last")
    result = [{"starType": "STAGE_FINISH"}]
    for condition in conditions:
        kind, *value = condition.split()
        if kind in ("TRAP_CANNON_NO_DAMAGE", "TRAP_BOMBER_NO_DAMAGE", "TRAP_METOR_TRIGGER"):
            fault(f"{place}: no stage has what {kind} looks at")
        star = {"starType": kind}
        if kind.startswith("UNIT_TYPE"):
            star["targetElementType"] = element(value[0], place)
        elif value:
            star["para"] = int(value[0])
        result.append(star)
    return result


def lay_out_stage(table, id, level, members, boss, place, percent=100, **own):
    """One stage: its record, map and spawn programme. `percent` makes it stronger than its level, `own` is what sets it apart."""
    if id in stages:
        fault(f"{place}: stage {id} is used by {stages[id]} already")
    stages[id] = place
    name = own["levelName"]
    fights[id] = {"level": level, "percent": percent, "boss": boss, "map": name, "pilot": own.get("bossPilotInfo"), "says": own.get("bossAppearDialogId", 0)}
    numbers = boss_numbers(boss, level, percent)
    for star in own["stageStarArray"]:
        if star["starType"] == "BOSS_CHAIN_DAMAGE" and star["para"] > numbers["bossMaxHP"] / 2:
            fault(f"{place}: in stage {id} half of the boss's {numbers['bossMaxHP']} hit points must be enough for the chain")
    terrain = TERRAIN[one_of(name.removesuffix("_Night").removesuffix("_Held"), TERRAIN, place, "map")]
    maps.setdefault(name, {"DynLoadedScene": from_bundle(f"Assets/Maps/{name}.yaml") | {"assetName": name}})
    node = table.add(id)
    node.parts["StageInfo"] = {
        "stageId": id, "stageButtonIconType": terrain, "levelRef": f"Maps/{name}",
        "battleWaveName": f"Wave_{id}", "spawnProgrammeGameObjectName": f"Wave_{id}",
        "spawnProgrammeRef": {"assetPath": f"Assets/Waves/{id}.yaml"},
        "energyCost": 0, "autoTicketItemId": SWEEP_TICKET, "autoTicketCost": 1, "timeLimit": 180, "reqKingLevel": 1,
        "rewardExp": balance.stage_exp(level), "rewardCash": balance.stage_cash(level),
        "bossModelInfo": boss_path(boss, place), "bossElement": boss_element(boss), "recommandBattlePoint": balance.team_power(level, members) * percent // 1000 * 10,
        **numbers, **own}
    return node


def words(boss, place, line=None):
    """Who speaks when the boss of a stage enters, and what: a line of this stage, else the one from the road."""
    if not line:
        return said.get(boss, {})
    return {"bossPilotInfo": pilots.ref(line[0], place), "bossAppearDialogId": text("PilotStageDialogMsg", None, line[1:], place)}


def lay_out(root):
    table = root.add("StageInfoRes")
    chapter_table = root.add("ChapterInfoRes")
    for chapter in chapters:
        lay_out_chapter(table, chapter_table, chapter)
    lay_out_places(table)
    table.children.sort(key=lambda node: int(node.name))
    table.parts["StageInfoRes"] = {"stageInfoArray": [node.name for node in table.children]}
    shared = root.add("Maps")
    for name in sorted(maps):
        shared.add(name, maps[name])
    weather = root.add("Weather")
    for name, written in balance.shared["weather"].items():
        for hour, changes in {"": {}, "_Night": written.get("night", {})}.items():
            particles = {"loop": True, "shape": "Box"} | written["particles"] | changes
            weather.add(name + hour, {"ParticleSystem": particles}).place = written["place"]
    chapter_table.parts["ChapterInfoRes"] = {"chapterInfoArray": [node.name for node in chapter_table.children]}
    expeditions.lay_out(root, "infoArray", lay_out_expedition)


def stage_ref(id, place):
    if id not in stages:
        fault(f"{place}: there is no stage {id}")
    return f"StageInfoRes/{id}"


# ---- the story

def lay_out_chapter(table, chapter_table, chapter):
    number, place = chapter["chapterNameId"], chapter.place
    text("Chapter", number, chapter["name"], place)
    for name, one in (("from", chapter["from"].split()), *((name, chapter[name]) for name in ("bosses", "stars", "shards"))):
        if len(one) != 10:
            fault(f"{place}: {name} is for {len(one)} stages, but each chapter has ten")
    modes = []
    for hard in (0, 1):
        ids = [lay_out_story_stage(table, chapter, hard, position) for position in range(1, 11)]
        last_unit = chapter["shards"][9][0]
        boxes = ([f"CASH {8000 * number}", f"ITEM 3104 {5 + number}", f"PIBOCOIN {40 + 10 * number}"] if not hard else
                 [f"ITEM 3075 {1 + number // 3}", f"CHAR_SHARD {last_unit} {10 + number}", f"PIBOCOIN {60 + 15 * number}"])
        modes.append({"hardMode": hard, "stageInfoArray": [f"StageInfoRes/{id}" for id in ids], "stageIconPosType": number - 1,
                      "starRewardItems": [shown_item(box, place) for box in boxes]})
    chapter_table.add(400 + number, {"ChapterInfo": {"chapterId": 400 + number, "chapterNameId": number, "stageModeArray": modes}})


def lay_out_story_stage(table, chapter, hard, position):
    number, place = chapter["chapterNameId"], chapter.place
    id = (20000 if hard else 10000) + 100 * number + position
    # The very first night is a taste of them, for whoever has just won 1-6. All others wait for the whole chapter by day.
    is_first_night = id == FIRST_NIGHT
    level = balance.road_level(1, 7) if is_first_night else balance.road_level(number, position, night=hard)
    members = 2 if (number, position) < (1, 4) else 3
    boss = chapter["bosses"][position - 1]
    drops = chapter["drops"]
    loot = [f"ITEM {drops[position % len(drops)]} {1 + position // 6}", f"ITEM {drops[(position + 1) % len(drops)]} 1"]
    if hard:
        unit, pilot = chapter["shards"][position - 1]
        loot = [f"CHAR_SHARD {unit} 4", f"PILOT_SHARD {pilot} 2", loot[0]]
    first = [f"PIBOCOIN {40 if position == 10 else 10}", f"CASH {2 * balance.stage_cash(level)}"]
    # Ten shards unlock a common machine or pilot. A machine that was the boss is won with its first defeat.
    if not hard and boss in units:
        first.append(f"CHAR_SHARD {boss} 10")
    if "brings" in chapter and not hard:
        first += chapter["brings"].get(position, [])
    elif position in ((3, 6) if hard else (2, 9)):
        first.append(f"PILOT_SHARD {chapter['shards'][position - 1][1]} 10")
    if not hard and position in SHIP_PARTS:
        part, quantity = SHIP_PARTS[position]
        first.append(f"ITEM {part} {quantity * number}")
    if hard and position in RARE_STOCK:
        first.append(f"ITEM {RARE_STOCK[position] + (number > 4) + (number > 6)} {1 + (number + 1) // 2}")
    weather = chapter.get("weather", {}).get(position)
    if weather:
        weather = f"Weather/{one_of(weather, balance.shared['weather'], place, 'weather')}{'_Night' if hard else ''}"
    line = chapter["lines"].get(position, [])
    spoken = words(boss, place, line[:3])
    said.setdefault(boss, spoken)
    stage = lay_out_stage(
        table, id, level, 3 if hard else members, boss, place, percent=balance.road_percent(number, position, night=hard),
        levelName=chapter["levelName"] + ("_Night" if hard else ""), stageButtonIconType=chapter["stageButtonIconType"],
        chapterNameId=number, chapterStageNumber=position, hardMode=hard, energyCost=12 if hard else 6,
        timeLimit=300 if position == 10 else 240, hour=0 if hard else HOURS[position - 1],
        cameraParticleEffectPrefab=weather,
        reqKingLevel=min(max(1, balance.road_level(number, position) - (18 if hard else 31)), balance.ROAD_OPEN),
        reqChapterId=400 + number if hard and not is_first_night else 0,
        reqStageId=id - 1 if position > 1 else id - 100 + 9 if number > 1 else 10106 if hard else 0,
        firstPassRewardItems=[reward_item(one, place, won) for one in first],
        rewardRandomItems=[shown_item(one, place, won) for one in loot],
        stageStarArray=stars(chapter["stars"][position - 1], place), **spoken)
    if line[3:]:
        fights[id]["other_says"] = text("PilotStageDialogMsg", None, line[3:], place)
    begin(stage, chapter, position)
    return id


# ---- everything beside the road

def lay_out_places(table):
    for one in places["fixed"]:
        lay_out_stage(table, one["stageId"], one["level"], 1, one["boss"], one.place, stageType=one["stageType"], levelName=one["levelName"],
                      timeLimit=one["timeLimit"], hour=one.get("hour", 0), rewardExp=one.get("exp", 0),
                      stageStarArray=stars(one["stars"], one.place) if one["stars"] else [])

    for boss, line in places["lines"].items():
        said[boss] = words(boss, places["lines"].place, line)

    cash = places["cash"]
    for number, level in enumerate(cash["reqKingLevel"], 1):
        lay_out_stage(table, 30100 + number, level, 3, cash["boss"], cash.place, stageType="CashStage", levelName=cash["levelName"],
                      chapterStageNumber=number, reqKingLevel=level, energyCost=6, eventStageIconIndex=number - 1, rewardExp=0,
                      rewardRandomItems=[shown_item(f"CASH {balance.stage_cash(level)}", cash.place)], # as much as its pay: a run brings four of them
                      stageStarArray=stars(["TIME_USED 120", "ENEMY_ALL_KILLED"], cash.place), **words(cash["boss"], cash.place, cash["line"]))

    runs = places["shards"]
    for unit in runs["units"]:
        for number, level in enumerate(runs["reqKingLevel"], 1):
            lay_out_stage(table, 40000 + (unit - 1000) * 10 + number, level, 3, unit, runs.place, stageType="CharShardStage",
                          levelName=runs["levelName"], chapterStageNumber=number, reqKingLevel=level, energyCost=6,
                          rewardRandomItems=[shown_item(f"CHAR_SHARD {unit} {2 + 2 * number}", runs.place, won)],
                          stageStarArray=stars(["UNIT_ALIVE 3", "TIME_USED 150"], runs.place), **words(unit, runs.place))

    for number, one in enumerate(places["sorties"], 1):
        lay_out_stage(table, 50100 + number, one["level"], 3, one["boss"], one.place, stageType="StarWarStage", levelName=one["levelName"],
                      chapterStageNumber=number, reqKingLevel=one["level"],
                      rewardRandomItems=[shown_item(f"ITEM 3030 {10 + 5 * number}", one.place), shown_item(f"ITEM 3029 {number}", one.place)],
                      stageStarArray=stars([], one.place), **words(one["boss"], one.place))

    wall = places["fortress"]
    for wave in range(wall["waves"]):
        level = wall["firstLevel"] + wave * wall["levelStep"]
        boss = wall["bosses"][wave % len(wall["bosses"])]
        gem = (3021 if wave < 20 else 3116) + wave % 6
        lay_out_stage(table, 60101 + wave, level, 3, boss, wall.place, stageType="FortressStage",
                      levelName=wall["levelName"], chapterStageNumber=wave + 1, reqKingLevel=6, timeLimit=240,
                      rewardRandomItems=[shown_item(f"ITEM {gem} {2 + wave // 5}", wall.place), shown_item(f"ITEM {3016 + wave // 10} {1 + wave // 8}", wall.place)],
                      stageStarArray=stars([], wall.place), **words(boss, wall.place))

    # They show no clock, so no star asks for haste.
    for number, one in enumerate(places["challenges"], 1):
        lay_out_stage(table, 80100 + number, one["level"], 3, one["boss"], one.place, stageType="ChallengeStage", levelName=one["levelName"],
                      chapterStageNumber=number, reqKingLevel=one["level"] - 5, energyCost=10, timeLimit=240,
                      rewardRandomItems=[shown_item("ITEM 3054 1", one.place), shown_item("ITEM 3055 1", one.place)],
                      stageStarArray=stars(["UNIT_ALIVE 3", f"UNIT_TYPE_CONTAIN {BEATEN_BY[boss_element(one['boss'])]}"], one.place), **words(one["boss"], one.place, one.get("line")))

    for one in places["seasons"]:
        # In a room the fight goes on behind the close-up, so nobody speaks there.
        spoken = {} if one["stageType"].startswith("Network") else words(one["boss"], one.place, one.get("line"))
        lay_out_stage(table, one["stageId"], one["level"], 3, one["boss"], one.place, stageType=one["stageType"], levelName=one["levelName"],
                      timeLimit=one["timeLimit"], rewardRandomItems=[shown_item("ITEM 3018 1", one.place), shown_item("CASH 5000", one.place)],
                      stageStarArray=[], **spoken)

    for front in places["guildFronts"]:
        lay_out_front_stages(table, front)


def front_stage_ids(front, path):
    base = front["BattleFrontId"] * 10 + 10 * ("Easy", "Normal", "Hard").index(path)
    return [base + number for number in range(1, 4)]


def lay_out_front_stages(table, front):
    for path, bosses in front["bosses"].items():
        for id, one in zip(front_stage_ids(front, path), bosses):
            lay_out_stage(table, id, front["levels"][path], 3, one["boss"], one.place, stageType="GuildBattleFrontStage",
                          levelName=front["levelName"], reqKingLevel=19,
                          rewardRandomItems=[shown_item("ITEM 3035 20", one.place), shown_item("ITEM 3017 2", one.place)], stageStarArray=[], **words(one["boss"], one.place))


def lay_out_fronts(root):
    table = root.add("GuildBattleFrontInfoRes", {"GuildBattleFrontInfoRes": {"infoArray": [str(front["BattleFrontId"]) for front in places["guildFronts"]]}})
    for front in places["guildFronts"]:
        nine = [one for path in ("Easy", "Normal", "Hard") for one in front["bosses"][path]]
        fields = {"BattleFrontId": front["BattleFrontId"], "TitleSpriteId": front["TitleSpriteId"],
                  "DescNameId": [text("GuildBattleFrontDesc", None, one["desc"], one.place) for one in nine],
                  "TipsNameId": [text("GuildBattleFrontDesc", None, one["tip"], one.place) for one in nine]}
        for path in ("Easy", "Normal", "Hard"):
            fields[path + "StageInfos"] = [stage_ref(id, front.place) for id in front_stage_ids(front, path)]
            fields[path + "FinishRewardItemArray"] = slims(front["finish"][path], front.place)
        for name, rewards in zip(("One", "Two", "Three"), front["damageRank"]):
            fields[f"DamageRankReward{name}ItemArray"] = slims(rewards, front.place)
        table.add(front["BattleFrontId"], {"GuildBattleFrontInfo": fields})


def lay_out_expedition(table, one):
    chapter, place = one["chapter"], one.place
    level = balance.road_level(chapter, 10)
    item, quantity = one["item"]
    kind, id, quantity = reward(f"ITEM {item} {quantity}", place)
    table.add(one["expeditionId"], {"ExpeditionInfo": {
        "expeditionId": one["expeditionId"], "expeditionNameId": text("ExpeditionTitle", None, one["title"], place),
        "expeditionDescNameId": text("ExpeditionDesc", None, one["desc"], place), "bossModelInfo": boss_path(one["boss"], place),
        "timeCost": one["seconds"],
        **{f"reqElement{number}": element(asked, place) for number, asked in enumerate(one["elements"], 1)},
        "rewardExp": balance.stage_exp(level) * one["seconds"] // 60 // 2, "rewardCash": balance.stage_cash(level) * one["seconds"] // 60,
        "rewardItem": {"ResourceType": kind, "ResourceId": id, "Qty": quantity},
        "referenceBattlePoint": balance.team_power(level, 3) * balance.road_percent(chapter, 10) // 1000 * 10, "reqChapterId": chapter, "reqStageId": 10000 + 100 * chapter + 10}})


# ---- what lies about

def lay_out_items(root):
    # The portrait that everybody begins with comes last, since its texts take the next free numbers.
    items.records = dict(sorted(items.records.items(), key=lambda known: known[0] < 3000))
    items.lay_out(root, "itemInfoArray", lay_out_item)


def lay_out_item(table, item):
    id, place = item["itemInfoId"], item.place
    sources = item.get("sources", [])
    if len(item["icon"]) != 2 or not is_color(item["icon"][1]):
        fault(f"{place}: an icon is a drawing with its colour, [sheet, '#F1E6D0'], not {item['icon']}")
    own = id > 3000
    name = text("Item", id - 3000 if own else None, item["name"], place)
    # The first hundred texts of this group are about money, energy and shards.
    desc = text("ItemDesc", id - 2900 if own else None, item["desc"], place)
    table.add(id, {"ItemInfo": {
        "itemInfoId": id, "itemClass": item["itemClass"], "itemSubClass": item.get("itemSubClass", "NONE"), "itemRare": item["itemRare"],
        "effectPara": item.get("effectPara", 0), "itemNameId": name, "itemDescId": desc, "maxQty": item.get("maxQty", 9999),
        "iconTextureRef": picture("Items", id),
        "showEggDraw": "draw" in sources, **shops_with("ITEM", id), "showCoop": "coop" in sources}})
