/*
 * Works out the numbers of a tween between start and end and lets several tweens share one value.
 * Begin fixes both ends and must come before Apply, which passes the numbers for a share on to
 * Show. A blended tween adds only its own change to what it reads, and records it in a TweenBlend
 * that a plain tween on the same value puts on top.
 */
#include "engine/motion/TweenValue.h"
#include "engine/core/SceneObject.h"

namespace kivo {

bool TweenKey::IsComponent(const void* other) const {
    for (const Ref<Component>& component : whole->Components())
        if (detail::AddressOf(component.Raw()) == other)
            return true;
    return false;
}

// Weak, so a sum lasts just as long as some tween holds it and the next blend starts from 0.
static std::vector<std::weak_ptr<TweenBlend>> blends;

std::shared_ptr<TweenBlend> TweenBlend::Find(const void* object, const void* property) {
    if (blends.empty())
        return nullptr;
    std::erase_if(blends, [](const auto& blend) { return blend.expired(); });
    for (const auto& known : blends)
        if (auto blend = known.lock(); blend && blend->object == object && blend->property == property)
            return blend;
    return nullptr;
}

std::shared_ptr<TweenBlend> TweenBlend::Get(const void* object, const void* property) {
    auto blend = Find(object, property);
    if (!blend) {
        blend = std::make_shared<TweenBlend>(TweenBlend{object, property});
        blends.push_back(blend);
    }
    return blend;
}

void NumberTween::Begin() {
    ReadEnd(given);
    if (!startKnown)
        Read(start);
    blend = blended ? TweenBlend::Get(Object(), Property()) : TweenBlend::Find(Object(), Property());
    for (int i = 0; i < count; ++i) {
        end[i] = relative ? start[i] + given[i] : given[i];
        shown[i] = start[i];
        // A plain tween that begins at a sum of 3 adds only 2 once the sum is 5.
        since[i] = blend ? blend->sum[i] : 0;
    }
}

void NumberTween::Apply(double share) {
    double numbers[4];
    for (int i = 0; i < count; ++i) // the end exactly, whatever the start was
        numbers[i] = share == 1 ? end[i] : start[i] + (end[i] - start[i]) * share;
    Show(numbers);
}

void NumberTween::Show(const double* numbers) {
    double next[4];
    if (blended)
        Read(next);
    else if (!blend)
        blend = TweenBlend::Find(Object(), Property()); // one that began meanwhile, from nothing
    for (int i = 0; i < count; ++i) {
        if (blended) {
            // If it showed 2 and is now at 3, it adds 1, whatever others did to the value in
            // between.
            const double more = numbers[i] - std::exchange(shown[i], numbers[i]);
            next[i] += more;
            blend->sum[i] += more;
        } else
            next[i] = numbers[i] + (blend ? blend->sum[i] - since[i] : 0);
        if (whole)
            next[i] = std::round(next[i]);
    }
    Write(next);
}

double NumberTween::Distance() const {
    double sum = 0;
    for (int i = 0; i < count; ++i)
        sum += (end[i] - start[i]) * (end[i] - start[i]);
    return std::sqrt(sum);
}

void NumberTween::StartAtGiven(bool offset) {
    double present[4];
    ReadEnd(given);
    Read(present);
    // With a present value of 5 and 2 given, the start becomes 2, or 7 with the offset, and given
    // becomes 5.
    for (int i = 0; i < count; ++i) {
        start[i] = offset ? present[i] + given[i] : given[i];
        given[i] = present[i];
    }
    startKnown = true;
    Write(start);
}

void NumberTween::StartAt(const double* numbers, int howMany) {
    if (howMany != count && howMany != 1)
        Refuse("start at a value of another type");
    for (int i = 0; i < count; ++i)
        start[i] = numbers[howMany == 1 ? 0 : i];
    startKnown = true;
    Write(start);
}

}
