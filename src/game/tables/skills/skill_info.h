#pragma once
#include "engine/data/stable_sort.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/skills/skill_level_info.h"
#include "game/tables/skills/summon_npc_param.h"

#include <array>
#include <functional>
#include <span>

class ILearnSkill;
class SkillEventInfo;

COMPONENT_REFERENCE(DynLoadedInlineSkillEventInfo, SkillEventInfo)

// Whom a skill is for: a set of bits.
enum class SkillTargetEnum {
    NONE = 0,
    SELF = 1,
    TEAMMATE_EXCLUSIVE = 2,
    TEAM = 3,
    FRIEND_EXCLUSIVE = 4,
    FRIEND = 7,
    ALLY_EXCLUSIVE = 8,
    ALLY = 15,
    NEUTRAL = 16,
    HOSTILE = 32,
    UNFRIEND = 48,
    EXCEPT_SELF = 254,
    ALL = 255,
};
ENUM_NAMES(SkillTargetEnum, NONE, SELF, TEAMMATE_EXCLUSIVE, TEAM, FRIEND_EXCLUSIVE, FRIEND, ALLY_EXCLUSIVE, ALLY,
           NEUTRAL, HOSTILE, UNFRIEND, EXCEPT_SELF, ALL)

enum class DisplayModelChangeMode { Unchange, Change, ChangeRestore };
ENUM_NAMES(DisplayModelChangeMode, Unchange, Change, ChangeRestore)

enum class UnitDisplayModelType { Normal, Transform, AltWeapon1, AltWeapon2, Count };
ENUM_NAMES(UnitDisplayModelType, Normal, Transform, AltWeapon1, AltWeapon2, Count)

enum class SkillAttackType { NONE, PBAOE, MultiAttack, Explosion, Laser, SlashAttack, SingleAttack };
ENUM_NAMES(SkillAttackType, NONE, PBAOE, MultiAttack, Explosion, Laser, SlashAttack, SingleAttack)

// A skill of a unit, a weapon or a ship. What happens in it, and when, stands in its events.
class SkillInfo : public Component, public MultiStoreAssetPath {
public:
    int skillNameId = 0; // 0: it has no name
    int skillDetailTextId = 0;
    DynLoadedInlineTexture2D skillIconRef;
    std::string animationName; // "Aim..." for one that aims
    std::string endAnimationName;
    float endAnimationLength = 0;
    bool weaponPlayAnimation = false;
    std::vector<SkillLevelInfo> levelInfoArray; // level 1 first
    bool targetDead = false;
    SkillTargetEnum targetMask = SkillTargetEnum::HOSTILE;
    bool initAcceptingBufferedAction = false;
    bool useReadySkill = false;
    bool allowMove = false;
    bool endAfterLastEventTime = false;
    std::string moveAnimationName;
    DisplayModelChangeMode changeDisplayModel = DisplayModelChangeMode::Unchange;
    UnitDisplayModelType displayModel = UnitDisplayModelType::Normal;
    std::vector<SummonNPCParam> summonNPCParamArray;
    DynLoadedInlineSkillEventInfo eventInfoRef;

    // Where effects and bullets hang on a model, by the numbers that skill events use.
    static const std::array<std::string, 32> attachBoneNames;
    static constexpr int ROOT_BONE = 1, LEFT_WEAPON_BONE = 2, LEFT_HAND_BONE = 6; // places in it

    std::string DisplayName() const;
    std::string DisaplyDetail() const;
    Texture* skillIcon() const { return skillIconRef.getResLoaded(); }
    int MaxSkilllevel() const { return int(levelInfoArray.size()); }
    const SkillLevelInfo* levelInfo(int skilllevel) const; // none for a level that it doesn't have
    bool IsAimingAnimation() const { return animationName.starts_with("Aim"); }
    bool EqualSkillInfo(const ILearnSkill& learnSkill) const;
    SkillEventInfo* getEventInfo() const { return eventInfoRef.getResLoaded(); }

    // Equal elements keep their order; a comparison answers below, at or above 0.
    template<class T, class Comparison = std::minus<>>
    static void StableSort(std::vector<T>& array, size_t start, size_t length, Comparison compare = {})
    {
        std::span<T> part(array.data() + start, length);
        stableSort(part, [&](const T& a, const T& b) { return compare(a, b) < 0; });
    }
    template<class T, class Comparison = std::minus<>>
    static void StableSort(std::vector<T>& array, Comparison compare = {})
    {
        StableSort(array, 0, array.size(), compare);
    }

    // The units that it calls for help; they are no part of what the skill loads by itself.
    Members SummonNPCResRefToLoad();
    Members ResRefToInSummonNPCParam() { return SummonNPCResRefToLoad(); }
    Members loadResMembers() override { return {&skillIconRef, &eventInfoRef}; }

    DESCRIBED(SkillInfo, Component)
};

// The icon of each type of attack.
class SkillIconInfo : public Component {
public:
    struct SkillIconDisplayInfo {
        SkillAttackType m_AttackType = SkillAttackType::NONE;
        Ref<Texture> m_IconSprite;

        DESCRIBED(SkillIconDisplayInfo)
    };
    std::vector<SkillIconDisplayInfo> m_SkillIconArray;

    const SkillIconDisplayInfo* GetInfoByType(SkillAttackType type) const;

    DESCRIBED(SkillIconInfo, Component)
};
