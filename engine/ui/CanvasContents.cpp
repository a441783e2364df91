/*
 * Flattens what stands below a canvas into lists of groups, clips and items, then walks the items
 * forwards to draw them and backwards to find hits. The lists are collected anew only when the
 * tree or the canvas structure has changed, while alphas and clip areas are worked out in each
 * Draw. Groups and clips name the one above them by index, -1 for none, and stand after it, so a
 * single forward pass can hand values down. Hits use neither those alphas nor those areas but ask
 * the components, so they don't depend on an earlier Draw.
 */
#include "engine/ui/CanvasContents.h"
#include "engine/core/World.h"
#include "engine/ui/Image.h"

namespace kivo {

// --- collecting

void Canvas::Contents::Collect(const Canvas& canvas) {
    groups.clear();
    clips.clear();
    items.clear();
    // Groups above a canvas hold for it, masks don't.
    std::vector<const SceneObject*> above;
    for (const SceneObject* object = canvas.Owner().Parent(); object; object = object->Parent())
        above.push_back(object);
    int group = -1;
    // From the outermost inwards, so that each group finds the one above it already listed. With a
    // group on A and another on its child B, both above the canvas, A becomes 0 with -1 above it,
    // and B becomes 1 with 0 above it.
    for (auto object = above.rbegin(); object != above.rend(); ++object)
        if (const auto found = (*object)->GetComponent<CanvasGroup>()) {
            groups.push_back({found.Raw(), group});
            group = static_cast<int>(groups.size()) - 1;
        }
    CollectBelow(canvas, canvas.Owner(), group, -1);
}

void Canvas::Contents::CollectBelow(const Canvas& canvas, const SceneObject& object, int group, int clip) {
    const Mask* hider = nullptr;
    int clipBelow = clip;
    // Groups and masks are looked for before any item is added, because a group counts for the
    // graphics of its own object even if it comes after them among the components.
    for (const Ref<Component>& each : object.Components()) {
        Component* component = each.Get();
        if (!component)
            continue;
        if (const auto* nested = dynamic_cast<Canvas*>(component)) {
            // A nested canvas that sorts itself collects its own contents, and below a disabled
            // one nothing is drawn. Either way the whole branch is left out.
            if (nested != &canvas && (!nested->IsEnabled() || nested->overrideSorting))
                return;
        } else if (const auto* found = dynamic_cast<CanvasGroup*>(component)) {
            groups.push_back({found, group});
            group = static_cast<int>(groups.size()) - 1;
        } else if (const auto* mask = dynamic_cast<Mask*>(component); mask || dynamic_cast<RectMask*>(component)) {
            hider = mask;
            // Linked to clipBelow, so two masks on one object both count. The object's own items
            // keep `clip`: a mask clips what is below, not the graphic beside it.
            clips.push_back({component, clipBelow});
            clipBelow = static_cast<int>(clips.size()) - 1;
        }
    }
    for (const Ref<Component>& each : object.Components()) {
        Component* component = each.Get();
        // Disabled components are listed too, and Draw and ForEachHit pass over them. Canvases are
        // Drawables as well and have to be kept out, or this canvas would draw itself without end.
        if (auto* graphic = dynamic_cast<Graphic*>(component))
            items.push_back({component, graphic, nullptr, hider, group, clip});
        else if (auto* drawable = dynamic_cast<Drawable*>(component); drawable && !dynamic_cast<Canvas*>(component))
            items.push_back({component, nullptr, drawable, nullptr, group, clip});
    }
    // Parents come before children and siblings in their order, so what is later in the list is
    // drawn on top.
    for (const Ref<Transform>& child : object.GetTransform().Children())
        if (child && child->Owner().IsActive())
            CollectBelow(canvas, child->Owner(), group, clipBelow);
}

Canvas::Contents& Canvas::UpToDate() {
    if (!contents)
        contents.reset(new Contents);
    if (contents->tree != Transform::TreeVersion() || contents->structure != structure) {
        contents->tree = Transform::TreeVersion();
        contents->structure = structure;
        contents->Collect(*this);
    }
    return *contents;
}

void Canvas::Contents::UpdateGroups() {
    for (Group& each : groups) { // those above stand before those below
        const bool works = each.group->IsActiveAndEnabled();
        // A disabled group counts as 1 and still passes on what is above it. Alpha 0.5 below 0.5
        // gives 0.25, or 0.5 if the lower group ignores its parents.
        each.alpha = works ? each.group->alpha : 1;
        if (each.above >= 0 && !(works && each.group->ignoreParentGroups))
            each.alpha *= groups[static_cast<std::size_t>(each.above)].alpha;
    }
}

bool Canvas::Contents::AcceptsHits(int index) const {
    while (index >= 0) {
        const Group& each = groups[static_cast<std::size_t>(index)];
        if (each.group->IsActiveAndEnabled()) {
            if (!each.group->blocksRaycasts)
                return false;
            if (each.group->ignoreParentGroups)
                return true;
        }
        index = each.above;
    }
    return true;
}

// --- masks

// The pixels that a rectangle covers in a view; nothing if a part of it lies behind the eye.
static std::optional<Rect> PixelBounds(const Rect& rect, const Mat4& toWorld, const View& view) {
    const Mat4 toClip = view.viewProjection * toWorld;
    Vec2 low(1e9f), high(-1e9f);
    for (const Vec2 corner : {rect.min, Vec2(rect.min.x, rect.Max().y), rect.Max(), Vec2(rect.Max().x, rect.min.y)}) {
        const Vec4 p = toClip * Vec4(corner, 0, 1);
        // Dividing by such a w would mirror the corner to the wrong side, so there is no answer at
        // all.
        if (p.w <= 0)
            return {};
        // From -1..1 to pixels: 0.5 in a view 1920 wide is 1440. A turned rectangle gets the
        // upright box around its corners.
        const Vec2 pixel = (Vec2(p) / p.w * 0.5f + 0.5f) * view.pixels;
        low = glm::min(low, pixel);
        high = glm::max(high, pixel);
    }
    return Rect{low, high - low};
}

static Rect Intersect(const Rect& a, const Rect& b) {
    const Vec2 low = glm::max(a.min, b.min);
    // Rectangles that don't meet give size zero, which clips everything away, and not a negative
    // size.
    return {low, glm::max(glm::min(a.Max(), b.Max()) - low, Vec2(0))};
}

static bool Overlap(const Rect& a, const Rect& b) {
    return a.min.x < b.Max().x && b.min.x < a.Max().x && a.min.y < b.Max().y && b.min.y < a.Max().y;
}

const Cutout* Canvas::Contents::Clip::Shape(const Contents& all) const {
    // Points into `clips`, so it holds only until the next collecting.
    return shape < 0 ? nullptr : &all.clips[static_cast<std::size_t>(shape)].cutout;
}

void Canvas::Contents::UpdateClips(const View& view, float pixelsPerUnit) {
    for (std::size_t i = 0; i < clips.size(); ++i) {
        Clip& each = clips[i];
        each.clipped = false;
        each.shape = -1;
        // Starts from what the mask above says. A disabled mask stops right after this and so
        // passes it on unchanged.
        if (each.above >= 0) {
            const Clip& above = clips[static_cast<std::size_t>(each.above)];
            each.clipped = above.clipped;
            each.pixels = above.pixels;
            each.shape = above.shape;
        }
        if (!each.mask->IsActiveAndEnabled())
            continue;
        const auto* rectMask = dynamic_cast<const RectMask*>(each.mask);
        const RectTransform& rect = each.mask->GetRect();
        if (const auto image = rectMask ? nullptr : each.mask->GetComponent<Image>()) {
            // The innermost shape replaces the one from above, while the rectangles of all enabled
            // masks on the way are still intersected. A Mask without an Image clips by its
            // rectangle alone.
            each.shape = static_cast<int>(i);
            each.cutout = image->Shape(pixelsPerUnit);
        }
        // If part of the mask is behind the eye, it adds no rectangle, and the one from above
        // stays in force.
        if (const auto own = PixelBounds(rectMask ? rectMask->ClipRect() : rect.GetRect(), rect.ToWorld(), view)) {
            each.pixels = each.clipped ? Intersect(each.pixels, *own) : *own;
            each.clipped = true;
        }
    }
}

// --- drawing

float Canvas::PixelsPerUnit(const View& view) {
    if (Root().mode != CanvasMode::World)
        return ScaleFactor();
    // In space the size changes with every step of the camera; a new one counts when it differs clearly.
    const Transform& at = GetTransform();
    // Projects the center and the point one canvas unit above it; their distance in the view is
    // the number of pixels a unit takes.
    const Vec3 center = at.Position(), upwards = center + at.Up() * at.LossyScale().y;
    const Vec4 a = view.viewProjection * Vec4(center, 1), b = view.viewProjection * Vec4(upwards, 1);
    if (a.w > 0 && b.w > 0) {
        const Vec2 step = (Vec2(b) / b.w - Vec2(a) / a.w) * 0.5f * view.pixels;
        const float pixels = std::clamp(glm::length(step), 0.05f, 100.0f);
        // With 10 pixels in use, anything from 6 to 13 keeps the 10, so a slowly moving camera
        // doesn't change the size graphics are built for in every frame.
        if (worldPixels <= 0 || pixels > worldPixels * 1.3f || pixels < worldPixels * 0.6f)
            worldPixels = pixels;
    }
    return worldPixels > 0 ? worldPixels : 1;
}

// The way from a rectangle's lower left corner to the nearest whole pixel.
static Vec3 ToWholePixel(const Vec3& corner, const View& view, float pixelsPerWorldUnit) {
    const Vec4 clip = view.viewProjection * Vec4(corner, 1);
    const Vec2 pixel = (Vec2(clip) / clip.w * 0.5f + 0.5f) * view.pixels;
    // A corner at pixel 100.4 has to go back by 0.4; at 2 pixels per world unit that is 0.2 units
    // along the view's axes.
    const Vec2 step = (glm::round(pixel) - pixel) / pixelsPerWorldUnit;
    return view.right * step.x + view.up * step.y;
}

void Canvas::Draw(DrawList& list) {
    Contents& all = UpToDate();
    const View& view = list.GetView();
    // The masks' shapes are made for a pixel size, so PixelsPerUnit has to come before
    // UpdateClips.
    all.UpdateGroups();
    const float pixels = PixelsPerUnit(view);
    all.UpdateClips(view, pixels);
    const float scale = (mode == CanvasMode::World ? *this : Root()).GetTransform().LossyScale().y;
    // Pixels per unit of the world, unlike the member of the same name, which counts them per
    // canvas unit. An overlay with factor 1.5 is also scaled by 1.5, which gives 1.
    const float worldPixels = scale > 0 ? pixels / scale : 1;
    DrawList::State state;

    for (const Contents::Item& item : all.items) {
        if (!item.component->IsActiveAndEnabled())
            continue;
        const float alpha = item.group < 0 ? 1 : all.groups[static_cast<std::size_t>(item.group)].alpha;
        // A mask's graphic can be hidden while its shape still clips what is below, since
        // UpdateClips doesn't look at showGraphic.
        if (alpha <= 0 || (item.hider && !item.hider->showGraphic && item.hider->IsActiveAndEnabled()))
            continue;
        const Contents::Clip* clip = item.clip < 0 ? nullptr : &all.clips[static_cast<std::size_t>(item.clip)];
        state.clipped = clip && clip->clipped;
        state.cutout = clip ? clip->Shape(all) : nullptr;
        if (state.clipped)
            state.clip = clip->pixels;
        if (item.drawable) {
            state.tint = Color().WithAlpha(alpha);
            // Lent for this one call: `state` is reused for the next item and ends with this
            // method.
            list.SetSurroundings(&state);
            Guard("drawing", [&] { item.drawable->Draw(list); });
            list.SetSurroundings(nullptr);
            continue;
        }
        Graphic& graphic = *item.graphic;
        const Transform& place = graphic.GetTransform();
        if (state.clipped) {
            // Without a current mesh the rectangle stands in for its bounds. A graphic that may
            // draw outside its rectangle is then not culled until it has been built.
            const bool isBuilt = !graphic.dirty && !graphic.mesh.IsEmpty();
            const Rect& drawn = isBuilt ? graphic.bounds : graphic.GetRect().GetRect();
            const auto visible = PixelBounds(drawn, place.ToWorld(), view);
            // Bounds that can't be projected don't cull either. What is culled isn't built, which
            // saves the work for the rows of a long list that are out of sight.
            graphic.SetCulled((isBuilt || !graphic.drawsOutside) && visible && !Overlap(*visible, state.clip));
            if (graphic.culled)
                continue;
        } else
            graphic.SetCulled(false);

        // Has to come before the mesh is read below, as it brings the mesh up to date.
        Guard("drawing", [&] { graphic.Build(pixels, worldPixels); });
        state.material = graphic.material.get();
        state.texture = graphic.MainTexture();
        state.tint = graphic.tint;
        state.tint.a *= alpha;
        if (!graphic.mesh.IsEmpty() && state.tint.a > 0) {
            Mat4 toWorld = place.ToWorld();
            if (graphic.scaleSettled && graphic.StandsOnPixels() && mode != CanvasMode::World) {
                const Vec3 corner(toWorld * Vec4(graphic.GetRect().GetRect().min, 0, 1));
                // Only the matrix for drawing is shifted; the transform stays where it is, so the
                // correction doesn't add up over frames.
                toWorld[3] += Vec4(ToWholePixel(corner, view, worldPixels), 0);
            }
            list.Draw(graphic.mesh.vertices, graphic.mesh.indices, state, toWorld);
        }
        // Also reached with an empty mesh or a tint of alpha 0.
        graphic.DrawMore(list, state);
    }
}

void Canvas::ForEachHit(Vec2 screen, const std::function<bool(Graphic&)>& action) {
    if (!interactive || !IsActiveAndEnabled())
        return;
    const Contents& all = UpToDate();
    const Ref<Camera> eye = EventCamera();
    // Backwards, as what is drawn last lies on top. The action must not cause this canvas to
    // collect anew, because the loop's iterators point into the list.
    for (auto item = all.items.rbegin(); item != all.items.rend(); ++item) {
        Graphic* graphic = item->graphic;
        if (!graphic || !graphic->raycastTarget || !graphic->IsActiveAndEnabled())
            continue;
        const auto local = ScreenSpace::ToLocal(graphic->GetRect(), screen, eye.Get());
        if (!local || !graphic->GetRect().GetRect().Contains(*local) || !graphic->HitTest(*local) ||
            !all.AcceptsHits(item->group))
            continue;
        bool hit = true;
        // Asks the filters from the graphic's object up to and including the canvas's own; those
        // further up have no say. On the graphic's own object only filters that filter themselves
        // count, so a RectMask there doesn't block the graphic beside it.
        for (const SceneObject* object = &graphic->Owner(); hit && object; object = object->Parent()) {
            for (const Ref<Component>& component : object->Components())
                if (const auto* filter = dynamic_cast<HitFilter*>(component.Get()); filter &&
                    component->IsActiveAndEnabled() && (object != &graphic->Owner() || filter->FiltersItself()) &&
                    !filter->IsHit(screen, eye.Get()))
                    hit = false;
            if (object == &Owner())
                break;
        }
        if (hit && !action(*graphic))
            return;
    }
}

}
