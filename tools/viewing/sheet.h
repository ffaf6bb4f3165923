/*
 * Copies pictures of equal size into the cells of one large image and writes that as a PNG.
 */
#pragma once
#include "engine/device/files.h"
#include "engine/render/image.h"

#include <cstring>

// Pictures of the same size, side by side and below each other.
class Sheet {
public:
    Sheet(int columns, int rows, int width, int height)
        : m_Width(width), m_Height(height), m_Image(columns * width, rows * height)
    {
    }

    void put(int column, int row, const Image& picture)
    {
        // Row by row, 4 bytes a pixel: with cells of 100 by 50, cell (2, 1) begins at pixel (200,
        // 50).
        for (int y = 0; y < m_Height; ++y)
            std::memcpy(m_Image.at(column * m_Width, row * m_Height + y), picture.at(0, y), size_t(m_Width) * 4);
    }
    void save(const std::string& path) const { writeFile(path, writePng(m_Image)); }

private:
    const int m_Width, m_Height;
    Image m_Image;
};
