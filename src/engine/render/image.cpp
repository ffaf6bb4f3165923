/*
 * Turns PNG and JPEG files into RGBA pictures and writes pictures as PNG. `read` chooses the
 * reader by the first bytes of the file, and `Part` tells it whether to stop after the size. Both
 * readers check the size before they reserve memory, so a picture takes at most 4096 * 4096 * 4
 * bytes, or 64 MiB. Failures come back as an empty image with a reason, not as exceptions.
 */
#include "engine/render/image.h"

#include <csetjmp>
#include <cstdio>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

static const char TOO_LARGE[] = "the picture is too large";

static bool fits(uint32_t width, uint32_t height)
{
    return width > 0 && height > 0 && width <= LARGEST_PICTURE_SIDE && height <= LARGEST_PICTURE_SIDE;
}

enum class Part { SIZE, ALL };

// Has a size but no pixels, so `empty()` is true for it. Who asks for the size must look at
// `width` and `height`.
static Image sized(uint32_t width, uint32_t height)
{
    Image image;
    image.width = int(width);
    image.height = int(height);
    return image;
}

static Image readPng(std::string_view file, Part part, std::string& error)
{
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    Image image;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) {
        error = png.message;
        return {};
    }
    if (part == Part::SIZE) {
        if (fits(png.width, png.height)) image = sized(png.width, png.height);
        png_image_free(&png);
        return image;
    }
    if (fits(png.width, png.height)) {
        png.format = PNG_FORMAT_RGBA;
        image = Image(png.width, png.height);
        png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr);
    }
    bool readable = !PNG_IMAGE_FAILED(png);
    // The image is empty here only if its size was refused. After a failed read it still has
    // pixels, and the library's message applies.
    error = image.empty() ? TOO_LARGE : png.message;
    png_image_free(&png);
    return readable ? image : Image{};
}

namespace {
// Extends the library's own struct, so that `leaveJpeg` can get from `err` to the place to jump
// to.
struct JpegErrors : jpeg_error_mgr {
    jmp_buf leave;
};
} // namespace

// The library expects that this function does not return.
static void leaveJpeg(j_common_ptr jpeg) { longjmp(static_cast<JpegErrors*>(jpeg->err)->leave, 1); }

// Takes the place of the library's own output, so other warnings are passed over and the picture
// still counts as readable.
static void hearJpeg(j_common_ptr jpeg, int level)
{
    // The library fills the rest of a truncated file with grey and only warns.
    if (level < 0 && jpeg->err->msg_code == JWRN_JPEG_EOF) leaveJpeg(jpeg);
}

// The library reports errors with a long jump. The image belongs to the caller, so the jump leaks nothing.
static void readJpeg(std::string_view file, Part part, Image& image, std::string& error)
{
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = leaveJpeg;
    errors.emit_message = hearJpeg;
    jpeg_create_decompress(&jpeg);
    // Gives 0 at first, and 1 when a call below has failed and jumped back here. A half-read
    // picture is then thrown away.
    if (setjmp(errors.leave)) {
        char message[JMSG_LENGTH_MAX];
        errors.format_message(reinterpret_cast<j_common_ptr>(&jpeg), message);
        error = message;
        jpeg_destroy_decompress(&jpeg);
        image = {};
        return;
    }
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!fits(jpeg.image_width, jpeg.image_height)) {
        error = TOO_LARGE;
    } else if (part == Part::SIZE) {
        image = sized(jpeg.image_width, jpeg.image_height);
    } else {
        // Has to be set between reading the header and starting. The library then writes four
        // bytes for each pixel, as `Image` keeps them.
        jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg);
        image = Image(jpeg.output_width, jpeg.output_height);
        while (jpeg.output_scanline < jpeg.output_height) {
            // Points into the image itself, so the row needs no copy. The library advances
            // `output_scanline` with each row it reads.
            JSAMPROW row = image.at(0, jpeg.output_scanline);
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
    }
    jpeg_destroy_decompress(&jpeg);
}

static Image read(std::string_view file, Part part, std::string& reason)
{
    // Stands if neither beginning matches; otherwise the reader sets its own reason.
    reason = "this is neither a PNG nor a JPEG file";
    Image image;
    if (file.starts_with("\x89PNG"))
        image = readPng(file, part, reason);
    else if (file.starts_with("\xFF\xD8\xFF"))
        readJpeg(file, part, image, reason);
    return image;
}

Image readPictureSize(std::string_view file)
{
    std::string reason;
    return read(file, Part::SIZE, reason);
}

Image readPicture(std::string_view file, std::string* error)
{
    std::string reason;
    Image image = read(file, Part::ALL, reason);
    if (image.empty() && error) *error = reason;
    return image;
}

std::string writePng(const Image& image)
{
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = image.width;
    png.height = image.height;
    png.format = PNG_FORMAT_RGBA;
    // Enough for the worst case; asking for the exact size would compress the picture twice.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string file(size, '\0');
    // The call sets `size` to the bytes really used, and the text is cut to that. On failure the
    // result is an empty string.
    if (!png_image_write_to_memory(&png, file.data(), &size, 0, image.pixels.data(), 0, nullptr)) size = 0;
    file.resize(size);
    return file;
}
