#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/store_asset_path.h"

// Frees references at the end of the frame, the newest first. Until then Remove can cancel it.
class DynLoadedResFreer : public Component {
public:
    static DynLoadedResFreer* getInstance(); // made on first use; none while the game ends
    static DynLoadedResFreer* getExistingInstance();

    void Add(IStoreAssetPath* dynLoadRes);
    // Cancels the last Add of this reference; false when there is none.
    bool Remove(const IStoreAssetPath* dynLoadRes);
    void freeAllImmediately();

protected:
    void destroyed() override;

private:
    enum class CoroutineState { NONE, SCEDULED, EXECUTING };
    struct Item {
        const IStoreAssetPath* reference; // only to compare
        std::function<void()> free;
    };
    Task freeAtEndOfFrame();

    std::vector<Item> m_FreeItems;
    CoroutineState m_State = CoroutineState::NONE;

    DESCRIBED(DynLoadedResFreer, Component)
};
