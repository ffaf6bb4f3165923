#pragma once
#include "engine/reflect/ref.h"
#include "game/account/net_object.h"
#include "game/assets/loading/store_asset_path.h"

// What the player has made of something that the static tables describe: a unit, a pilot, a ship or a captain. Its
// models and pictures are those of the static record, which is looked up by the key when somebody first asks for it.
template<class Info>
class RosterRecord : public NetObject, public IStoreAssetPath {
public:
    // Without a static record there is nothing to load: that ends at once, and not well.
    Task loadRes() override;
    void freeRes() override; // nothing while nobody has asked for the static record
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;
    // Whether both load the same things.
    bool EqualRes(const RosterRecord& other) const { return ObjectId() == other.ObjectId(); }

protected:
    Info* info() const;
    void force(Info* info);

private:
    Info* known() const { return m_Info.get(); }
    mutable Ref<Info> m_Info;
    bool m_LoadedNothing = false;
};
