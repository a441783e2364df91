/*
 * Packs small pictures into the pages of one array texture. A page is divided by height into rows
 * and a row by width into pieces, both kept as Gaps of free length. Add finds a place, enlarges
 * the texture if the page isn't there yet, and uploads; Release gives the place back. All share
 * one state, which starts anew when the graphics context changes or EndFrame finds too many pages;
 * earlier pieces are then void, and Generation tells their holders.
 */
#include "engine/draw/Atlas.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Gl.h"
#include "engine/draw/GraphicsMemory.h"

#include <cstring>

namespace kivo {

namespace {

constexpr int pageSize = 2048;
constexpr int largestPiece = 1024; // larger pictures get a texture of their own
constexpr int firstPages = 4;      // growing copies everything: a scene that has begun to move would jerk
constexpr int usualPages = 12;     // of 16 MB each; beyond, the atlas starts anew now and then
constexpr int mostPages = 48;
constexpr int border = 1;

// What is free along a page's width or height.
class Gaps {
public:
    bool Has(int length) const { return Fitting(length) != gaps.end(); }
    int Total() const {
        int total = 0;
        for (const auto& [start, length] : gaps)
            total += length;
        return total;
    }
    int Take(int length) {
        // Needs Has(length) to be true. The gap is copied out, because erasing destroys its node.
        const auto [start, room] = *Fitting(length);
        gaps.erase(start);
        if (room > length)
            gaps.emplace(start + length, room - length);
        return start;
    }
    // Merges with the gaps on both sides, so no two gaps ever touch and an unused page or row is a
    // single gap of pageSize. With gaps 0+100 and 300+1748, freeing 200 at 100 gives 0+2048.
    void Free(int start, int length) {
        if (const auto after = gaps.extract(start + length))
            length += after.mapped();
        const auto before =
            std::ranges::find_if(gaps, [=](const auto& gap) { return gap.first + gap.second == start; });
        (before != gaps.end() ? before->second : gaps[start]) += length;
    }

private:
    std::map<int, int>::const_iterator Fitting(int length) const {
        return std::ranges::find_if(gaps, [=](const auto& gap) { return gap.second >= length; });
    }
    std::map<int, int> gaps{{0, pageSize}}; // their lengths, by where they begin
};

// Pieces stand side by side in rows.
struct Row {
    int page, y, height;
    Gaps gaps;
};

struct State {
    std::vector<Row> rows;
    std::vector<Gaps> pages; // the heights between their rows
    int room = 0;            // pages that the texture has
    unsigned texture = 0;
    int context = 0;
    std::uint32_t generation = 1;
    std::int64_t bornAt = 0;
    AtlasPiece white, empty;
} state;

void StartAnew() {
    // The number survives the reset and rises by one, which tells holders of pieces to add their
    // pictures again.
    const auto generation = state.generation + 1;
    // A texture's number means something only in the context that made it; in another it could
    // belong to a different texture.
    if (state.context && state.context == GraphicsContext())
        glDeleteTextures(1, &state.texture);
    state = {};
    state.generation = generation;
    state.context = GraphicsContext();
    state.bornAt = Time::Frame();
}

void Grow() {
    // Storage can't grow in place, so a larger texture is made and the old pages copied: 4, 6, 9,
    // 13, 19, 28, 42, then 48. Pieces stay valid, as page and position don't change, but Handle
    // gives another number.
    const int room = std::min(std::max(firstPages, state.room * 3 / 2), mostPages);
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, pageSize, pageSize, room, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (state.room > 0) {
        int before = 0;
        glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
        unsigned frameBuffer = 0;
        glGenFramebuffers(1, &frameBuffer);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
        for (int page = 0; page < state.room; ++page) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, state.texture, 0, page);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, page, 0, 0, pageSize, pageSize);
        }
        glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(before));
        glDeleteFramebuffers(1, &frameBuffer); // it would keep the old texture
        glDeleteTextures(1, &state.texture);
    }
    state.texture = texture;
    state.room = room;
    GraphicsMemory::atlasBytes = std::int64_t{4} * pageSize * pageSize * room;
}

// A row whose height wastes little, or a new one. None when the atlas is full.
Row* FindRow(int width, int height) {
    Row* best = nullptr;
    // A picture 100 high accepts rows from 100 to 133 high. Of those with room, the least high
    // wins.
    for (Row& row : state.rows)
        if (row.height >= height && row.height <= height + height / 4 + 8 && (!best || row.height < best->height) &&
            row.gaps.Has(width))
            best = &row;
    if (best)
        return best;
    // Multiples of 8 let slightly different heights share a row: 100 and 101 both make 104.
    const int rounded = (height + 7) / 8 * 8;
    std::size_t page = 0;
    while (page < state.pages.size() && !state.pages[page].Has(rounded))
        ++page;
    if (page == mostPages)
        return nullptr;
    if (page == state.pages.size())
        state.pages.emplace_back();
    state.rows.push_back({static_cast<int>(page), state.pages[page].Take(rounded), rounded});
    // The pointer holds only until the next row is added or erased, as rows may move.
    return &state.rows.back();
}

