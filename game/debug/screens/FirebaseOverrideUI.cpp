// The scene "FirebaseOverride": every remote setting with the value in use, and a tester's own in its place.
#include "engine/core/Format.h"
#include "engine/core/Utf.h"
#include "engine/ui/InputField.h"
#include "game/debug/console/TextSearch.h"
#include "game/features/adverts/AdNames.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"

namespace kivo {

// One row of the list: a setting's key, its value in use and a field for a new value. The two
// toggles choose where an override is kept, in memory or permanently. The key is stored only in
// keyText, so Show must set it before anything else calls Key().
class FirebaseOverrideElement : public Component {
public:
    void Describe(Fields& f) override {
        f("keyText", keyText)("valueText", valueText)("newValueInput", newValueInput);
        f("permanentSaveToggle", permanentSaveToggle)("cacheSaveToggle", cacheSaveToggle);
    }
    const std::string& Key() const { return keyText->GetText(); }

    void Show(const std::string& key) {
        keyText->SetText(key);
        SetText();
        if (FirebaseRemote::String(key, noValue) != noValue)
            (Overrides::HasOverrideForKey(key).isPermanent ? permanentSaveToggle : cacheSaveToggle)->SetOn(true);
        // The handlers are attached after the toggles get their first state. Otherwise SetOn would
        // reach OnToggled with the input still empty, and that would reset the override being
        // shown.
        cacheSaveToggle->OnChanged(this, [this](bool on) { OnToggled(on, false); });
        permanentSaveToggle->OnChanged(this, [this](bool on) { OnToggled(on, true); });
    }

    void Reset() {
        // Switched off without events, so that OnToggled does not run halfway through. The text is
        // refreshed last, when both overrides are gone.
        cacheSaveToggle->SetOnWithoutEvent(false);
        permanentSaveToggle->SetOnWithoutEvent(false);
        Overrides::ClearMemoryOverride(Key());
        Overrides::ClearPermanentOverride(Key());
        SetText();
    }

private:
    using Overrides = FirebaseRemoteConfigOverrideWithPermanenceSupport;
    // Serves as fallback and as marker: a setting whose real value is this text counts as having
    // none.
    static constexpr const char* noValue = "No value";

    void SetText() {
        const std::string value = FirebaseRemote::String(Key(), noValue);
        const auto [exists, isPermanent] = Overrides::HasOverrideForKey(Key());
        valueText->SetText(exists ? "<b>" + value + (isPermanent ? "(permanent override)" : "(cache override)") + "</b>"
                                  : value);
    }

    // Switching on stores the typed value, or resets the row if nothing is typed. Switching the
    // permanent toggle off clears the permanent override at once.
    void OnToggled(bool on, bool isPermanent) {
        const std::string& value = newValueInput->GetText();
        if (on && value.empty())
            return Reset();
        if (on)
            isPermanent ? Overrides::SetPermanentOverride(Key(), value) : Overrides::SetMemoryOverride(Key(), value);
        else if (isPermanent)
            Overrides::ClearPermanentOverride(Key());
        // The memory override goes only when both toggles are off, so it survives a change from
        // one toggle to the other.
        if (!cacheSaveToggle->IsOn() && !permanentSaveToggle->IsOn())
            Overrides::ClearMemoryOverride(Key());
        SetText();
    }

    Ref<Text> keyText, valueText;
    Ref<InputField> newValueInput;
    Ref<Toggle> permanentSaveToggle, cacheSaveToggle;
};
KIVO_COMPONENT(FirebaseOverrideElement)

class FirebaseOverrideUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("row", row)("rows", rows);
        f("Filter", &FirebaseOverrideUI::Filter)("ResetAllOverrides", &FirebaseOverrideUI::ResetAllOverrides);
        f("Leave", &FirebaseOverrideUI::Leave);
    }
    void Inject(Container& c) override { container = &c; }

    void Start() override {
        using Adverts = FirebaseRemoteKeysExternal;
        std::vector<std::string> keys(FirebaseRemoteKeys::All.begin(), FirebaseRemoteKeys::All.end());
        keys.insert(
            keys.end(),
            {Adverts::KivoInterstitialAdAccIncrement, Adverts::RewardedAdPrimaryLoadMinTime, Adverts::VideoAdMaxSize});
        std::ranges::sort(keys, [](const std::string& a, const std::string& b) {
            return CompareText(a, b, Culture::Current().language) < 0;
        });
        for (const std::string& key : keys) {
            // row is the pattern for all rows; each copy is activated explicitly, so the pattern
            // itself can stay inactive.
            const Ref<SceneObject> object = container->Instantiate(row, rows.Get());
            object->SetName(key);
            object->SetActive(true);
            _allElements.emplace_back(object->GetComponent<FirebaseOverrideElement>())->Show(key);
        }
    }
    void Filter(std::string text) {
        for (const auto& element : _allElements)
            element->Owner().SetActive(ContainsInAnyCase(element->Key(), text));
    }
    // Covers rows hidden by Filter too, since filtering only deactivates them and leaves them in
    // _allElements.
    void ResetAllOverrides() {
        for (const auto& element : _allElements)
            element->Reset();
    }
    void Leave() { Scenes::Load("Authentication"); }

private:
    Container* container = nullptr;
    Ref<SceneObject> row;
    Ref<Transform> rows;
    std::vector<Ref<FirebaseOverrideElement>> _allElements;
};
KIVO_COMPONENT(FirebaseOverrideUI)

}
