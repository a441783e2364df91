/*
 * Remembers the lamp that was enabled last, until that same one is disabled, and one ambient light
 * for the whole program.
 */
#include "engine/draw/Light.h"

namespace kivo {

KIVO_COMPONENT(DirectionalLight)

static Ref<DirectionalLight> lamp;

void DirectionalLight::OnEnable() {
    lamp = this;
}
void DirectionalLight::OnDisable() {
    if (lamp.Raw() == this)
        lamp = nullptr;
}
Ref<DirectionalLight> DirectionalLight::Current() {
    return lamp;
}

Ambient& Ambient::Current() {
    static Ambient ambient;
    return ambient;
}

}
