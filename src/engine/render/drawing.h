#pragma once
#include "engine/render/texture.h"

class Camera;
class DrawList;
class Renderer;

// Draws canvases. The interface implements it, so that cameras need not know about it.
class CanvasPainter {
public:
    virtual ~CanvasPainter() = default;
    // Canvases of this camera, over its picture.
    virtual void drawOn(Camera& camera) = 0;
    // Overlay canvases, onto the screen.
    virtual void drawOverlays() = 0;
};

// Draws a frame: first cameras with a target of their own, then the others by order, then overlay canvases. Without a
// Graphics, or switched off, nothing is drawn, but components get the same notices.
class Drawing {
public:
    static void frame();

    static void setSwitchedOn(bool on);
    // False if nothing is drawn at all.
    static bool isOn();
    // How often the device was asked to draw for the last frame; much more than a hundred is slow on a phone.
    static int steps();
    // Returns the previous painter.
    static CanvasPainter* setCanvasPainter(CanvasPainter* painter);

    // For canvases with models: notifies the components beside the renderer, adds it to the list and counts it as
    // visible.
    static void draw(Renderer& renderer, DrawList& list);

    // The finished frame, interface included, as a new texture of the screen's size. Ask in an end-of-frame task.
    static Ref<Texture> takePicture();
    static bool savePicture(const std::string& path); // as PNG

private:
    static void draw(Camera& camera);
    static void tellWhoIsSeen();
};
