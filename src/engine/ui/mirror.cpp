/*
 * Works out the matrix that lays the shown element's rectangle over the mirror's own, stretching
 * each axis by itself.
 */
#include "engine/ui/mirror.h"

#include "engine/ui/rect.h"

#include <glm/ext/matrix_transform.hpp>

DESCRIBE_AS(UIMirror, "Mirror", __COUNTER__) { OPTIONAL_FIELD_NAMED(shown, m_Shown); }

void UIMirror::show(UIRect* other)
{
    m_Shown = other;
    lookChanged();
}

Matrix4 UIMirror::fit() const
{
    constexpr float PRESSED = 0.94f;
    const Rectangle from = m_Shown->area(), to = rect().area();
    // The lengths are divisors below; an empty source gives a matrix that shrinks everything to
    // nothing.
    if (from.width <= 0 || from.height <= 0) return Matrix4(0);
    const Vector2 size =
        Vector2(to.width / from.width, to.height / from.height) * (m_Look == UILook::PRESSED ? PRESSED : 1);
    const Matrix4 middle = glm::translate(Matrix4(1), Vector3(to.center(), 0));
    return glm::translate(glm::scale(middle, Vector3(size, 1)), -Vector3(from.center(), 0));
}
