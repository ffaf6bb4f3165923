#pragma once
#include "engine/math/rectangle.h"
#include "engine/render/shapes.h"

class DrawList;
class Renderer;
class SceneObject;
class UICanvas;
class UIRect;

// All that one canvas shows, in tree order, kept until something changes.
class CanvasPicture {
public:
    // Models and effects stand between the flat elements.
    struct Piece {
        std::unique_ptr<Shapes> shapes; // none for a model
        Ref<Renderer> model;
        std::optional<Rectangle> clip; // of a model; shapes know their own
    };

    // `toSheet` leads from the world to the plane on which the picture is drawn, whose unit is a pixel.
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
    bool m_TakesModels = true; // on a canvas that stands in the scene they are things of the scene
    std::vector<Piece> m_Pieces;
    std::vector<std::unique_ptr<Shapes>> m_Spare; // the device has room for them already
};
