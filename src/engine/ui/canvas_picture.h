#pragma once
#include "engine/math/rectangle.h"
#include "engine/render/shapes.h"

class Renderer;
class SceneObject;
class UICanvas;
class UIRect;

// What a canvas draws, in tree order. It is kept until something changes.
class CanvasPicture {
public:
    // A layer is either flat shapes or a model that stands between them.
    struct Piece {
        std::unique_ptr<Shapes> shapes; // none for a model
        Ref<Renderer> model;
        std::optional<Rectangle> clip; // of a model; shapes contain theirs
    };

    // `toSheet` leads from the world to the plane of the picture, in pixels.
    void redraw(UICanvas& canvas, const Matrix4& toSheet);
    std::vector<Piece>& pieces() { return m_Pieces; }
    // How many steps the device needs for it.
    int steps() const;

private:
    struct Walk {
        Rectangle clip;
        bool isClipped = false;
        float alpha = 1;
    };
    void narrow(Walk& walk, const UIRect& rect) const;
    void draw(SceneObject& object, Walk walk);
    void drawElements(const UIRect& rect, const Walk& walk);
    Shapes& shapes();
    Matrix4 placementOf(const SceneObject& object) const;

    Matrix4 m_ToSheet{1};
    bool m_TakesModels = true; // a canvas in the scene leaves models to the cameras
    std::vector<Piece> m_Pieces;
    std::vector<std::unique_ptr<Shapes>> m_Spare; // for reuse: they have buffers on the device already
};
