#pragma once

class Camera;

// What drawing tells components. A component that wants to hear derives from the interface as well:
//
//     class FogLayer : public Component, public ICameraHandler { ... };

// For components on a camera's object. What they change in these calls, such as layers, fog or the camera's rectangle,
// counts for the picture that this camera is about to take.
class ICameraHandler {
public:
    virtual ~ICameraHandler() = default;
    virtual void beforeCulling(Camera&) {}
    virtual void beforeDrawing(Camera&) {}
    virtual void afterDrawing(Camera&) {}
};

// For components beside a renderer, whose own switch does not matter: this is how they wake themselves. Each notice
// comes once, after all cameras have drawn.
class IVisibilityHandler {
public:
    virtual ~IVisibilityHandler() = default;
    virtual void becameVisible() {}
    virtual void becameInvisible() {}
};

// For components beside a renderer that build its mesh only when it is needed: once for each camera that sees it.
class IDrawHandler {
public:
    virtual ~IDrawHandler() = default;
    virtual void aboutToBeDrawn() = 0;
};
