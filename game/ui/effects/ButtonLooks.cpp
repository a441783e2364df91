/*
 * Small components that change how texts and buttons look. UiDropShadowZ rewrites a graphic's
 * mesh, and its setters mark the graphic dirty so that Modify runs on fresh corners. The text and
 * button helpers remember the original size, place or colour when they wake or start, and derive
 * each later look from that, so changes don't add up. Some react to pointer events or state
 * transitions, others compare with the last seen value in LateUpdate and return early if nothing
 * changed.
 */
#include "game/ui/effects/ButtonLooks.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(UiDropShadowZ)
KIVO_COMPONENT(BetterTextBestFit)
KIVO_COMPONENT(ButtonContentMoverOnPush)
KIVO_COMPONENT(ButtonInteractableTextColor)
KIVO_COMPONENT(UiMuteButton)
KIVO_COMPONENT(ButtonInteractableContentSwapper)
KIVO_COMPONENT(DisableImageWhenToggled)
KIVO_COMPONENT(ButtonWithAllChildrenImagesAsTargets)

void UiDropShadowZ::Describe(Fields& f) {
    f("m_EffectColor", m_EffectColor)("m_EffectDistance", m_EffectDistance)("m_UseGraphicAlpha", m_UseGraphicAlpha);
}

void UiDropShadowZ::MarkGraphic() {
    if (const Ref<Graphic> graphic = Owner().GetComponent<Graphic>())
        graphic->MarkDirty();
}
void UiDropShadowZ::SetEffectColor(Color value) {
    m_EffectColor = value;
    MarkGraphic();
}
void UiDropShadowZ::SetEffectDistance(Vec3 value) {
    // A clip or script may set the same distance every frame; changes too small to see don't cost
    // a rebuilt mesh.
    if (glm::distance(value, m_EffectDistance) < 1e-5f)
        return;
    m_EffectDistance = value;
    MarkGraphic();
}
void UiDropShadowZ::SetUseGraphicAlpha(bool value) {
    m_UseGraphicAlpha = value;
    MarkGraphic();
}

// The offset is scaled by the size that best fit chose, relative to the largest one, so a text
// that had to shrink gets a shorter shadow. Without best fit the scale stays 1.
void UiDropShadowZ::Modify(MeshData& mesh) {
    float scale = 1;
    if (const Ref<Text> text = GetComponent<Text>(); text && text->GetStyle().bestFit && text->GetStyle().maxSize > 1)
        scale = text->GetLayout().ChosenSize() / (text->GetStyle().maxSize - 1);

    // The triangles that were there show the shadow, and a second set of them the graphic over it.
    const std::size_t corners = mesh.vertices.size(), ends = mesh.indices.size();
    const Vec3 offset = m_EffectDistance * scale;
    ApplyShadow(mesh.vertices, m_EffectColor.Pack(), 0, corners, offset.x, offset.y, offset.z);
    // ApplyShadow left the shadow at the old places in the list and appended the untouched
    // corners, so adding the old corner count leads to the graphic: with 4 corners, index 2
    // becomes 6. These triangles come last and are thus drawn on top. The bound is taken before
    // the loop, as the list grows within it.
    for (std::size_t i = 0; i < ends; ++i)
        mesh.indices.push_back(static_cast<std::uint32_t>(mesh.indices[i] + corners));
}

void UiDropShadowZ::ApplyShadow(std::vector<Vertex>& verts, std::uint32_t color, std::size_t start, std::size_t end,
                                float x, float y, float z) const {
    verts.reserve(verts.size() * 2);
    ApplyShadowZeroAlloc(verts, color, start, end, x, y, z);
}

void UiDropShadowZ::ApplyShadowZeroAlloc(std::vector<Vertex>& verts, std::uint32_t color, std::size_t start,
                                         std::size_t end, float x, float y, float z) const {
    const std::uint32_t tone = color & 0xFFFFFF, opacity = color >> 24;
    for (std::size_t i = start; i < end; ++i) {
        // The untouched copy goes to the end first. The reference is taken only afterwards,
        // because push_back may move the list's memory when the room runs out.
        verts.push_back(Vertex(verts[i]));
        Vertex& corner = verts[i];
        corner.position += Vec3(x, y, z);
        // Opacity sits in the top eight bits. With m_UseGraphicAlpha the two are multiplied: a
        // shadow of 128 on a corner of 128 gets 128 * 128 / 255 = 64. Otherwise the corner's own
        // opacity is ignored.
        corner.color = tone | (m_UseGraphicAlpha ? opacity * (corner.color >> 24) / 255 : opacity) << 24;
    }
}

void BetterTextBestFit::Awake() {
    text = GetComponent<Text>();
    shadow = GetComponent<Shadow>();
    initialFontSize = text->GetStyle().size;
    if (shadow)
        shadowDist = shadow->Offset();
}

