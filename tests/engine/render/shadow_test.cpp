/*
 * Checks that a block outside the camera's view still darkens the ground it shades, and that
 * setting its shadow to false or the sun's shadows to 0 brings back the exact brightness.
 */
#include "render_test.h"

#include "engine/render/shadow_map.h"

class ShadowTest : public RenderTest {
protected:
    ShadowTest()
    {
        addCamera({0, 6, -10}).object().setLocalRotation(rotationFromAngles(30, 0, 0));
        MeshRenderer& ground = SceneObject::make("Ground").add<MeshRenderer>();
        ground.mesh = column(4, 90, 90, 1);
        ground.object().setLocalPosition({0, -1, 0});
        ground.setMaterial(makeAsset<Material>(Shader::find("Solid"), Color{1, 1, 1, 1}));
        sun.object().setForward({1, -1, 0});
        sun.shadows = 40;
    }
    int brightness()
    {
        // Without a new frame the picture would still show the scene before the last change.
        frame();
        return Drawing::takePicture()->image().at(32, 32)[0];
    }

    // Made before the constructor's body runs, which already uses it.
    Light& sun = SceneObject::make("Sun").add<Light>();
};

TEST_F(ShadowTest, WhatStandsBesideThePictureThrowsItsShadowIntoIt)
{
    const int lit = brightness();
    MeshRenderer& block = addBlock({-8, 8, 0}, RED);
    const int shaded = brightness();
    EXPECT_LT(shaded, lit * 3 / 4);
    EXPECT_FALSE(block.isVisible());

    block.shadow = false;
    EXPECT_EQ(brightness(), lit);
    block.shadow = true;
    sun.shadows = 0;
    EXPECT_EQ(brightness(), lit);
}
