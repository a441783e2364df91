#pragma once
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace kivo {

// Writes text into its rectangle.
class Text : public Graphic, public LayoutInput {
public:
    void Describe(Fields& f) override;
    void OnFieldsChanged() override;

    const std::string& GetText() const { return text; }
    virtual void SetText(std::string value);
    const std::string& AuthoredText() const {
        return authored;
    } // as its template wrote it, whatever code has set since

    const TextStyle& GetStyle() const { return style; }
    void SetStyle(const TextStyle& value);
    void SetFont(std::shared_ptr<Font> font);
    void SetFontSize(float size);
    void SetFontStyle(FontStyle value);
    void SetAlign(TextAlign align);
    void SetRichText(bool on);
    void SetRightToLeft(bool on);
    void SetBestFit(bool on, float smallest, float largest);

    Vec2 PreferredSize(float width = 0) const; // within this width; without one, on one line
    // The text as set into the rectangle now: boxes of characters, lines, the size that best fit chose.
    const TextLayout& GetLayout();

    LayoutSize GetLayoutSize(Axis axis) const override;

protected:
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;
    bool StandsOnPixels() const override { return true; }
    virtual std::string_view DrawnText() const { return text; }       // what is set in letters for the text
    virtual std::span<const ColoredSpan> Spans() const { return {}; } // of the drawn text
    void TextChanged();                                               // corners and layout are stale

    std::string text, authored;
    TextStyle style;

private:
    mutable TextLayout layout; // also measures, so that each text is read once
    float pixels = 1;
    mutable Vec2 preferred{-1, -1}; // kept for layouts: measured for this width
    mutable float preferredFor = -1;
};

}
