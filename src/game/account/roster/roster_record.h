#pragma once
#include "engine/reflect/ref.h"
#include "game/account/net_object.h"
#include "game/assets/loading/store_asset_path.h"

// The player's record of a unit, pilot, ship or captain. Models and pictures belong to the static record, which is
// looked up by the key on first use.
template<class Info>
class RosterRecord : public NetObject, public IStoreAssetPath {
public:
    // Fails at once without a static record.
    Task loadRes() override;
    void freeRes() override; // does nothing before the static record was looked up
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;
    // Whether both load the same models and pictures.
    bool EqualRes(const RosterRecord& other) const { return ObjectId() == other.ObjectId(); }

protected:
    Info* info() const;
    void force(Info* info);

private:
    Info* known() const { return m_Info.get(); }
    mutable Ref<Info> m_Info;
    bool m_LoadedNothing = false;
};
