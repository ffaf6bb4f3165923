/*
 * Builds a small lit scene on an offscreen renderer and returns pictures of it. The constructor
 * makes lights and floor; a caller then adds things, aims with lookAt(), lets time run with pass()
 * and takes the picture with shoot().
 */
#pragma once
#include "sheet.h"

#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/content.h"

// For the programs that draw for the eye: a wide floor under one sun, filmed by one camera.
class Studio {
public:
    Studio(int width, int height, const Color32& floor, const std::string& made = "build/made")
        : m_Graphics(Graphics::offscreen(width, height)), m_Content({"content", made})
    {
        m_Device.screen.width = width;
        m_Device.screen.height = height;
        m_Camera.background = toFloats({0x8F, 0xA3, 0xB8});
        m_Camera.fieldOfView = 34;
        SceneObject::make("Sun").add<Light>().object().setLocalRotation(rotationFromAngles(48, 205, 0));
        Light& sky = SceneObject::make("Sky").add<Light>();
        sky.kind = Light::Kind::Ambient;
        sky.color = toFloats({0x6C, 0x74, 0x8C});
        layOut("Ground", {{-90, 0, -90}, {-90, 0, 90}, {90, 0, 90}, {90, 0, -90}}, floor);
    }

    Content& content() { return m_Content; }

    // A flat thing with this outline.
    static SceneObject& layOut(const std::string& name, std::vector<Vector3> outline, const Color32& color)
    {
        std::vector<uint32_t> triangles;
        // A fan around corner 0: four corners give 0 1 2 and 0 2 3, each followed by its mirror,
        // 12 indices in all. This fills convex outlines; fewer than three corners give no
        // triangles.
        for (uint32_t i = 2; i < outline.size(); ++i)
            for (uint32_t corner : {0u, i - 1, i, 0u, i, i - 1}) triangles.push_back(corner); // from both sides
        const Ref<Mesh> mesh = makeAsset<Mesh>();
        mesh->setPositions(std::move(outline));
        mesh->setTriangles(std::move(triangles));
        MeshRenderer& made = SceneObject::make(name).add<MeshRenderer>();
        made.mesh = mesh;
        made.setMaterial(makeAsset<Material>(Shader::find("Solid"), toFloats(color)));
        return made.object();
    }

    // From so far away, along this direction.
    void lookAt(const Vector3& place, float distance, const Quaternion& way)
    {
        // Steps back from the place against the view direction, so that the place lies in the
        // middle of the picture.
        m_Camera.object().setLocal({place - way * FORWARD * distance, way, {1, 1, 1}});
    }

    // Time that nobody sees, then a picture.
    void pass(double seconds)
    {
        // Must be switched on again before the next shoot(), which relies on the engine's step to
        // draw.
        Drawing::setSwitchedOn(false);
        m_Engine.run(seconds);
        Drawing::setSwitchedOn(true);
    }
    Image shoot()
    {
        // Zero seconds, so that the picture shows the moment that pass() ended with.
        m_Engine.step(0);
        return Graphics::current()->screen().image();
    }

private:
    // Members are built in this order: m_Device has to stay above m_Engine, which is constructed
    // with it.
    std::unique_ptr<Graphics> m_Graphics;
    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    Content m_Content;
    Camera& m_Camera = SceneObject::make("Camera").add<Camera>();
};
