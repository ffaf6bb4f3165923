#pragma once
#include "engine/object/asset.h"

// A file of content/ on its way into a bundle.
struct SourceFile {
    std::string path; // below content/
    std::string bytes;
    Value options; // what the file beside it says that has its whole name and .yaml: frame.png.yaml for frame.png
};

// The bytes of one file in a bundle. They stay as long as somebody keeps the owner.
struct AssetBytes : std::string_view {
    std::shared_ptr<const void> owner;
};

// What becomes of files with certain endings. The folder that owns the class registers it in one of its source files:
//
//     static const AssetKind s_Pictures{
//         .name = "picture",
//         .endings = {"png", "jpg"},
//         .read = [](std::string_view bytes) -> AssetKind::Finish {
//             auto image = std::make_shared<Image>(readPicture(bytes));
//             if (image->empty()) return {};
//             return [image] { return AssetKind::Assets{makeAsset<Texture>(std::move(*image))}; };
//         }};
//     static const AssetKind::Registration s_Registration(s_Pictures);
//
// Classes whose assets are a few described fields need none of this: a file that begins with `asset: Material` is
// enough.
struct AssetKind {
    using Assets = std::vector<Ref<Asset>>; // the main one first; others of one file have names of their own
    using Finish = std::function<Assets()>;

    std::string name;
    std::vector<std::string> endings;
    // In the packer: returns the bytes for the bundle; if empty, those of the file are used. Throws for a wrong file.
    std::function<std::string(const SourceFile& file)> pack = {};
    // In the game: decodes the bytes, on any thread. Returns a function that makes the assets on the game thread, while
    // the bytes still exist; an empty one if they cannot be read.
    std::function<Finish(const AssetBytes& bytes)> read;

    static const AssetKind* find(std::string_view name);
    static const AssetKind* forEnding(std::string_view ending);

    struct Registration {
        explicit Registration(const AssetKind& kind);
    };
};
