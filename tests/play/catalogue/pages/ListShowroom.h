#pragma once
#include "game/ui/lists/ObjectPool.h"
#include "game/ui/lists/ScrollHelpers.h"
#include "game/ui/text/KivoEmojiText.h"

namespace kivo {

// Fills the page "--scene Lists" with samples: a long talk of which every line is as bad as players write them, and a
// feed that moves.

struct SampleLine : ObjectPoolItem {
    std::string text;
};

class SampleLineView : public ObjectPoolItemView<SampleLine> {
public:
    void Describe(Fields& f) override { f("line", line); }
    void SetState(std::shared_ptr<SampleLine> newData) override;

private:
    Ref<KivoEmojiText> line;
};

class SampleLines : public QueueObjectPool<SampleLine> {
public:
    static std::string Write(int number);
};

class ListShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Start() override;
    void ShowLink(std::string target);

private:
    void FeedNext();
    Container* instantiator = nullptr;
    Ref<SampleLines> lines;
    int lineCount = 5000;
    Ref<AutoScrollableContent> feed;
    Ref<SceneObject> feedItem;
    Ref<Text> link;
    int fed = 0;
};

}
