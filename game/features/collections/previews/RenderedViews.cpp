/*
 * Puts models into images of the user interface, either as a single picture or as a running film.
 * StillView notes that a picture is wanted and orders it in LateUpdate, while LiveView keeps its
 * own studio and renders it again when it changed or is the front view. Both measure the image
 * after a canvas update, as its size may not be settled earlier.
 */
#include "game/features/collections/previews/RenderedViews.h"

#include "engine/draw/LatePictures.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"

namespace kivo {

namespace {

// As at rest: something that is just popping up is smaller than it will be.
glm::ivec2 PixelsOf(RawImage& image) {
    const Ref<Canvas> canvas = image.GetCanvas();
    if (!canvas)
        return {128, 128};
    const Canvas& root = canvas->Root();
    const float enlarged = image.GetTransform().LossyScale().x / root.GetTransform().LossyScale().x;
    // The enlargement is rounded to halves and never goes below 1. An image 100 wide with a scale
    // factor of 2 gets 300 pixels at 1.3 times its size (rounded to 1.5), and 200 while it pops up
    // at 0.4.
    const Vec2 size = image.GetRect().GetRect().size * root.ScaleFactor() * std::max(1.f, std::round(enlarged * 2) / 2);
    return glm::clamp(glm::ivec2(glm::ceil(size)), 8, 1600);
}

}

void StillView::Describe(Fields& f) {
    f("targetImage", targetImage)("AutoSize", AutoSize)("SizeWidth", SizeWidth)("SizeHeight", SizeHeight);
}

void StillView::Awake() {
    if (!targetImage)
        targetImage = GetComponent<RawImage>();
    targetImage->SetAlpha(0);
}

void StillView::LateUpdate() {
    if (!std::exchange(wanted, false))
        return;
    Canvas::UpdateAll();
    const glm::ivec2 size = AutoSize ? PixelsOf(*targetImage) : glm::ivec2(SizeWidth, SizeHeight);
    const auto show = [this, order = ++orders](const std::shared_ptr<Texture>& picture) {
        // A newer order has been made since, and this late answer would replace its picture with
        // an outdated one.
        if (order != orders)
            return;
        targetImage->SetTexture(picture);
        Tween::Fade(targetImage, 1, 0.2f);
    };
    Order(size.x, size.y, {this, show});
}

RenderRoot& LiveView::Studio(const std::string& resource) {
    if (!root)
        root = container->Instantiate<RenderRoot>(resource);
    changed = true;
    return *root;
}

void LiveView::LateUpdate() {
    const Ref<RawImage> image = GetComponent<RawImage>();
    image->SetEnabled(root && Renderer::Exists());
    const bool isWatched = Renderer::Exists() && Renderer::Current().drawsEveryFrame;
    const bool inFront = isWatched && shown.back() == this;
    if (!image->IsEnabled() || !(std::exchange(changed, false) || inFront))
        return;
    if (!film) {
        Canvas::UpdateAll();
        const glm::ivec2 size = PixelsOf(*image);
        film = Texture::CreateTarget(size.x, size.y, true, 4);
        image->SetTexture(film);
    }
    Move();
    const LatePictures late(isWatched);
    root->RenderInstantToRT(film);
    // Pictures that were still loading make the view render again in the next frame, even if it is
    // not in front.
    changed = late.WereMissed();
}

void LiveView::OnDestroy() {
    if (root)
        root->Owner().Destroy();
}

}
