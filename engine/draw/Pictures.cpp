/*
 * Turns PNG, JPEG and SVG bytes into four-byte pixels and back into PNG or JPEG bytes, resizes
 * pictures and finds picture files by name. DecodePicture chooses a decoder by the first bytes; a
 * size limit is applied before the pixels are allocated, and input that can't be read ends as an
 * empty picture. Drawings go through VectorPicture, which settles a size in Parse and draws in
 * Render. Render and Resize share Paint, whose result has colours multiplied by alpha, while the
 * PNG and JPEG decoders leave them unmultiplied.
 */
#include "engine/draw/Pictures.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"

#include <cairo.h>
#include <charconv>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <librsvg/rsvg.h>
#include <pugixml.hpp>

#include <jpeglib.h>
#include <png.h>

namespace kivo {

// Pictures come from players and servers, too: nothing larger is unpacked.
static constexpr double mostPixels = 4096 * 4096;

// Taking doubles keeps the product from overflowing and lets a NaN fail the first comparisons.
// Both limits count: 16384 by 1024 is exactly 16777216 pixels and passes, 16384 by 1025 doesn't.
static bool IsReasonable(double width, double height) {
    return width > 0 && height > 0 && width <= 16384 && height <= 16384 && width * height <= mostPixels;
}

static PixelImage DecodePng(std::string_view bytes) {
    png_image source{};
    source.version = PNG_IMAGE_VERSION;
    PixelImage image;
    if (!png_image_begin_read_from_memory(&source, bytes.data(), bytes.size()))
        return image;
    // Only the header has been read so far, so an oversized picture is refused before memory is
    // taken for it. Leaving here needs png_image_free, as the finishing read that would otherwise
    // release libpng's state is never reached.
    if (!IsReasonable(source.width, source.height)) {
        png_image_free(&source);
        return image;
    }
    // The format has to be set before PNG_IMAGE_SIZE, which works out the bytes from it: four for
    // a pixel, whatever the file itself holds.
    source.format = PNG_FORMAT_RGBA;
    image.width = static_cast<int>(source.width);
    image.height = static_cast<int>(source.height);
    image.pixels.resize(PNG_IMAGE_SIZE(source));
    if (!png_image_finish_read(&source, nullptr, image.pixels.data(), 0, nullptr))
        return {};
    return image;
}

namespace {

// libjpeg only knows the base part. It has to stay the first member, as JumpBack casts the pointer
// to it back to the whole struct to find the jump buffer.
struct JpegFailure {
    jpeg_error_mgr base;
    std::jmp_buf back;
};
// Replaces libjpeg's own error exit, which would end the process. libjpeg doesn't expect this
// function to return, so control goes back to the setjmp in ReadJpeg.
void JumpBack(j_common_ptr info) {
    std::longjmp(reinterpret_cast<JpegFailure*>(info->err)->back, 1);
}
void StaySilent(j_common_ptr, int) {}

}

// How a camera was held, by the first directory of the Exif part: from 1, upright, to 8.
static int Orientation(const jpeg_decompress_struct& info) {
    for (const jpeg_marker_struct* marker = info.marker_list; marker; marker = marker->next) {
        const std::string_view exif(reinterpret_cast<const char*>(marker->data), marker->data_length);
        if (!exif.starts_with(std::string_view("Exif\0\0", 6)))
            continue;
        const std::string_view tiff = exif.substr(6);
        const bool bigEndian = tiff.starts_with("MM");
        // Reads a number of the given length in the byte order of the file. Bytes past the end
        // count as 0, so a cut-off block can't lead outside the data. With little endian, the
        // bytes 06 00 are taken from the last to the first: 0, then 0 << 8 | 6 = 6.
        const auto number = [&](std::size_t at, std::size_t length) {
            std::size_t value = 0;
            for (std::size_t i = 0; i < length; ++i) {
                const std::size_t place = at + (bigEndian ? i : length - 1 - i);
                value = value << 8 | (place < tiff.size() ? static_cast<unsigned char>(tiff[place]) : 0);
            }
            return value;
        };
        // The offset at byte 4 leads to the directory: a two-byte count, then entries of 12 bytes.
        // An entry starts with its tag, 0x0112 for the orientation, and has its value 8 bytes in.
        // An offset beyond the data reads a count of 0, and the search goes on with the next
        // marker.
        const std::size_t directory = number(4, 4);
        for (std::size_t entry = 0; entry < number(directory, 2); ++entry)
            if (const std::size_t at = directory + 2 + entry * 12; number(at, 2) == 0x0112)
                return static_cast<int>(number(at + 8, 2));
    }
    return 1;
}

// Values outside 2 to 8 return the picture as it came, which covers both the upright 1 and
// nonsense from a damaged file.
static PixelImage Upright(PixelImage image, int orientation) {
    if (orientation < 2 || orientation > 8)
        return image;
    // Each string lists the orientations that need that step, so one digit answers three
    // questions. 6 is found in upsideDown and sideways: a 400 by 300 picture becomes 300 by 400,
    // and its new top left pixel comes from column 0, row 299, the old bottom left.
    constexpr std::string_view mirrored = "2378", upsideDown = "3467", sideways = "5678";
    const auto isOneOf = [sign = static_cast<char>('0' + orientation)](std::string_view which) {
        return which.find(sign) != which.npos;
    };
    const bool turned = isOneOf(sideways), fromRight = isOneOf(mirrored), fromBottom = isOneOf(upsideDown);
    PixelImage upright{turned ? image.height : image.width, turned ? image.width : image.height, {}};
    upright.pixels.resize(image.pixels.size());
    std::uint8_t* to = upright.pixels.data();
    for (int y = 0; y < upright.height; ++y)
        for (int x = 0; x < upright.width; ++x, to += 4) {
            // The loop walks the target in memory order and looks up the source for each pixel.
            // Sides are exchanged first and mirrored afterwards, so the mirroring uses the width
            // and height of the source.
            const int column = turned ? y : x, row = turned ? x : y;
            const int fromX = fromRight ? image.width - 1 - column : column;
            const int fromY = fromBottom ? image.height - 1 - row : row;
            std::memcpy(to, &image.pixels[(static_cast<std::size_t>(fromY) * image.width + fromX) * 4], 4);
        }
    return upright;
}

// Everything that needs a destructor lives in the caller, as a failure jumps out of here.
static bool ReadJpeg(std::string_view bytes, PixelImage& image, std::vector<std::uint8_t>& row, int& orientation) {
    jpeg_decompress_struct info{};
    JpegFailure failure;
    info.err = jpeg_std_error(&failure.base);
    failure.base.error_exit = JumpBack;
    failure.base.emit_message = StaySilent;
    // setjmp returns 0 at first and 1 when JumpBack comes here. It has to stand before the first
    // libjpeg call that can fail. The zeroed info lets the destroy call work even if creation
    // itself failed.
    if (setjmp(failure.back)) {
        jpeg_destroy_decompress(&info);
        return false;
    }
    jpeg_create_decompress(&info);
    info.mem->max_memory_to_use = 512 << 20;
    jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    // Exif data sits in the APP1 marker, which libjpeg skips unless told to keep it. This must
    // come before the header is read, or Orientation finds an empty list.
    jpeg_save_markers(&info, JPEG_APP0 + 1, 0xFFFF);
    jpeg_read_header(&info, TRUE);
    orientation = Orientation(info);
    // A photograph may have more pixels than anybody needs: it is unpacked smaller.
    for (info.scale_denom = 1; info.scale_denom <= 8; info.scale_denom *= 2) {
        // Computes the output size for this scale without unpacking anything. 8000 by 6000 is 48
        // million pixels and too many; at a half it is 4000 by 3000, 12 million, and the loop
        // stops.
        jpeg_calc_output_dimensions(&info);
        if (IsReasonable(info.output_width, info.output_height))
            break;
    }
    // The denominator has run on to 16 only if even an eighth of the size was too large.
    if (info.scale_denom > 8) {
        jpeg_destroy_decompress(&info);
        return false;
    }
    // Reading the header chooses a default colour space, so this has to follow it and precede the
    // start. Grey pictures come out as three channels too; a CMYK one can't be converted by
    // libjpeg and ends in the failure branch.
    info.out_color_space = JCS_RGB;
    jpeg_start_decompress(&info);
    image.width = static_cast<int>(info.output_width);
    image.height = static_cast<int>(info.output_height);
    // Filling with 255 makes the picture opaque: the loop below copies three bytes and steps over
    // the fourth, which stays as it is.
    image.pixels.assign(static_cast<std::size_t>(image.width) * image.height * 4, 255);
    row.resize(static_cast<std::size_t>(image.width) * 3);
    std::uint8_t* to = image.pixels.data();
    while (info.output_scanline < info.output_height) {
        std::uint8_t* rows[] = {row.data()};
        jpeg_read_scanlines(&info, rows, 1);
        for (std::size_t x = 0; x < row.size(); x += 3, to += 4)
            std::memcpy(to, &row[x], 3);
    }
    jpeg_finish_decompress(&info);
    jpeg_destroy_decompress(&info);
    return true;
}

// Looks through the first 512 bytes instead of just the start, as white space, a comment or a
// doctype may come before the root element.
static bool LooksLikeDrawing(std::string_view bytes) {
    const std::string_view start = bytes.substr(0, 512);
    return start.find("<svg") != start.npos || start.find("<?xml") != start.npos;
}

PixelImage DecodePicture(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG"))
        return DecodePng(bytes);
    if (bytes.starts_with("\xFF\xD8")) {
        PixelImage image;
        std::vector<std::uint8_t> row;
        int orientation = 1;
        // After a failure the image may be half filled, so an empty one is returned in its place.
        return ReadJpeg(bytes, image, row, orientation) ? Upright(std::move(image), orientation) : PixelImage();
    }
    // Whatever is neither PNG nor JPEG has to pass as a drawing. Its size loses the fraction here:
    // 24.5 is rendered 24 pixels wide, and Render squeezes the drawing to fit.
    const std::shared_ptr<VectorPicture> drawing = LooksLikeDrawing(bytes) ? VectorPicture::Parse(bytes) : nullptr;
    return drawing ? drawing->Render(static_cast<int>(drawing->Size().x), static_cast<int>(drawing->Size().y))
                   : PixelImage();
}

std::string EncodePng(const PixelImage& image) {
    png_image target{};
    target.version = PNG_IMAGE_VERSION;
    target.width = static_cast<png_uint_32>(image.width);
    target.height = static_cast<png_uint_32>(image.height);
    target.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = 0;
    std::string bytes;
    // The first pass only finds out how many bytes are needed, the second writes them. The empty
    // check comes first, so libpng never sees a picture without pixels.
    if (image.IsEmpty() || !png_image_write_get_memory_size(target, size, 0, image.pixels.data(), 0, nullptr))
        return bytes;
    bytes.resize(size);
    if (!png_image_write_to_memory(&target, bytes.data(), &size, 0, image.pixels.data(), 0, nullptr))
        return {};
    bytes.resize(size);
    return bytes;
}

bool WritePng(const PixelImage& image, const std::string& file) {
    const std::string bytes = EncodePng(image);
    std::ofstream stream(file, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing before the state is asked makes a failure of the last flush count, such as on a full
    // disk.
    stream.close();
    return !bytes.empty() && stream.good();
}

std::string EncodeJpeg(const PixelImage& image, int quality) {
    if (image.IsEmpty())
        return {};
    jpeg_compress_struct info{};
    jpeg_error_mgr errors;
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&info, &data, &size);
    info.image_width = static_cast<JDIMENSION>(image.width);
    info.image_height = static_cast<JDIMENSION>(image.height);
    info.input_components = 3;
    info.in_color_space = JCS_RGB;
    // The defaults depend on the input colour space, so that is set before, and the quality after,
    // as the defaults would overwrite it.
    jpeg_set_defaults(&info);
    jpeg_set_quality(&info, quality, TRUE);
    jpeg_start_compress(&info, TRUE);
    std::vector<std::uint8_t> row(static_cast<std::size_t>(image.width) * 3);
    while (info.next_scanline < info.image_height) {
        const std::uint8_t* from = image.pixels.data() +
            static_cast<std::size_t>(info.next_scanline) * static_cast<std::size_t>(image.width) * 4;
        // JPEG has no alpha: the fourth byte of each pixel is dropped, and transparent pixels keep
        // whatever colour they hold.
        for (std::size_t x = 0; x < row.size(); x += 3, from += 4)
            std::memcpy(&row[x], from, 3);
        std::uint8_t* rows[] = {row.data()};
        jpeg_write_scanlines(&info, rows, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    // The buffer's address and size are valid only once compression has finished. libjpeg
    // allocated it with malloc, so it is copied and then freed here.
    std::string bytes(reinterpret_cast<char*>(data), size);
    std::free(data);
    return bytes;
}

// Cairo keeps blue, green, red, alpha in a word, multiplied.
static void SwapRedAndBlue(std::vector<std::uint8_t>& pixels) {
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4)
        std::swap(pixels[i], pixels[i + 2]);
}

// Draws with cairo into an empty picture.
template <class Draw> static PixelImage Paint(int width, int height, Draw draw) {
    // The zeroed pixels are a transparent background, and the last value marks the result as
    // multiplied. Cairo draws straight into this memory, so the surface must be finished before
    // the bytes are swapped and handed out.
    PixelImage image{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4), true};
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(image.pixels.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4);
    cairo_t* context = cairo_create(surface);
    draw(context);
    cairo_destroy(context);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    SwapRedAndBlue(image.pixels);
    return image;
}

PixelImage Resize(const PixelImage& image, int width, int height) {
    if (image.IsEmpty() || width < 1 || height < 1)
        return {};
    // A copy, as the colours are changed to what cairo expects. With alpha 128 a channel of 200
    // becomes 200 * 128 / 255 = 100. A picture that is already multiplied must skip this, or it
    // would darken twice.
    PixelImage source = image;
    if (!source.multiplied)
        for (std::size_t i = 0; i < source.pixels.size(); i += 4)
            for (std::size_t channel = 0; channel < 3; ++channel)
                source.pixels[i + channel] =
                    static_cast<std::uint8_t>(source.pixels[i + channel] * source.pixels[i + 3] / 255);
    SwapRedAndBlue(source.pixels);
    return Paint(width, height, [&](cairo_t* context) {
        cairo_surface_t* surface = cairo_image_surface_create_for_data(source.pixels.data(), CAIRO_FORMAT_ARGB32,
                                                                       source.width, source.height, source.width * 4);
        // The scale has to be set before the source, which is fixed to the coordinates valid at
        // that moment. Filter and extend belong to the source pattern and so come after it.
        // Padding repeats the border pixels, which keeps the edges from blending with
        // transparency.
        cairo_scale(context, static_cast<double>(width) / source.width, static_cast<double>(height) / source.height);
        cairo_set_source_surface(context, surface, 0, 0);
        cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_GOOD);
        cairo_pattern_set_extend(cairo_get_source(context), CAIRO_EXTEND_PAD);
        cairo_paint(context);
        cairo_surface_destroy(surface);
    });
}

