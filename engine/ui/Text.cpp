/*
 * Keeps a text with its style and turns it into a mesh, through one TextLayout that serves both
 * measuring and drawing. Changes end in TextChanged, which marks the mesh dirty, forgets the
 * measured size and asks for a new layout. Layouts then read GetLayoutSize, and BuildMesh sets the
 * text into the final rectangle.
 */
#include "engine/ui/Text.h"

namespace kivo {

KIVO_COMPONENT(Text)

void Text::Describe(Fields& f) {
    Graphic::Describe(f);
    f("text", text)("font", style.font)("fontSize", style.size)("fontStyle", style.style)("align", style.align);
    f("lineSpacing", style.lineSpacing)("wrap", style.wrap)("shorten", style.shorten);
    f("richText", style.richText)("bestFit", style.bestFit)("minSize", style.minSize)("maxSize", style.maxSize);
    f("rightToLeft", style.rightToLeft);
}

void Text::OnFieldsChanged() {
    // Only here is the authored text taken over; SetText leaves it as it was.
    authored = text;
    TextChanged();
}

void Text::TextChanged() {
    MarkDirty();
    // A negative width means not measured.
    preferred = Vec2(-1);
    // An inactive text takes no part in layouts, so it asks for none.
    if (IsActiveAndEnabled())
        Layout::Mark(GetRect());
}

void Text::SetText(std::string value) {
    if (value == text)
        return;
    text = std::move(value);
    TextChanged();
}

void Text::SetStyle(const TextStyle& value) {
    style = value;
    TextChanged();
}
void Text::SetFont(std::shared_ptr<Font> font) {
    // The exchange returns the old font, so setting the same one again costs no new layout.
    if (std::exchange(style.font, font) != font)
        TextChanged();
}
void Text::SetFontSize(float size) {
    if (std::exchange(style.size, size) != size)
        TextChanged();
}
void Text::SetFontStyle(FontStyle value) {
    if (std::exchange(style.style, value) != value)
        TextChanged();
}
void Text::SetAlign(TextAlign align) {
    if (std::exchange(style.align, align) != align)
        TextChanged();
}
void Text::SetRichText(bool on) {
    if (std::exchange(style.richText, on) != on)
        TextChanged();
}
void Text::SetRightToLeft(bool on) {
    if (std::exchange(style.rightToLeft, on) != on)
        TextChanged();
}
void Text::SetBestFit(bool on, float smallest, float largest) {
    style.bestFit = on;
    style.minSize = smallest;
    style.maxSize = largest;
    TextChanged();
}

Vec2 Text::PreferredSize(float width) const {
    // Remembers one width. A wrapped text is asked for width 0 and for its real width in turn, so
    // each replaces the other; without wrapping, both axes share one measurement.
    if (preferred.x >= 0 && preferredFor == width)
        return preferred;
    preferredFor = width;
    return preferred = layout.MeasureHere(DrawnText(), style, width);
}

LayoutSize Text::GetLayoutSize(Axis axis) const {
    if (axis == Axis::Horizontal)
        return {0, std::ceil(PreferredSize().x), -1};
    // The height depends on the width that the rectangle has now, so widths must be settled before
    // heights are asked for. At least 1, because 0 would mean a single line.
    return {0, std::ceil(PreferredSize(style.wrap ? std::max(GetRect().GetRect().Width(), 1.0f) : 0).y), -1};
}

const TextLayout& Text::GetLayout() {
    layout.Set(DrawnText(), style, GetRect().GetRect().size, pixels);
    return layout;
}

void Text::BuildMesh(MeshData& mesh, float pixelsPerUnit) {
    // Kept first, because GetLayout sets the text at this scale, also when it is called between
    // two meshes.
    pixels = pixelsPerUnit;
    GetLayout().Build(mesh, GetRect().GetRect().min, color, Spans());
}

}
