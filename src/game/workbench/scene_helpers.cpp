// Components for developers' scenes. The game itself doesn't use them.
#include "engine/data/date.h"
#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/object/scene_object.h"
#include "engine/object/static.h"
#include "engine/render/drawing.h"
#include "engine/render/font.h"
#include "engine/render/sprite.h"
#include "engine/text/format.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"

// Shift+P keeps what is to be seen as png/DATE.png. Switched off: its object goes after the first frame.
class captureScreenshot : public Component {
protected:
    void created() override { object().destroy(0.0); }
    void destroyed() override
    {
        // The shared reference is cleared only if it points at this component, so one that goes
        // away leaves a reference to another one alone.
        if (_instance->get() == this) _instance = nullptr;
    }
    void frame() override;

private:
    static Static<Ref<captureScreenshot>> _instance;

    DESCRIBED(captureScreenshot, Component)
};

DESCRIBE(captureScreenshot) {}

Static<Ref<captureScreenshot>> captureScreenshot::_instance;

void captureScreenshot::frame()
{
    // wentDown holds only for the frame in which P goes down, so one press gives one picture
    // however long the keys are held. Shift has to be down already by then.
    if (!input().key("P").wentDown) return;
    if (!input().key("Left Shift").held && !input().key("Right Shift").held) return;
    const Date now = Date::now();
    // Turns 0 to 23 into a twelve-hour clock without a zero: 0 gives 11 % 12 + 1 = 12, 12 gives 23
    // % 12 + 1 = 12 and 15 gives 26 % 12 + 1 = 3. So 15:07:09 ends up as 030709 in the name.
    const int hour = (now.hour() + 11) % 12 + 1;
    makeFolder("png");
    Drawing::savePicture(format("png/{0:D4}-{1:D2}-{2:D2} {3:D2}{4:D2}{5:D2}.png", now.year(), now.month(), now.day(),
                                hour, now.minute(), now.second()));
}

// Loads the texts, for scenes that may be the first to open.
class CampMain : public Component {
protected:
    void created() override
    {
        // The reference is shared by all components of this type. The first successful lookup
        // fills it, and later ones keep that result instead of searching with their own textRes.
        if (!*textResInstance) textResInstance = TextResLang::findTextResInstance(textRes.get());
    }

private:
    Ref<LanguageString> textRes;
    static Static<Ref<LanguageString>> textResInstance;

    DESCRIBED(CampMain, Component)
};

DESCRIBE(CampMain) { FIELDS(textRes); }

Static<Ref<LanguageString>> CampMain::textResInstance;

// ---- notes for the tools that make the content

class CmdTest : public Component {
    DESCRIBED(CmdTest, Component)
};
DESCRIBE(CmdTest) {}

// Overrides none of the component's calls, so in a running scene it just carries its path and its
// pairs.
class PrefabUpdater : public Component {
public:
    struct Pair {
        Ref<SceneObject> source;
        Ref<SceneObject> target;

        DESCRIBED(Pair)
    };

private:
    std::string newPrefabAssetPath;
    std::vector<Pair> updatePairs;

    DESCRIBED(PrefabUpdater, Component)
};
DESCRIBE(PrefabUpdater) { FIELDS(newPrefabAssetPath, updatePairs); }
DESCRIBE(PrefabUpdater::Pair) { FIELDS(source, target); }

// Like PrefabUpdater it is only data: a font, and a list that gives a sprite and an index for each
// entry.
class SpriteCustomFontGenerator : public Component {
public:
    struct SpriteGroup {
        Ref<Sprite> m_TargetSprite;
        int m_SpriteIndex = 0;

        DESCRIBED(SpriteGroup)
    };

private:
    Ref<Font> m_TargetCustomFont;
    std::vector<SpriteGroup> m_TargetSpriteGroup;

    DESCRIBED(SpriteCustomFontGenerator, Component)
};
DESCRIBE(SpriteCustomFontGenerator) { FIELDS(m_TargetCustomFont, m_TargetSpriteGroup); }
DESCRIBE(SpriteCustomFontGenerator::SpriteGroup) { FIELDS(m_TargetSprite, m_SpriteIndex); }
