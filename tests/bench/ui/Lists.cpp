#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Window.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/catalogue/pages/ListShowroom.h"

namespace kivo {

// Milliseconds of work of this thread alone: neither other programs nor the software that draws in place of a graphics
// card count.
static double OwnTime() {
    return ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
}
template <class Action> static double OwnMilliseconds(Action action) {
    const double start = OwnTime();
    action();
    return OwnTime() - start;
}

static constexpr char talk[] = R"(
<Object><Canvas referenceSize="1920 1080"/>
  <Object id="talk" size="600 1000"><Image/>
    <ScrollView content="#rows" viewport="#view" horizontal="false"/>
    <SampleLines itemTemplate="#line" scrollRect="#talk"/>
    <RefreshPoolPeriodically_MoreOftenWhenSwiping scrollRect="#talk"/>
    <Object id="view" anchor="stretch"><RectMask/>
      <Object id="rows" anchor="stretch-top" pivot="0.5 1" size="0 0">
        <VerticalLayout spacing="12" controlWidth="true" controlHeight="true" expandWidth="true"/><ContentSizeFitter vertical="PreferredSize"/>
        <Object id="line" active="false" size="580 100">
          <Image sprite="Interface/Row" type="Sliced"/>
          <VerticalLayout padding="26 16 26 14" controlWidth="true" controlHeight="true" expandWidth="true"/>
          <SampleLineView line="#said"/>
          <Object id="said"><KivoEmojiText fontSize="34" align="UpperLeft" config="EmojiConfig"/></Object>
        </Object>
      </Object>
    </Object>
  </Object>
</Object>)";

// A talk of many lines, each as bad as players write them: opening it, and swiping through it.
static void MeasureTalk() {
    World world;
    double drawing = 0; // when it began in this frame
    world.Hook(Phase::Draw, Callback<>([&] { drawing = OwnTime(); }));
    Window window({"", 1280, 720, true});
    Container container;
    const Ref<SceneObject> page = container.Instantiate(Templates::Parse(talk, "Talk.xml"));
    const auto lines = page->GetComponentInChildren<SampleLines>();
    const auto scroll = page->GetComponentInChildren<ScrollView>();
    const auto frame = [&] {
        world.Step(1.0f / 60);
        glFinish();
    };
    // What every screen pays once, its first picture and its first letters, is paid by the time a talk is opened.
    const auto write = [&](int count) {
        for (int i = 0; i < count; ++i) {
            const auto line = std::make_shared<SampleLine>();
            line->text = SampleLines::Write(i);
            lines->PushTail(line);
        }
        lines->ForceRefreshView();
        frame();
    };
    write(10);
    Report("talk_open_ms", OwnMilliseconds([&] { write(5000); }));
    Report("talk_still_frame_ms", BestMilliseconds(60, frame));
    std::vector<double> frames;
    for (int i = 0; i < 1500; ++i) {
        scroll->SetVelocity({0, 3000});
        frames.push_back(BestMilliseconds(1, frame));
    }
    std::sort(frames.begin(), frames.end());
    Report("talk_swipe_frame_ms", frames[frames.size() / 2]);
    Report("talk_swipe_slow_frame_ms", frames[frames.size() * 99 / 100]);
    Report("talk_lines_passed", lines->RightIndex());

    // All the way to the last line, faster than anybody reads.
    frames.clear();
    while (lines->RightIndex() < lines->Count() - 1 && frames.size() < 20000) {
        scroll->SetVelocity({0, 20000});
        const double start = OwnTime();
        world.Step(1.0f / 60);
        frames.push_back(drawing - start);
    }
    Report("talk_through_frames", static_cast<double>(frames.size()));
    std::sort(frames.begin(), frames.end());
    Report("talk_through_frame_ms", frames[frames.size() / 2]);
    Report("talk_through_slow_frame_ms", frames[frames.size() * 99 / 100]);
    Report("talk_through_worst_frame_ms", frames.back());
}

// What one line costs: working in its marks, setting it, and measuring it for the layout.
static void MeasureLines() {
    World world;
    Window window({"", 1280, 720, true});
    Container container;
    const Ref<SceneObject> page = container.Instantiate(
        Templates::Parse("<Object><Canvas/><Object size='530 100'><KivoEmojiText fontSize='34' config='EmojiConfig'/>"
                         "</Object></Object>",
                         "Line.xml"));
    const auto text = page->GetComponentInChildren<KivoEmojiText>();
    double worst = 0, sum = 0;
    constexpr int count = 5000;
    for (int i = 0; i < 20; ++i) // letters that were never seen are drawn once
        text->SetText(SampleLines::Write(i)), world.Step(1.0f / 60);
    for (int i = 0; i < count; ++i) {
        const double taken = OwnMilliseconds([&] {
            text->SetText(SampleLines::Write(i));
            text->GetLayoutSize(Axis::Horizontal);
            text->GetLayoutSize(Axis::Vertical);
            text->GetLayout();
        });
        sum += taken;
        worst = std::max(worst, taken);
    }
    Report("line_us", sum / count * 1000);
    Report("line_worst_us", worst * 1000);
}

static void MeasureEndlessWord() {
    std::string word(100000, 'w');
    Report("endless_word_ms", BestMilliseconds(3, [&] { TextLayout::Measure(word += "w", {}, 500); }));
}

const Measurement talkMeasure("talk", MeasureTalk), lineMeasure("line", MeasureLines),
    wordMeasure("word", MeasureEndlessWord);

}
