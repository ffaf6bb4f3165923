/*
 * Offers the kinds of colliders that can be put on an object: three convex shapes with measures of
 * their own and one made of triangles. Measures are in the object's space, before its scale. Each
 * setter ends with reshaped(), which queues a listed collider, so the physics world sees the
 * change at its next update. The convex kinds answer through solid(), the mesh through mesh().
 */
#pragma once
#include "engine/physics/collider.h"
#include "engine/physics/triangle_mesh.h"

// Turns with its object.
class BoxCollider : public Collider {
public:
    const Vector3& center() const { return m_Center; }
    const Vector3& size() const { return m_Size; }
    void setCenter(const Vector3& center) { m_Center = center, reshaped(); }
    void setSize(const Vector3& size) { m_Size = size, reshaped(); }

protected:
    Convex solid() const override;

private:
    Vector3 m_Center{0, 0, 0};
    // Full edge lengths; solid() halves them.
    Vector3 m_Size{1, 1, 1};

    DESCRIBED(BoxCollider, Collider)
};

class SphereCollider : public Collider {
public:
    const Vector3& center() const { return m_Center; }
    float radius() const { return m_Radius; }
    void setCenter(const Vector3& center) { m_Center = center, reshaped(); }
    void setRadius(float radius) { m_Radius = radius, reshaped(); }

protected:
    Convex solid() const override;

private:
    Vector3 m_Center{0, 0, 0};
    float m_Radius = 0.5f;

    DESCRIBED(SphereCollider, Collider)
};

// The radius follows the larger scale across the axis, the height the scale along it.
class CapsuleCollider : public Collider {
public:
    const Vector3& center() const { return m_Center; }
    float radius() const { return m_Radius; }
    float height() const { return m_Height; }
    int axis() const { return m_Axis; }
    void setCenter(const Vector3& center) { m_Center = center, reshaped(); }
    void setRadius(float radius) { m_Radius = radius, reshaped(); }
    void setHeight(float height) { m_Height = height, reshaped(); }
    void setAxis(int axis) { m_Axis = axis, reshaped(); }

protected:
    Convex solid() const override;

private:
    Vector3 m_Center{0, 0, 0};
    float m_Radius = 0.5f;
    float m_Height = 2; // from end to end
    // Other values are clamped to this range when the shape is made.
    int m_Axis = 1;     // 0 x, 1 y, 2 z

    DESCRIBED(CapsuleCollider, Collider)
};

// Scenery of any form, touched from both sides.
class MeshCollider : public Collider {
public:
    // Any asset made of triangles, such as the mesh that is drawn there.
    void setMesh(Ref<ITriangleSource> mesh);
    const TriangleMesh* mesh() const override;

private:
    Ref<ITriangleSource> m_Mesh;
    // Filled by mesh(), which is const, and dropped by setMesh().
    mutable std::shared_ptr<const TriangleMesh> m_Sorted;

    DESCRIBED(MeshCollider, Collider)
};
