"""The numbers behind the records: how strong things are, what they cost and what they pay."""
from source import ATTRIBUTES, RARITIES, read

shared = read("shared")
ROAD_OPEN = 40  # no stage of the road asks for a higher player level
STAR_PERCENT = [100, 110, 120, 130, 150, 170, 190]


def attributes(numbers, percent=100):
    """`percent` comes from the rarity and does not change speeds."""
    return {name: value if name.endswith("Speed") else round(value * percent / 100) for name, value in numbers.items()}


def unit_power(level, quality, star):
    """Battle points of an ordinary machine with its pilot."""
    role = shared["roles"]["duelist"]
    unit = sum(role["init"][name] + 80 * quality + (level - 1) * role["inc"][name] for name in ATTRIBUTES)
    pilot = sum(pilot_attributes("duelist", "R").values()) * (level + 4) / 5
    return (unit * STAR_PERCENT[min(star, 7) - 1] / 100 + pilot) / 5


def team_power(level, members):
    """Battle points of the team of a player who keeps the machines at his own level."""
    return int(unit_power(level, level // 4, 1 + level // 15) * members * 0.9) // 10 * 10


def pilot_attributes(role, rare):
    """What a pilot adds at level 1: about 30 to each attribute and 90 to hit points, more or less by role."""
    roles = shared["roles"]
    result = {}
    for name in ATTRIBUTES:
        mean = sum(other["init"][name] for other in roles.values()) / len(roles)
        weight = roles[role]["init"][name] / mean
        result[name] = round((90 if name == "hpMax" else 30) * weight * shared["rarityPercent"][rare] / 100)
    return result


def road_level(chapter, number, night=False):
    """The level at which the enemies of a stage fight: 1 on the first stage, 13 on the twentieth, 28 on the fortieth, 65 on the last."""
    passed = (chapter - 1) * 10 + number - 1
    return 1 + round(0.6 * passed + 0.0026 * passed * passed) + (8 if night else 0)


def road_percent(chapter, number, night=False):
    """How much stronger than its level a stage is, in per cent: its enemies and the recommended team alike.

    The machines of his first hour make a newcomer stronger than his level says: at the fourth stage he has 2700 battle
    points, and 95 more with each one. From the third chapter on each asks for 320 more than the one before; a diligent
    player needs eleven days. Nights ask for 30 per cent more than days, so that some are left while the road waits."""
    passed = (chapter - 1) * 10 + number - 1 - 20
    if passed < -17 or (night and passed < 0):
        return 100 if night else 105
    if passed < 0:
        return 100 * (2700 + 95 * (passed + 17)) // team_power(road_level(chapter, number), 3)
    wanted = (team_power(road_level(3, 1), 3) + 320 * passed) * (1.3 if night else 1)
    return max(100, int(100 * wanted / team_power(road_level(chapter, number, night), 3)))


def stage_exp(level):
    """A level for each of the first wins, one for ten wins at level 10 and for thirty at level 25."""
    return 300 + 12 * level + level * level // 2


def stage_cash(level):
    return 300 + 50 * level + int(0.8 * level * level)


def level_costs(rule):
    return [round((rule["first"] + rule["step"] * level + rule["bend"] * level * level) / 10) * 10
            for level in range(1, rule["levels"] + 1)]


def cost_group(rare):
    return "plain" if RARITIES.index(rare) < 2 else "fine" if RARITIES.index(rare) < 5 else "master"


def refit_materials(stock):
    """The 32 refits of one school: (items with quantities, cash) for each."""
    for quality in range(32):
        grade = quality * 5 // 32
        items = [(stock["common"][grade], 3 + quality % 7 + quality // 2), (stock["any"][grade], min(4 + quality * 3 // 2, 10 + quality // 2))]
        if quality >= 12:
            items.append((stock["rare"][(quality - 12) * 6 // 20], 1 + (quality - 12) % 4))
        if quality >= 24:
            items.append((3054 if quality < 28 else 3055, 1 + quality % 4))
        yield items, round(400 * (quality + 1) ** 1.7 / 100) * 100
