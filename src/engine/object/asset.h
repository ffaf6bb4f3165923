#pragma once
#include "engine/reflect/type.h"

// Something that is made or loaded once and shared by many: a texture, a mesh, a sound. Held as Ref, it lives as long
// as anybody holds it, be it only a list in some code.
//
//     class Texture : public Asset {
//         ...
//         DESCRIBED_ASSET(Texture, Asset)
//     };
//     Ref<Texture> texture = makeAsset<Texture>(image);
class Asset : public Referable {
public:
    const std::string& name() const { return m_Name; }
    void setName(std::string name) { m_Name = std::move(name); }

    // Frees it at once, since its pack is closed. Every Ref to it reads as none from then on.
    void destroy() { delete this; }

    // Called when the described fields have been read from a file.
    virtual void loaded() {}

protected:
    Asset() { countUses(); }
    void unheld() override { delete this; }

private:
    std::string m_Name;

    DESCRIBED(Asset)
};

#define DESCRIBED_ASSET(Class, Base)                                                                                   \
    DESCRIBED(Class, Base)                                                                                             \
    const Type& concreteType() const override { return type(); }

template<std::derived_from<Asset> T, class... Arguments>
Ref<T> makeAsset(Arguments&&... arguments)
{
    return Ref<T>(new T(std::forward<Arguments>(arguments)...));
}
