/*
 * Runs a scene of small effects for 200 frames, checks in each frame what must hold throughout,
 * and collects values whose variety is judged at the end. Last it looks at the particles that are
 * alive by then, which have to point the way they fly.
 */
#include "game_test.h"

#include "engine/math/rotation.h"
#include "engine/object/world.h"
#include "engine/particles/particles.h"
#include "engine/physics/body.h"
#include "engine/render/material.h"
#include "engine/ui/image.h"

#include <set>

// They stand in a scene for developers; the few that the game uses have tests of their own.
TEST_F(GameTest, EachSmallEffectDoesWhatItsSignSays)
{
    openScene("SmallEffects");
    const auto object = [](const std::string& path) -> SceneObject& { return *World::current().find(path); };
    const SceneObject &level = object("/Tumble/Tumbler/Level"), &piston = object("/Grow/Piston"),
                      &lamp = *object("/Grow").findChild("Lamp");
    auto& pane = *object("/Flip/Pane").get<Renderer>();
    auto& cloud = *object("/Spray/Cloud").get<ParticleSystem>();
    const auto& runner = *object("/Roll/Pictures/Runner").get<UIPicture>();

    std::set<float> pictures, places;
    float lowest = 1;
    for (int i = 0; i < 200; ++i) {
        frame();
        EXPECT_GT(level.up().y, 0.99f);
        const float height = piston.localScale().y;
        // The lamp is lit while the piston is higher than 0.9; close to that height either state
        // will do.
        EXPECT_TRUE(lamp.isOn() == (height > 0.9f) || std::abs(height - 0.9f) < 0.05f);
        pictures.insert(pane.ownMaterial()->texture(Material::MAIN_TEXTURE).offset.x);
        places.insert(runner.place().x);
        if (const SceneObject* dart = object("/Throw").findChild("Dart")) {
            const Vector3& way = dart->get<Body>()->velocity();
            // The dart points along its flight. Taking off 0.1 lets a dart at rest pass, where
            // both sides would be 0.
            EXPECT_GT(glm::dot(dart->forward(), way), 0.99f * glm::length(way) - 0.1f);
            lowest = std::min(lowest, dart->forward().y);
        }
    }
    // Some dart has tipped over and pointed well downwards.
    EXPECT_LT(lowest, -0.5f);
    EXPECT_EQ(pictures.size(), 4u);
    EXPECT_GT(places.size(), 100u);
    ASSERT_GT(cloud.count(), 3);
    for (const Particles::Particle& particle : cloud.living())
        EXPECT_GT(glm::dot(rotationFromAngles(particle.rotation) * FORWARD, glm::normalize(particle.velocity)), 0.95f);
}
