#pragma once
#include "engine/render/texture.h"

class Camera;
class DrawList;
class Renderer;

// What draws canvases. The interface sets one up; cameras know nothing of it.
class CanvasPainter {
public:
    virtual ~CanvasPainter() = default;
    // The canvases that belong to this camera, over its picture and into the same target.
    virtual void drawOn(Camera& camera) = 0;
    // Those that lie over everything; the screen is the target.
    virtual void drawOverlays() = 0;
};

// Draws the frame: cameras with a target of their own first, then the others by order, then the overlay canvases.
// Without a Graphics, or switched off, nothing reaches the screen, but cameras still cull and everybody gets the same
// notices.
class Drawing {
public:
    static void frame();

    static void setSwitchedOn(bool on);
    // Whether anything reaches a picture.
    static bool isOn();
    // How often the device was asked to draw for the last frame; much more than a hundred is slow on a phone.
    static int steps();
    // Answers the one before.
    static CanvasPainter* setCanvasPainter(CanvasPainter* painter);

    // For canvases with models on them: tells the renderer's neighbours, adds it to the list and counts it as seen.
    static void draw(Renderer& renderer, DrawList& list);

    // The finished frame, interface included, as a new texture of the screen's size. Ask in an end-of-frame task.
    static Ref<Texture> takePicture();
    static bool savePicture(const std::string& path); // as PNG

private:
    static void draw(Camera& camera);
    static void tellWhoIsSeen();
};
