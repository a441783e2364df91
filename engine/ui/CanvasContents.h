#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace kivo {

// What stands on a canvas, in the order of drawing. Collected anew only when some tree has changed.
struct Canvas::Contents {
    struct Group {
        const CanvasGroup* group;
        int above; // -1 for none
        float alpha = 1;
    };
    struct Clip {
        const Component* mask;
        int above;
        bool clipped = false;
        Rect pixels;
        int shape = -1; // the clip whose image cuts out its shape
        Cutout cutout;
        const Cutout* Shape(const Contents& all) const;
    };
    struct Item {
        Component* component;
        Graphic* graphic;   // either this
        Drawable* drawable; // or that
        const Mask* hider;  // keeps the graphic itself from being drawn
        int group, clip;
    };
    std::vector<Group> groups;
    std::vector<Clip> clips;
    std::vector<Item> items;
    std::uint32_t tree = 0, structure = 0;

    void Collect(const Canvas& canvas);
    void CollectBelow(const Canvas& canvas, const SceneObject& object, int group, int clip);
    void UpdateGroups();
    void UpdateClips(const View& view, float pixelsPerUnit);
    bool AcceptsHits(int group) const;
};

}
