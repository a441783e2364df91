#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A bar that shows how full something is, from 0 to 1, and moves there. A filled image is filled; any other is cut
// short at one end, so that round ends stay round. Its template shows it full.
//
//   <Picture sprite="Interface/Bar_Fill" type="Sliced" anchor="stretch"><KivoFillableImage/></Picture>
class KivoFillableImage : public KivoBehaviour {
public:
    enum class Origin { Left, Right, Top, Bottom };
    void Describe(Fields& f) override;
    void Start() override { Initialise(); }
    void Update() override { Show(); }
    void OnDestroy() override { _tween.Kill(); }

    float FillAmount() const { return _fillAmount; }
    void Set(float targetFillAmount, float animationDurationSeconds);
    void SetWithoutClamp(float targetFillAmount, float animationDurationSeconds, Ease ease);
    void RecalcUI(bool alsoResetOffsets); // the bar got another size; it must stand at full length

private:
    void Initialise();
    void Show();
    void Animate(float target, float seconds, Ease ease);

    Origin _origin = Origin::Left;
    float _fillAmount = 1;
    Ref<Image> _image;
    Vec2 _orgOffsetMin{0, 0}, _orgOffsetMax{0, 0}; // at full length
    Vec2 cut{0, 0};                                // what is missing from it now
    Tween _tween;
    bool _initDone = false;
};
KIVO_ENUM_TABLE(KivoFillableImage::Origin, Left, Right, Top, Bottom)

}
