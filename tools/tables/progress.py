"""Missions, gifts, VIP and guild levels."""
import re

from nodes import text
from road import stage_ref
from source import amount, fault, read
from catalogue import items, missions, progress, slim, slims


def lay_out(root):
    lay_out_main(root)
    lay_out_daily(root)
    lay_out_newbie(root)
    lay_out_gifts(root)
    lay_out_guild(root)
    rules = [dict(zip(("_itemId", "_compoundItemId", "_reqCounter", "_cashPercentage", "_goldcoinPercentage"), rule)) for rule in read("compounds")]
    for rule in rules:
        for item in (rule["_itemId"], rule["_compoundItemId"]):
            if item:
                items.ref(item, "content/tables/compounds.yaml")
    root.add("SlotItemCompoundInfoRes", {"SlotItemCompoundInfoRes": {"_slotItemCompoundInfoArray": rules}})


def table(root, container, array, record, rows):
    """A table whose records are named by their key."""
    node = root.add(container, {container: {array: [str(key) for key, _ in rows]}})
    for key, fields in rows:
        node.add(key, {record: fields})


def stage_name(id):
    return f"{id // 100 % 100} - {id % 100}"


def title_names(rank, place):
    """What the player reads beside his badge, in both languages."""
    with open("content/texts/PlayerRank.txt", encoding="utf-8") as file:
        found = re.search(rf"^{rank}\b.*\nzh (.+)\nen (.+)$", file.read(), re.M)
    if not found:
        fault(f"{place}: there is no title {rank}")
    return found.groups() if found else ("", "")


def lay_out_main(root):
    rows = []
    for chain in missions["main"]:
        kind, place, steps = chain["missionType"], chain.place, []
        for count, reward in chain["steps"]:
            named = [str(chain.get("missionTypePara", ""))] * 2
            zh, en = worded(chain["text"], count)
            if kind == "PLAYER_RANK_TITLE":
                named = title_names(count, place)
            if kind == "STAGE_FINISH":
                stage_ref(count, place)
                named = [stage_name(count)] * 2
                if count >= 20000:
                    zh, en = zh.replace("第{1}关", "第{1}关夜战"), en.replace("stage {1}", "stage {1} by night")
            if any((gap in zh) != (gap in en) for gap in ("{0}", "{1}")) or ("{1}" in zh and not all(named)):
                fault(f"{place}: \"{zh}\" and \"{en}\" want other things than the mission fills in")
            words = [one.format(count, name) for one, name in zip((zh, en), named)]
            steps.append({"descNameId": text("MissionDesc", None, words, place), "reqCount": count, "rewardItem": slim(reward, place)})
        rows.append((chain["missionGroupId"], {"missionGroupId": chain["missionGroupId"], "missionType": kind,
                                               "missionTypePara": chain.get("missionTypePara", 0), "subMissionInfo": steps, "sortOrder": chain["sortOrder"]}))
    table(root, "MainMissionInfoRes", "mainMissionInfoArray", "MainMissionInfo", rows)


def worded(words, count):
    """Both languages of a text. English may have a third text, for a count of one."""
    zh, en, *single = words
    return [zh.replace("{0}", "1"), single[0]] if single and count == 1 else [zh, en]


def counted(words, count, place):
    words = worded(words, count)
    return text("MissionDesc", None, words, place, ("count",) if "{0}" in words[0] else ())


def lay_out_daily(root):
    rows, sentences = [], dict(missions["rankTexts"])
    for id, one in enumerate(missions["daily"], 4000):
        sentences[one["missionType"]] = one["text"]
        rows.append((id, {"missionId": id, "missionResetType": "DAILY", "missionType": one["missionType"],
                          "descNameId": counted(one["text"], one["count"], one.place), "reqCount": one["count"],
                          "rewardItemArray": slims(one["reward"], one.place), "sortOrder": one["sortOrder"]}))
    id = 6000
    for step, asked in enumerate(missions["rank"], 1):
        for kind, count in asked["missions"]:
            if kind not in sentences:
                fault(f"{asked.place}: {kind} has no sentence")
                continue
            rewards = [f"RANK_EXP {60 * step * step}", f"ITEM 3113 {20 * step}"] + [f"ITEM 3114 {step - 1}"] * (step > 1)
            rows.append((id, {"missionId": id, "missionResetType": "RANK_TITLE", "missionType": kind, "descNameId": counted(sentences[kind], count, asked.place),
                              "reqCount": count, "rewardItemArray": slims(rewards, asked.place), "minRankExpReq": asked["from"],
                              "rankExpFailDecay": asked["decay"], "sortOrder": 100 - id + 6000}))
            id += 1
    table(root, "DailyMissionInfoRes", "missionInfoArray", "DailyMissionInfo", rows)


