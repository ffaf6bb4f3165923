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

    // It goes at once, and all who hold it read none: the pack that it came from was closed.
    void destroy() { delete this; }

    // For one whose described fields come out of a file: they are filled now.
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