using Drawing = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;

// Returns null for a drawing librsvg can't parse, after a warning. The handle releases itself, so
// callers only test for null.
static Drawing TakeApart(std::string_view svg) {
    GError* problem = nullptr;
    Drawing drawing(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &problem),
                    &g_object_unref);
    if (!drawing) {
        Log::Warning(std::string("a broken drawing: ") + (problem ? problem->message : "unknown"));
        g_clear_error(&problem);
    }
    return drawing;
}

// As the file's first element says, or as its shapes need.
static Vec2 SizeOf(std::string_view svg) {
    pugi::xml_document document;
    document.load_buffer(svg.data(), svg.size());
    const pugi::xml_node root = document.document_element();
    // Accepts a bare number or one in px: "24" and "24px" give 24, while "100%", "10mm" or a
    // missing attribute give 0 and leave the question to librsvg below.
    const auto pixels = [&](const char* name) {
        const std::string_view text = root.attribute(name).value();
        float value = 0;
        const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
        const std::string_view unit(end, static_cast<std::size_t>(text.data() + text.size() - end));
        const bool isPlain = problem == std::errc() && (unit.empty() || unit == "px");
        return isPlain && root.name() == std::string_view("svg") ? value : 0;
    };
    if (const Vec2 size(pixels("width"), pixels("height")); size.x > 0 && size.y > 0)
        return size;
    const Drawing drawing = TakeApart(svg);
    gdouble width = 0, height = 0;
    // librsvg converts units such as mm, but fails here for percentages. Then the viewBox decides,
    // or 100 by 100 without one. A drawing that can't be parsed keeps 0 by 0, which Parse refuses.
    if (drawing && !rsvg_handle_get_intrinsic_size_in_pixels(drawing.get(), &width, &height)) {
        gboolean hasWidth = false, hasHeight = false, hasBox = false;
        RsvgLength ignored;
        RsvgRectangle box{};
        rsvg_handle_get_intrinsic_dimensions(drawing.get(), &hasWidth, &ignored, &hasHeight, &ignored, &hasBox, &box);
        width = hasBox ? box.width : 100;
        height = hasBox ? box.height : 100;
    }
    return {width, height};
}