def lay_out_newbie(root):
    rows = []
    for day, asked in missions["newbie"].items():
        for number, (kind, count, *rewards) in enumerate(asked, 1):
            id = day * 100 + number
            rows.append((id, {"missionId": id, "dayGroup": day, "missionType": kind, "descNameId": counted(missions["newbieTexts"][kind], count, missions.place),
                              "reqCount": count, "rewardItemArray": slims(rewards, missions["newbie"].place), "sortOrder": 10 - number}))
    table(root, "NewbieDailyMissionInfoRes", "newbieMissionInfoArray", "NewbieDailyMissionInfo", rows)


def lay_out_gifts(root):
    place = progress.place
    for container, record, section in (("NewbieGiftInfoRes", "NewbieGiftInfo", "newbieGift"), ("DepositGiftInfoRes", "DepositGiftInfo", "depositGift")):
        table(root, container, "infoArray", record,
              [(level, {"reqLevel": level, "rewardItemArray": slims(rewards, progress[section].place)}) for level, rewards in progress[section].items()])
    table(root, "TimedGiftInfoRes", "infoArray", "TimedGiftInfo",
          [(level, {"reqLevel": level, "piboCost": amount("piboCost", one["piboCost"], one.place), "rewardItemArray": slims(one["pack"], one.place), "giftImageIndex": index})
           for index, (level, one) in enumerate(progress["timedGift"].items())])

    days = []
    for day, rewards in progress["permanentLogin"].items():
        kept = []
        for reward in rewards:
            vip = 0
            if reward.startswith("VIP "):
                vip, reward = reward[4:].split(" ", 1)
            kept.append(slim(reward, progress["permanentLogin"].place) | {"ReqVipLevel": int(vip)})
        days.append((day, {"day": day, "rewards": kept}))
    table(root, "PermanentLoginInfoRes", "infoArray", "PermanentLoginInfo", days)

    table(root, "InviteCodeInfoRes", "infoArray", "InviteCodeInfo",
          [(one["Id"], {"Id": one["Id"], "Type": one["Type"], "ReqValue1": one["ReqValue1"], "ReqValue2": one["ReqValue2"],
                        "rewardItemArray": slims(one["reward"], one.place)}) for one in progress["inviteCode"]])

    columns = ("reqAccGoldcoin", "piboToCashDailyLimit", "piboToEnergyDailyLimit", "stageCashPlayLimit", "stageCharShardPlayLimit",
               "stageStarWarPlayLimit", "stageHardModeResetLimit", "pvpBattleRechargeLimit", "expeditionStrikeRechargeLimit")
    table(root, "VIPInfoRes", "vipInfoArray", "VIPInfo",
          [(level, {"vipLevel": level, **dict(zip(columns, row)), "rewardItemArray": slims(row[9], progress["vip"].place),
                    "dailyRewardItemArray": slims(row[10], progress["vip"].place)}) for level, row in progress["vip"].items()])


def lay_out_guild(root):
    rows = []
    for level, (resource, members, quest, quest_pibo, seconds, points, goods) in progress["guildLevel"].items():
        rows.append((level, {
            "guildLevel": level, "reqResource": resource, "memberMaxCount": members, "activityQuestBonusResourceCost": quest,
            "activityQuestBonusPiboCost": quest_pibo, "activityGBFBonusResourceCost": [quest * 2, quest * 3, quest * 4],
            "activityGBFBonusPiboCost": [quest_pibo * 2, quest_pibo * 3, quest_pibo * 4], "GBFStageTimeLimit": seconds,
            "guildQuestPointBonus": points, "guildShopCount": goods}))
    table(root, "GuildLevelInfoRes", "infoArray", "GuildLevelInfo", rows)
    table(root, "GuildSupplyInfoRes", "guildSupplyInfoArray", "GuildSupplyInfo",
          [(kind, {"supplyTypeId": kind, "basicDurationInMinutes": minutes, "basicResourceEarn": earned, "reqPiboCoinCost": pibo, "reqCashCost": cash})
           for kind, (minutes, earned, pibo, cash) in progress["guildSupply"].items()])
