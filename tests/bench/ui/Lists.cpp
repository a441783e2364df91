#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Window.h"
#include "game/ui/lists/ListShowroom.h"
#include "tests/bench/engine/Measure.h"

namespace kivo {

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
    Window window({"", 1280, 720, true});
    Container container;
    const Ref<SceneObject> page = container.Instantiate(Templates::Parse(talk, "Talk.xml"));
    const auto lines = page->GetComponentInChildren<SampleLines>();
    const auto scroll = page->GetComponentInChildren<ScrollView>();
    const auto frame = [&] {
        world.Step(1.0f / 60);
        glFinish();
    };
    frame();
    Report("talk_open_ms", BestMilliseconds(1, [&] {
               for (int i = 0; i < 5000; ++i) {
                   const auto line = std::make_shared<SampleLine>();
                   line->text = SampleLines::Write(i);
                   lines->PushTail(line);
               }
               lines->ForceRefreshView();
               frame();
           }));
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
}

static void MeasureEndlessWord() {
    std::string word(100000, 'w');
    Report("endless_word_ms", BestMilliseconds(3, [&] { TextLayout::Measure(word += "w", {}, 500); }));
}

const Measurement talkMeasure(MeasureTalk), wordMeasure(MeasureEndlessWord);

}
