// The scenes "Previews" (tables, a trophy, pictures that are loaded late), "TableStudio" and "ScratchPanel".
#include "engine/core/Input.h"
#include "engine/motion/Animator.h"
#include "game/features/collections/previews/RenderRoot.h"
#include "game/features/collections/previews/TableViews.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/foundation/content/DelayedAssets.h"
#include "game/table/board/RoomViewPreset.h"
#include "game/ui/motion/BezierCurve.h"

namespace kivo {

// Shows one of two tables in the views on its object.
class TableTestSetter : public Component {
public:
    void Describe(Fields& f) override {
        f("_table1", _table1)("_table2", _table2);
        f("SetTable1", &TableTestSetter::SetTable1)("SetTable2", &TableTestSetter::SetTable2);
    }
    void Start() override { SetTable1(); }
    void SetTable1() { Set(1, _table1); }
    void SetTable2() { Set(2, _table2); }

private:
    // Either view may be absent from the object, and both may be there. The table is loaded for a
    // view only once that view has been found, so an object with neither loads nothing.
    void Set(int number, const DelayedAsset& table) {
        Log::Info(Format("Setting table {0}", number));
        if (const auto live = GetComponent<TableRenderUI>())
            live->Set(table.Load<RoomViewPreset>());
        if (const auto still = GetComponent<TableRenderSingleFrameUI>())
            still->Set(table.Load<RoomViewPreset>());
    }

    DelayedAsset _table1, _table2;
};
KIVO_COMPONENT(TableTestSetter)

// The same with a studio of its own.
class TableRenderDebugControl : public Component {
public:
    void Describe(Fields& f) override {
        f("_table1", _table1)("_table2", _table2)("picture", picture);
        f("SetTable1", &TableRenderDebugControl::SetTable1)("SetTable2", &TableRenderDebugControl::SetTable2);
    }
    void Start() override { SetTable1(); }
    void SetTable1() { Set(1, _table1); }
    void SetTable2() { Set(2, _table2); }

private:
    // Takes a single photo of the table and shows it, where TableTestSetter hands the preset to a
    // view. The table must be set before the studio renders, or the photo would show what stood
    // there earlier. The preset is dereferenced at once, so both table fields have to name one
    // that can be loaded.
    void Set(int number, const DelayedAsset& table) {
        Log::Info(Format("Setting table {0}", number));
        const Ref<TableRenderRoot> studio = GetComponent<TableRenderRoot>();
        // Each call makes a target of its own, so the photo still on show is not drawn over while
        // the next one is taken.
        const std::shared_ptr<Texture> photo = Texture::CreateTarget(1200, 720, true);
        studio->SetTable(*table.Load<RoomViewPreset>());
        studio->RenderInstantToRT(photo);
        picture->SetTexture(photo);
        // Opaque white leaves the colours of the photo as they are, whatever tint the picture had
        // in the scene.
        picture->SetColor(Color(1, 1, 1, 1));
    }

    DelayedAsset _table1, _table2;
    Ref<RawImage> picture;
};
KIVO_COMPONENT(TableRenderDebugControl)

class TrophyTestSetter : public Component {
public:
    void Describe(Fields& f) override { f("TrophyId", TrophyId); }
    // The id is read once, here; a later change of the field does not reach the view by itself.
    void Start() override { GetComponent<TrophyRenderUI>()->SetTrophyId(TrophyId); }

private:
    std::string TrophyId;
};
KIVO_COMPONENT(TrophyTestSetter)

class ScratchPanelDebug : public Component {
public:
    void Describe(Fields& f) override { f("animator", animator); }
    void Update() override {
        // The first pair is spelled out because the bare braces after it have no type of their own
        // for the loop to deduce. Keys pressed in the same frame are all served, in this order, so
        // the last of them has the final word.
        for (const auto& [key, state] :
             {std::pair('a', "NewOfferEntry"), {'b', "MakePurchase"}, {'c', "MakePurchaseAfterReconnect"}})
            if (Input::WasKeyPressed(Key{key}))
                animator->Play(state);
    }

private:
    Ref<Animator> animator;
};
KIVO_COMPONENT(ScratchPanelDebug)

class LinkTest : public Component {
public:
    void Describe(Fields& f) override { f("OnHrefClicked", &LinkTest::OnHrefClicked); }
    void OnHrefClicked(std::string link) { Log::Info("Href clicked: " + link); }
};
KIVO_COMPONENT(LinkTest)

struct TestConfig : Asset {
    void Describe(Fields& f) override {
        f("TestInt", TestInt)("TestSprite", TestSprite)("TestSprite2", TestSprite2)("TestSprite3", TestSprite3);
        f("TestObject", TestObject)("TestCurve", TestCurve);
    }
    int TestInt = 0;
    // These hold references, not sprites: whoever wants one calls Load, as TestConfigUseCase does
    // when its key is pressed.
    DelayedAssetAlwaysProxy<Sprite> TestSprite, TestSprite2, TestSprite3;
    TemplatePath TestObject, TestCurve;
};
KIVO_ASSET(TestConfig)

class TestConfigUseCase : public Component {
public:
    void Describe(Fields& f) override { f("_img", _img); }
    void Inject(Container& c) override { container = &c; }
    // The config itself is fetched here by its asset name, before Update needs it. The things it
    // refers to are asked for key by key.
    void Start() override { _testConfig = Asset::Load<TestConfig>("TestConfig"); }
    void Update() override {
        if (Input::WasKeyPressed(Key{'p'}))
            _img->SetSprite(_testConfig->TestSprite.Load());
        if (Input::WasKeyPressed(Key{'r'}))
            _img->SetSprite(_testConfig->TestSprite3.Load());
        // The new object hangs below the image and nothing here removes it, so each press adds
        // another.
        if (Input::WasKeyPressed(Key{'a'}))
            container->Instantiate(_testConfig->TestObject.Load(), &_img->GetTransform());
        if (Input::WasKeyPressed(Key{'b'})) {
            // The curve is made under the image first and its points are counted on that live
            // copy, not on the template. The component is taken for granted, so the template must
            // carry a BezierCurveComponent on its root.
            const Ref<SceneObject> curve = container->Instantiate(_testConfig->TestCurve.Load(), &_img->GetTransform());
            Log::Info(
                Format("{0} bezier pts", curve->GetComponent<BezierCurveComponent>()->GetScreenPositionPts().size()));
        }
    }

private:
    Container* container = nullptr;
    std::shared_ptr<TestConfig> _testConfig;
    Ref<Image> _img;
};
KIVO_COMPONENT(TestConfigUseCase)

}
