#pragma once
#include "engine/object/component.h"
#include "engine/render/material.h"
#include "engine/render/registry.h"
#include "engine/render/view.h"

class DrawList;

// A component that cameras can see. To show something new, derive from it: `bounds` tells its size, `draw` adds it to
// the list. Particles and trails fill a `Shapes` and add that.
class Renderer : public Component {
public:
    static const Registry<Renderer>& all();

    // One for each part of a mesh; places may be empty. Other renderers may use the same materials.
    std::vector<Ref<Material>> materials;
    // See-through things with a higher order lie in front; with the same order, the nearer ones do.
    int order = 0;

    Ref<Material> material() const { return materials.empty() ? nullptr : materials.front(); }
    void setMaterial(Ref<Material> material);
    // Copies that only this renderer uses, made at the first call.
    const std::vector<Ref<Material>>& ownMaterials();
    Ref<Material> ownMaterial() { return ownMaterials().empty() ? nullptr : m_Own.front(); }

    // Replace values of the materials, for a temporary look. The materials stay as they are.
    const ShaderValues& overrides() const { return m_Overrides; }
    void setOverrides(ShaderValues overrides) { m_Overrides = std::move(overrides); }

    // Some camera saw it in the last frame.
    bool isVisible() const { return m_Visible; }

    // In the world. If there is nothing to show, a box of size 0 at its place.
    virtual Box bounds() = 0;
    // Override it where there is a cheaper test than the bounds.
    virtual bool isInView(const View& view) { return view.sees(bounds()); }
    virtual void draw(DrawList& list) = 0;
    // Whether its shadow can be visible while it is outside of the picture.
    virtual bool throwsShadow() const { return false; }

    // On a canvas: then the canvas draws it, not the cameras.
    bool isOnCanvas() const { return m_OnCanvas; }
    void setOnCanvas(bool onCanvas) { m_OnCanvas = onCanvas; }

protected:
    void enabled() override;
    void disabled() override;
    // Once a frame before the cameras, whether or not one sees it.
    virtual void beforeCameras() {}

private:
    friend class Drawing;
    ShaderValues m_Overrides;
    std::vector<Ref<Material>> m_Own;
    bool m_Visible = false;
    bool m_Seen = false; // in the frame that is being drawn
    bool m_OnCanvas = false;

    DESCRIBED(Renderer, Component)
};
