/*
 * Puts the simulated phone's questions and notices on the screen, as views that outlive a change
 * of scene. Ask makes a sheet with a button for each choice and hands the chosen number back
 * through the callback; Escape gives the refusal instead. Several sheets can be open at once, so
 * answering one covers the others for a moment against stray presses. Notice makes a panel that
 * goes away by itself and answers nothing.
 */
#include "game/ui/phone/PhoneSheet.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/localization/ArabicSupportUtils.h"

namespace kivo {

class PhoneSheetView : public Component {
public:
    void Describe(Fields& f) override {
        f("title", title)("text", text)("choice", choice)("moneyNote", moneyNote)("advert", advert);
        f("cover", cover);
    }

    void Show(Container& container, const PhoneQuestion& question, const Callback<int>& onAnswer) {
        title->SetText(ArabicSupportUtils::FixIfRtl(question.title));
        text->SetText(ArabicSupportUtils::FixIfRtl(question.text));
        // Compares the title as it came, before FixIfRtl, so these words must match the asker's
        // exactly.
        moneyNote->SetActive(question.title == "Store" || question.title == "Advert");
        advert->SetActive(question.title == "Advert");
        for (int number = 0; number < std::ssize(question.choices); ++number) {
            const Ref<SceneObject> button = container.Instantiate(choice, &choice->Parent()->GetTransform());
            button->SetName(question.choices[number]);
            button->SetActive(true);
            button->GetComponentInChildren<Text>()->SetText(question.choices[number]);
            button->GetComponent<Button>()->OnClick(this, [this, number] { Choose(number); });
        }
        answer = onAnswer;
        TakeNoPress();
        // The refusal is worked out now and kept by value, as question is a reference that need
        // not outlive this call.
        World::Current().Hook(Phase::Input, Callback<>(this, [this, refusal = question.Refusal()] {
                                  if (Input::WasKeyPressed(Key::Escape) && IsForemost()) {
                                      Input::TakeKey(Key::Escape); // the game below doesn't see it
                                      Choose(refusal);
                                  }
                              }));
    }

private:
    // Each open sheet has its own Escape hook; this lets the last one in the list answer.
    bool IsForemost() const { return World::Current().FindAll<PhoneSheetView>().back() == this; }

    // It comes under the finger, or the mouse, that asked for it or answered the one above it. A second click isn't
    // meant for it.
    void TakeNoPress() {
        cover->SetActive(true);
        // An older timer would lift the cover too early: covered at 0 and again at 0.4 seconds, it
        // must stay until 1.0, not 0.6.
        uncovering.Stop();
        uncovering = RunAfterRealTime(0.6f, [this] { cover->SetActive(false); });
    }

    void Choose(int number) {
        // Copied out first, since the sheet that holds answer is destroyed before the call, and
        // whoever asked may open the next sheet from it.
        const Callback<int> whoAsked = answer;
        for (const Ref<PhoneSheetView>& sheet : World::Current().FindAll<PhoneSheetView>())
            sheet->TakeNoPress();
        Owner().Destroy();
        whoAsked(number);
    }

    Callback<int> answer;
    Ref<Text> title, text;
    Ref<SceneObject> choice, moneyNote, advert, cover;
    DelayedCall uncovering;
};

class PhoneNoticeView : public Component {
public:
    void Describe(Fields& f) override { f("title", title)("text", text); }

    void Show(const std::string& heading, const std::string& message) {
        title->SetText(ArabicSupportUtils::FixIfRtl(heading));
        text->SetText(ArabicSupportUtils::FixIfRtl(message));
        RunAfterRealTime(4, [this] { Owner().Destroy(); });
    }

private:
    Ref<Text> title, text;
};

KIVO_COMPONENT(PhoneSheetView)
KIVO_COMPONENT(PhoneNoticeView)

void PhoneSheet::Ask(const PhoneQuestion& question, Callback<int> onAnswer) {
    const Ref<PhoneSheetView> view = project->Instantiate<PhoneSheetView>("UI/Phone/PhoneSheet");
    view->Owner().KeepAcrossScenes();
    view->Show(*project, question, onAnswer);
}

void PhoneSheet::Notice(const std::string& title, const std::string& text) {
    const Ref<PhoneNoticeView> view = project->Instantiate<PhoneNoticeView>("UI/Phone/PhoneNotice");
    view->Owner().KeepAcrossScenes();
    view->Show(title, text);
}

}
