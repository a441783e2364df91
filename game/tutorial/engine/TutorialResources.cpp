/*
 * Ties the names in the tutorials' asset to the voice clips, music and shader it holds.
 */
#include "game/tutorial/engine/TutorialResources.h"

namespace kivo {

KIVO_ASSET(TutorialResources)

void TutorialResources::Describe(Fields& f) {
    // The clips are not marked Required, unlike the entries below, so a clip may be left unset.
    f("clip_hey", clip_hey)("clip_ok1", clip_ok1)("clip_ok2", clip_ok2)("clip_ok4", clip_ok4);
    f("clip_aha1", clip_aha1)("clip_aha2", clip_aha2)("clip_aha3", clip_aha3);
    f("clip_alright1", clip_alright1)("clip_alright2", clip_alright2);
    f("clip_hmhm1", clip_hmhm1)("clip_hmhm2", clip_hmhm2)("clip_hmhm3", clip_hmhm3);
    f("tutorialMusicDJ", tutorialMusicDJ).Required();
    f("tutorialLowMusic", tutorialLowMusic).Required()("standardMusic", standardMusic).Required();
    f("scanlinesShader", scanlinesShader).Required();
}

}
