#pragma once
#include "engine/object/component.h"
#include "engine/render/material.h"
#include "engine/render/registry.h"
#include "engine/render/view.h"

class DrawList;

// A component that cameras see. Derive from it to show something new: say how large it is and add it to the list when
// it is drawn. Particles and the like fill a `Shapes` and hand it over.
class Renderer : public Component {
public:
    static const Registry<Renderer>& all();

    // Shared, one for each part of a mesh; places may be empty. Writing the list copies nothing.
    std::vector<Ref<Material>> materials;
    // Of see-through things the one with the higher number lies in front; of equal ones the nearer one.
    int order = 0;

    Ref<Material> material() const { return materials.empty() ? nullptr : materials.front(); }
    void setMaterial(Ref<Material> material);
    // This renderer's own copies, made at the first call for whatever stands in the list then.
    const std::vector<Ref<Material>>& ownMaterials();
    Ref<Material> ownMaterial() { return ownMaterials().empty() ? nullptr : m_Own.front(); }

    // Win over the materials and never touch them: for whoever looks different for a moment.
    const ShaderValues& overrides() const { return m_Overrides; }
    void setOverrides(ShaderValues overrides) { m_Overrides = std::move(overrides); }

    // The last drawn frame showed it to some camera.
    bool isVisible() const { return m_Visible; }

    // In the world. Nothing at all is a box of size zero, which still has its place.
    virtual Box bounds() = 0;
    // Whether a camera should draw it; for those who can tell without working out their bounds.
    virtual bool isInView(const View& view) { return view.sees(bounds()); }
    virtual void draw(DrawList& list) = 0;
    // Whether it darkens what the camera sees when it stands beside the picture itself.
    virtual bool throwsShadow() const { return false; }

    // For what stands on a canvas: the canvas draws it, and cameras pass over it.
    bool isOnCanvas() const { return m_OnCanvas; }
    void setOnCanvas(bool onCanvas) { m_OnCanvas = onCanvas; }

protected:
    void enabled() override;
    void disabled() override;
    // Once in each frame before the cameras, whether or not one looks this way.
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
