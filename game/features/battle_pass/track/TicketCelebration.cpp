/*
 * Runs the celebration of a ticket as one timed routine. Play starts it, and Celebrate brings in
 * the background, moves the ticket to the target, sets off the fireworks, takes the ticket home
 * and ends with Shine. The tweens run beside the routine, which only waits for fixed times, so a
 * longer tween needs a longer wait after it.
 */
#include "game/features/battle_pass/track/TicketCelebration.h"

#include "engine/draw/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/SoundManager2D.h"

namespace kivo {

KIVO_COMPONENT(TicketCelebration)

void TicketCelebration::Describe(Fields& f) {
    f("ticket", ticket)("target", target)("backgroundFade", backgroundFade)("fireworks", fireworks)("shine", shine);
    f("fireworkSound", fireworkSound)("cheerSound", cheerSound)("whooshSound", whooshSound);
}

void TicketCelebration::Play() {
    // A call during a running celebration does nothing, or a second routine would take a place in
    // mid-flight for home.
    if (!playing.IsRunning())
        playing = StartRoutine(Celebrate());
}

void TicketCelebration::Shine() {
    shine->SetActive(true);
    RunAfter(1.5f, [this] { shine->SetActive(false); });
}

Routine TicketCelebration::Celebrate() {
    const Vec2 home = ticket->AnchoredPosition();
    backgroundFade->alpha = 0;
    backgroundFade->SetActive(true);
    Tween::Fade(backgroundFade, 1, 0.25f).Ease(Ease::OutSine);
    co_await Seconds(0.25f);

    SoundManager2D::playOneShotSound(whooshSound);
    Tween::Move(ticket, target->Position(), 0.5f).Ease(Ease::OutSine);
    Tween::Scale(ticket, 1.6f, 0.5f).Ease(Ease::OutSine);
    co_await Seconds(0.5f);

    SoundManager2D::playOneShotSound(cheerSound);
    fireworks->SetActive(true);
    const std::vector<Ref<ParticleSystem>> bursts = fireworks->GetComponentsInChildren<ParticleSystem>();
    for (const Ref<ParticleSystem>& burst : bursts) // a second ticket finds them quiet
        burst->Play();
    // Five bangs 0.2 seconds apart take 1 second; with the pause after them the bursts play for
    // about 2.
    for (int bang = 0; bang < 5; ++bang) {
        SoundManager2D::playOneShotSound(fireworkSound);
        co_await Seconds(0.2f);
    }
    co_await Seconds(1);
    for (const Ref<ParticleSystem>& burst : bursts)
        burst->Stop();

    SoundManager2D::playOneShotSound(whooshSound);
    Tween::AnchoredPosition(ticket, home, 0.35f).Ease(Ease::InSine);
    Tween::Scale(ticket, 1.0f, 0.35f).Ease(Ease::InSine);
    Tween::Fade(backgroundFade, 0, 0.25f).Ease(Ease::InSine);
    // Outlasts the longest tween above, 0.35 seconds, so the ticket is home before the background
    // goes.
    co_await Seconds(0.4f);

    backgroundFade->SetActive(false);
    Shine();
}

}
