#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/store_asset_path.h"

enum class DynLoadMethod { LOAD_RESOURCES, LOAD_ASSET_BUNDLE };
ENUM_NAMES(DynLoadMethod, LOAD_RESOURCES, LOAD_ASSET_BUNDLE)

// A component that names an asset by its project path, for whoever needs it later or never.
class DynLoadedRes : public Component, public IStoreAssetPath {
public:
    std::string assetPath; // "Assets/" and on, with its ending
    std::string assetName;
    std::string assetBundleName;
    int64_t assetFileID = 0;
    DynLoadMethod dynLoadMethod = DynLoadMethod::LOAD_RESOURCES;

    Task loadRes() override;
    void freeRes() override {}
    void addLoadResRefCount() override {}
    bool isLoadResSuccess() const override { return assetPath.empty() && assetName.empty(); }
    bool isLoadResFinish() const override { return true; }
    bool isLoadResInProgress() const override { return false; }
    void collectLoadResProgress(ReportProgressResult&) const override {}

    DESCRIBED(DynLoadedRes, Component)
};

// A template with a model that moves.
class DynLoadedAnimator : public DynLoadedRes {
    DESCRIBED(DynLoadedAnimator, DynLoadedRes)
};

// A scene in a bundle of its own.
class DynLoadedScene : public DynLoadedRes {
    DESCRIBED(DynLoadedScene, DynLoadedRes)
};
