#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A picture in memory: four bytes for each pixel (red, green, blue, alpha), rows from top to bottom.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}

    bool empty() const { return pixels.empty(); }
    uint8_t* at(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const uint8_t* at(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }
};

// Larger pictures are refused; phones can't draw them either.
inline constexpr int LARGEST_PICTURE_SIDE = 4096;

// Reads a PNG or JPEG file. If it is unreadable or too large, the image is empty and `error` tells why.
Image readPicture(std::string_view file, std::string* error = nullptr);
// Reads only the size from the head of the file. 0 by 0 if `readPicture` would refuse it.
Image readPictureSize(std::string_view file);
std::string writePng(const Image& image);