// Fits only when the text differs from the last one; a changed rectangle alone starts no new
// search. lastText is empty at first, so even an empty text is fitted once.
void BetterTextBestFit::LateUpdate() {
    if (lastText == text->GetText())
        return;
    lastText = text->GetText();

    const Vec2 room = GetRect().GetRect().size;
    const auto fits = [&](int size) {
        text->SetFontSize(static_cast<float>(size));
        return text->PreferredSize().x <= room.x && text->PreferredSize(room.x).y <= room.y; // on one line if it can
    };
    int low = MinSize, high = std::max(MaxSize, MinSize); // the smallest one holds even if it is too large
    while (low < high) {
        // Rounds up, or the search would never end: with low 10 and high 11, rounding down would
        // try 10 again and again. With 10 and 100 the first try is 55, and then either 55 to 100
        // or 10 to 54 remains.
        const int middle = (low + high + 1) / 2;
        if (fits(middle))
            low = middle;
        else
            high = middle - 1;
    }
    // The search leaves the text at the last size it tried, which may be one that didn't fit, so
    // the result is set once more.
    text->SetFontSize(static_cast<float>(low));
    if (shadow)
        shadow->SetOffset(shadowDist * (static_cast<float>(low) / initialFontSize));
}

// Reading needs a component and throws without one, as there is no value to return; the setters
// below skip the work instead.
Text& UiText::Get() const {
    if (!component)
        throw std::runtime_error("No text component assigned.");
    return *component;
}
void UiText::SetText(std::string value) const {
    if (component)
        component->SetText(std::move(value));
}
void UiText::SetColor(Color value) const {
    if (component)
        component->SetColor(value);
}

// --- buttons

void ButtonContentMoverOnPush::Start() {
    initPos = buttonContent->LocalPosition();
}
// The pointer's release may not arrive once this is disabled, so a pushed content goes back here.
// One that isn't pushed is left alone.
void ButtonContentMoverOnPush::OnDisable() {
    if (std::exchange(isButtonPushed, false))
        Move(false);
}
// Counts from initPos and not from the current place, so that repeated calls in the same direction
// move nothing further.
void ButtonContentMoverOnPush::Move(bool down) {
    buttonContent->SetLocalPosition(initPos - Vec3(0, down ? pushOffset : 0, 0));
}
void ButtonContentMoverOnPush::OnPointerDown(PointerEvent&) {
    if (!GetComponent<Button>()->IsSelfInteractable())
        return;
    isButtonPushed = true;
    Move(true);
}
void ButtonContentMoverOnPush::OnPointerUp(PointerEvent&) {
    isButtonPushed = false;
    Move(false);
}
void ButtonContentMoverOnPush::OnPointerEnter(PointerEvent&) {
    if (isButtonPushed && GetComponent<Button>()->IsSelfInteractable())
        Move(true);
}
// isButtonPushed stays set, so that a finger that slides off and comes back presses the content
// down again through OnPointerEnter.
void ButtonContentMoverOnPush::OnPointerExit(PointerEvent&) {
    Move(false);
}

void ButtonInteractableTextColor::Describe(Fields& f) {
    f("targetText", targetText).Required()("noninteractiveColorMultiplier", noninteractiveColorMultiplier);
    f("disableTextShadows", disableTextShadows);
}

void UiMuteButton::Describe(Fields& f) {
    f("icon", icon)("sprite_active", sprite_active)("sprite_muted", sprite_muted);
}

void ButtonInteractableTextColor::Awake() {
    button = GetComponent<Button>();
    defaultColor = targetText->GetColor();
    // Without disableTextShadows the list stays empty, and LateUpdate touches no shadow.
    if (disableTextShadows)
        for (const Ref<Component>& component : targetText->Owner().Components())
            if (auto* shadow = dynamic_cast<Shadow*>(component.Get()))
                shadows.emplace_back(shadow);
}

// Polls the button. lastInteractable has no value at first, so the first frame applies the look in
// either state. The dimmed colour is computed from defaultColor, taken in Awake; a colour that
// others set later is replaced at the next change.
void ButtonInteractableTextColor::LateUpdate() {
    const bool usable = button->IsSelfInteractable();
    if (lastInteractable == usable)
        return;
    lastInteractable = usable;
    targetText->SetColor(usable ? defaultColor : defaultColor * noninteractiveColorMultiplier);
    for (const Ref<Shadow>& shadow : shadows)
        shadow->SetEnabled(usable);
}

void DisableImageWhenToggled::Awake() {
    GetComponent<Toggle>()->OnChanged(this, &DisableImageWhenToggled::toggled);
}

void DisableImageWhenToggled::toggled(bool on) {
    GetComponent<Image>()->SetEnabled(!on);
}

void ButtonWithAllChildrenImagesAsTargets::DoStateTransition(SelectionState state, bool) {
    // Collected at the first transition and then kept; as long as none is found, each transition
    // looks again.
    if (targetImgs.empty())
        targetImgs = GetComponentsInChildren<Image>();
    // A fade still under way would pull the same images towards the old state's colour.
    StopRoutines();
    const Color color = state == SelectionState::Highlighted ? highlightedColor
        : state == SelectionState::Pressed                   ? pressedColor
                                                             : normalColor;
    if (IsActiveAndEnabled())
        StartRoutine(TweenColorFromCurrent(color, fadeDuration));
}

Routine ButtonWithAllChildrenImagesAsTargets::TweenColorFromCurrent(Color color, float duration) {
    for (float elapsed = 0; elapsed <= duration; elapsed += Time::Delta()) {
        for (const Ref<Image>& image : targetImgs)
            if (image)
                image->SetColor(Lerp(image->GetColor(), color, std::min(elapsed, 1.0f)));
        co_await NextFrame();
    }
    // The last step of the loop needn't reach the target, so the exact colour is set at the end.
    // Images may have been destroyed during the fade, hence the check.
    for (const Ref<Image>& image : targetImgs)
        if (image)
            image->SetColor(color);
}

}