// The picture with its outermost pixels repeated around it, so that smoothing never reaches a neighbour.
const PixelImage& WithBorder(const PixelImage& image) {
    static PixelImage wide; // reused by the next call
    wide = {image.width + 2 * border, image.height + 2 * border, std::move(wide.pixels), image.multiplied};
    wide.pixels.resize(static_cast<std::size_t>(wide.width) * wide.height * 4);
    for (int y = 0; y < wide.height; ++y) {
        // Clamping repeats the first and last line above and below, and the corners come with
        // them. The two single-pixel copies for the sides fit a border of 1 only.
        const int fromY = std::clamp(y - border, 0, image.height - 1);
        const std::uint8_t* from = &image.pixels[static_cast<std::size_t>(fromY) * image.width * 4];
        std::uint8_t* to = &wide.pixels[static_cast<std::size_t>(y) * wide.width * 4];
        std::memcpy(to + border * 4, from, static_cast<std::size_t>(image.width) * 4);
        std::memcpy(to, from, 4);
        std::memcpy(to + static_cast<std::size_t>(wide.width - 1) * 4,
                    from + static_cast<std::size_t>(image.width - 1) * 4, 4);
    }
    return wide;
}

void CheckContext() {
    if (state.context != GraphicsContext())
        StartAnew();
}

}

AtlasPiece Atlas::Add(const PixelImage& image) {
    CheckContext();
    AtlasPiece piece;
    piece.width = image.width;
    piece.height = image.height;
    if (image.IsEmpty())
        return White();
    const int width = image.width + 2 * border, height = image.height + 2 * border;
    // With its border a picture may measure 1024 at most, so 1022 by itself. A larger one, or one
    // that finds the pages full, gets its own texture.
    Row* row = std::max(width, height) <= largestPiece ? FindRow(width, height) : nullptr;
    if (!row) {
        piece.texture = Texture::CreateTarget(image.width, image.height); // never shrunk: it needs no smaller copies
        piece.texture->Update(0, 0, image);
        return piece;
    }
    const int x = row->gaps.Take(width);
    // When a window comes, its new context makes CheckContext start anew, so these places are not
    // used without pixels.
    if (state.context) { // without a window the places are given out all the same
        while (row->page >= state.room)
            Grow();
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D_ARRAY, state.texture);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, row->y, row->page, width, height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                        UploadOrder(WithBorder(image)));
    }
    piece.page = static_cast<float>(row->page);
    // Leaves the border out: a 30 by 30 picture placed at 0, 0 takes 32 by 32, and its uv begins
    // at 1/2048.
    piece.uv.min = Vec2(x + border, row->y + border) / static_cast<float>(pageSize);
    piece.uv.size = Vec2(image.width, image.height) / static_cast<float>(pageSize);
    return piece;
}

void Atlas::Release(const AtlasPiece& piece) {
    // Undoes the reckoning of Add. The piece must be of the current generation, because a row is
    // known only by page and y, and an older piece could free another's place.
    const glm::ivec2 corner = glm::ivec2(glm::round(piece.uv.min * static_cast<float>(pageSize))) - border;
    const auto row = std::ranges::find_if(
        state.rows, [&](const Row& each) { return each.page == static_cast<int>(piece.page) && each.y == corner.y; });
    if (row == state.rows.end() || piece.uv.size.x == 0) // an empty picture shares the white piece
        return;
    row->gaps.Free(corner.x, piece.width + 2 * border);
    if (!row->gaps.Has(pageSize))
        return;
    state.pages[static_cast<std::size_t>(row->page)].Free(row->y, row->height);
    state.rows.erase(row);
}

bool Atlas::IsCrowded() {
    int taken = 0;
    // Counts the whole height of a row even when few pieces stand in it. With 4 pages, more than
    // 4915 of 8192 lines is crowded.
    for (const Gaps& page : state.pages)
        taken += pageSize - page.Total();
    return taken > state.room * pageSize * 3 / 5;
}

static const AtlasPiece& Plain(AtlasPiece& piece, std::uint8_t brightness) {
    // The piece lies in state, and a new start assigns to state in place, so the reference holds
    // and the piece is made again below.
    CheckContext();
    if (piece.page < 0) {
        constexpr int size = 4;
        piece = Atlas::Add({size, size, std::vector<std::uint8_t>(size * size * 4, brightness)});
        piece.uv = {piece.uv.Center(), Vec2(0)}; // the middle, wherever a corner looks
    }
    return piece;
}

AtlasPiece Atlas::White() {
    return Plain(state.white, 255);
}
const AtlasPiece& Atlas::Empty() {
    return Plain(state.empty, 0);
}

std::uint32_t Atlas::Generation() {
    CheckContext();
    return state.generation;
}

unsigned Atlas::Handle() {
    CheckContext();
    // With a context, this makes sure that a piece has been added and so a texture exists before
    // its number is handed out.
    White();
    return state.texture;
}

void Atlas::EndFrame() {
    constexpr std::int64_t patience = 120; // a single crowded screen must not start anew every frame
    if (static_cast<int>(state.pages.size()) > usualPages && Time::Frame() > state.bornAt + patience)
        StartAnew();
}

}
