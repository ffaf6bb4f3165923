"""All tables by id, for references between the files."""
from source import ELEMENTS, Table, fault, read

units = Table("unit", "charInfoId", read("units"), "CharInfoRes")
enemies_file = read("enemies")
enemies = Table("enemy", "charInfoId", enemies_file["records"], "NPCInfoRes")
pilots = Table("pilot", "pilotInfoId", read("pilots"), "PilotInfoRes")
ships = Table("ship", "shipInfoId", read("ships"), "ShipInfoRes")
captains = Table("captain", "shipCaptainInfoId", read("captains"), "ShipCaptainInfoRes")
items = Table("item", "itemInfoId", read("items"), "ItemInfoRes")
chapters = Table("chapter", "chapterNameId", read("chapters"), "ChapterInfoRes")
unions = Table("union", "unionNameId", read("unions"), "CharUnionInfoRes")
expeditions = Table("expedition", "expeditionId", read("expeditions"), "ExpeditionInfoRes")
places = read("stages")
missions = read("missions")
progress = read("progress")
skills = read("skills")
pilot_skills = read("pilot_skills")
offers = read("offers", "content/server")

# Reward kinds that name a record of a table.
NAMED = {"CHAR": units, "CHAR_SHARD": units, "PILOT": pilots, "PILOT_SHARD": pilots, "ITEM": items, "SHIP": ships,
         "SHIP_CAPTAIN": captains, "CAP_SHARD": captains}
PLAIN = ["CASH", "GOLDCOIN", "PIBOCOIN", "EXP", "ENERGY", "RANK_EXP"]

# Units and pilots whose shards are won on the road or come as gifts; their cards tell the player where to find them.
won = set()
given = set()


def reward(text, place, seen=given):
    """"CASH 5000" or "CHAR_SHARD 1003 10": (kind, id, quantity)."""
    words = text.split()
    kind = words[0]
    if len(words) == 2 and kind in PLAIN and words[1].isdigit():
        return kind, 0, int(words[1])
    if len(words) == 3 and kind in NAMED and words[1].isdigit() and words[2].isdigit():
        NAMED[kind].ref(int(words[1]), place)
        seen.add((kind, int(words[1])))
        return kind, int(words[1]), int(words[2])
    fault(f"{place}: \"{text}\" is no reward")
    return "NONE", 0, 0


def shops_with(kind, id):
    """Which of the shops that a card can lead to sell this."""
    shops = {"showShop": offers["shops"]["DayShop"], "showPvpShop": offers["shops"]["PvpShop"],
             "showStarWarShop": offers["activities"]["StarWarShop"]["ItemList"]}
    return {card: any(f"{kind} {id} " in row for row in shop["rows"]) for card, shop in shops.items()}


def slim(text, place):
    kind, id, quantity = reward(text, place)
    return {"ResourceType": kind, "ResourceId": id, "Qty": quantity}


def slims(texts, place):
    return [slim(text, place) for text in texts]


def reward_item(text, place, seen=given):
    kind, id, quantity = reward(text, place, seen)
    return {"resourceType": kind, "resourceId": id, "qty": quantity}


def shown_item(text, place, seen=given):
    return reward_item(text, place, seen) | {"displayOnUI": True}


def one_of(value, known, place, what):
    """Answers the value. An unknown one is a fault; then it answers any known one, so that the check can go on."""
    if value in known:
        return value
    fault(f"{place}: {value} is no {what}; known are {', '.join(map(str, known))}")
    return next(iter(known))


def element(value, place):
    return one_of(value, ELEMENTS, place, "element")


def picture(folder, id, part=""):
    return {"assetPath": f"Assets/Pictures/{folder}/{id}{part}.png"}


def from_bundle(path):
    return {"assetPath": path, "dynLoadMethod": "LOAD_ASSET_BUNDLE"}