std::shared_ptr<VectorPicture> VectorPicture::Parse(std::string_view svg) {
    const Vec2 size = SizeOf(svg);
    // Tests the size rounded up, so 24.5 counts as 25. A whole number goes up as well: a width of
    // 16384 counts as 16385 and is refused. Written as a negation, the first test also catches
    // NaN.
    if (!(size.x > 0 && size.y > 0) || !IsReasonable(std::floor(size.x + 1), std::floor(size.y + 1)))
        return nullptr;
    const std::shared_ptr<VectorPicture> picture(new VectorPicture);
    picture->svg = svg;
    picture->size = size;
    return picture;
}

PixelImage VectorPicture::Render(int width, int height) const {
    if (!IsReasonable(width, height))
        return {};
    // The text is parsed anew for each rendering, so no librsvg handle outlives the call and any
    // size is drawn from the shapes, not from scaled pixels.
    const Drawing drawing = TakeApart(svg);
    if (!drawing)
        return {};
    return Paint(width, height, [&](cairo_t* context) {
        // Sizes are rounded to whole pixels: stretching by that last part of a pixel keeps the edges full.
        cairo_scale(context, width / size.x, height / size.y);
        const RsvgRectangle box{0, 0, size.x, size.y};
        GError* problem = nullptr;
        // A failure is only logged: the picture still comes back in the requested size, with
        // whatever was drawn until then.
        if (!rsvg_handle_render_document(drawing.get(), context, &box, &problem)) {
            Log::Warning(std::string("a drawing can't be rendered: ") + (problem ? problem->message : "unknown"));
            g_clear_error(&problem);
        }
    });
}

// The order of the endings decides when several files share a name: with both coin.svg and
// coin.png, "coin" gives the drawing. An empty string means that none exists.
std::string PictureFile(std::string_view resource) {
    const std::string path = "Pictures/" + std::string(resource);
    for (const std::string_view kind : {".svg", ".png", ".jpg"})
        if (Content::Exists(path, kind))
            return Content::FileOf(path, kind);
    return {};
}

}
