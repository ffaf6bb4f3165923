#pragma once

class Camera;

// Notices from the drawing code. To get them, a component also derives from the interface:
//
//     class FogLayer : public Component, public ICameraHandler { ... };

// For components on a camera's object. Changes to layers, fog or the camera's area apply to the picture that follows.
class ICameraHandler {
public:
    virtual ~ICameraHandler() = default;
    virtual void beforeCulling(Camera&) {}
    virtual void beforeDrawing(Camera&) {}
    virtual void afterDrawing(Camera&) {}
};

// For components beside a renderer. They are called even while disabled, so that they can wake up. Each notice comes
// once, after all cameras have drawn.
class IVisibilityHandler {
public:
    virtual ~IVisibilityHandler() = default;
    virtual void becameVisible() {}
    virtual void becameInvisible() {}
};

// For components that build a renderer's mesh only when it is needed. Called for each camera that sees it.
class IDrawHandler {
public:
    virtual ~IDrawHandler() = default;
    virtual void aboutToBeDrawn() = 0;
};
