#pragma once
#include "engine/math/layer_mask.h"
#include "engine/math/triangles.h"
#include "engine/object/scene_object.h"
#include "engine/physics/convex.h"

class Body;
class TriangleMesh;

// A shape on an object that others can touch, find and stand on; see colliders.h for the kinds.
// The object's scale counts. It belongs to the nearest Body at or above its object, or else to the scenery.
class Collider : public Component, public IScenery, private PlaceWatcher {
public:
    // A trigger reports who touches it and blocks nothing.
    bool isTrigger() const { return m_Trigger; }
    void setTrigger(bool trigger) { m_Trigger = trigger; }
    Body* body() const;

    // The two colliders pass through each other until the younger one is disabled. Searches still find
    // both.
    void ignore(Collider& other);
    // Clears the ignored colliders, for objects that are reused.
    void ignoreNobody() { m_Ignored.clear(); }

    // The box around it in the world; a template that was never spawned can answer, too.
    Box bounds() const;
    // The point itself when it is inside the box.
    Vector3 nearestPointOnBounds(const Vector3& point) const { return bounds().nearestPoint(point); }

    // Solid, enabled and without a body: part of the map.
    void addSurface(Triangles& triangles) const override;

    // ---- for the physics world
    // The convex pieces near `region` as they stand in the world.
    void collectPieces(const Box& region, std::vector<Convex>& pieces) const;
    // The object that moves it around: the nearest one with a body or a character controller; none for scenery.
    SceneObject* carrier() const;
    void forgetCarrier() { m_CarrierIsKnown = false; }
    // Whether the two can touch. `met` are the layers with which this one's layer collides.
    bool meets(const Collider& other, LayerMask met) const
    {
        if (other.isMarked() || other.carrier() == carrier() || !met.has(other.object().layer())) return false;
        return (m_Ignored.empty() && other.m_Ignored.empty()) || !(ignores(other) || other.ignores(*this));
    }
    bool isElderThan(const Collider& other) const { return instance() < other.instance(); }
    // The shape and its box as of the last search; meshes have no shape here.
    const Convex& lastSolid() const { return m_Solid; }
    const Box& lastBounds() const { return m_Bounds; }
    bool isMesh() const { return m_IsMesh; }
    virtual const TriangleMesh* mesh() const { return nullptr; }

protected:
    Collider() = default;
    // The shape as it stands in the world now. Meshes answer through mesh() instead.
    virtual Convex solid() const { return {}; }
    // After a change of its measures.
    void reshaped() { placeChanged(); }

    void enabled() override;
    void disabled() override;
    void fieldsWritten() override { reshaped(); }

private:
    friend class ColliderList;
    bool ignores(const Collider& other) const;
    void placeChanged() override;
    void parentChanged() override { forgetCarrier(); }

    bool m_Trigger = false;
    bool m_OnlyForGround = false; // used only when the walkable ground is built
    // Instance numbers of older colliders only: a shot remembers who fired it.
    std::vector<uint32_t> m_Ignored;

    // As the physics world last saw it.
    bool m_IsMesh = false;
    Convex m_Solid;
    Box m_Bounds;
    uint32_t m_Place = 0; // in the list
    bool m_IsListed = false;
    bool m_AwaitsUpdate = false;
    mutable bool m_CarrierIsKnown = false;
    mutable SceneObject* m_Carrier = nullptr;
    mutable Body* m_Body = nullptr;

    DESCRIBED(Collider, Component)
};
