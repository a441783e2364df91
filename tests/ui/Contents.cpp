/*
 * Checks the parts that dialogs are filled with: frame settings, pages, page fillers, selectable
 * items and tags. Most tests describe a small tree in XML, let Fill put it on a canvas, then press
 * a button or call a component and read the result from the tree. What moves or fades needs frames
 * in between, so the counts given to Frame are part of each test.
 */
#include "game/ui/dialogs/NotificationContainer.h"
#include "game/ui/dialogs/PagedPanels.h"
#include "game/ui/layout/ComponentExtensions.h"
#include "game/ui/layout/SelectItemFromGroup.h"
#include "tests/ui/Fixture.h"

namespace kivo {

// What stands inside dialogs.
class ContentsTest : public DialogTest {
protected:
    // Parses the tree, places a copy of it under a new canvas and runs two frames, so that its
    // components have had time to set themselves up before the test uses them.
    Ref<SceneObject> Fill(const std::string& xml) {
        const auto original = Parse(xml);
        const auto canvas = SceneObject::CreateRect("Canvas");
        canvas->AddComponent<Canvas>()->referenceSize = {0, 0};
        const Ref<SceneObject> object = scene.Instantiate(original, &canvas->GetTransform());
        Frame(2);
        return object;
    }
};

TEST_F(ContentsTest, SteerTheirFrame) {
    // The contents carry settings for the frame around them: their titleText replaces the frame's
    // own title, and an empty tipText turns the tip off.
    const auto original =
        Parse("<DialogFrame title='SETTINGS_TITLE'><NotificationContents titleText='Plain words' tipText='' "
              "ClickOutsideToClose='false' MaskEnabled='false' DrawOverTitleBar='true' "
              "CloseButtonEnabled='true'/></DialogFrame>");
    const auto dialog = manager->CreateDialogFromPrecreated<DialogSimple>(manager->PreCreateDialog(original));
    // Enough frames for the dialog to finish opening; the state is expected to be SHOWN below.
    Frame(20);
    const auto frame = dialog->GetComponentInChildren<NotificationContainer>();
    EXPECT_EQ(frame->Title(), "Plain words");
    EXPECT_FALSE(frame->TipTextEnabled());
    EXPECT_FALSE(frame->MaskEnabled());
    Click({5, 5});
    EXPECT_EQ(dialog->CurrentState(), DialogState::SHOWN);
    // The same click as before, so the changed setting alone makes the difference. The dialog is
    // then still fading, not yet gone.
    frame->SetClickOutsideToClose(true);
    Click({5, 5});
    EXPECT_EQ(dialog->CurrentState(), DialogState::FADING_OUT);
}

TEST_F(ContentsTest, PagesFollowTheArrows) {
    const auto panel = Fill("<PagedPanel pages='#a #b' size='600 400'><PanelPage id='a' size='380 300'/>"
                            "<PanelPage id='b' size='380 300'/></PagedPanel>");
    // The XML declares no buttons; the panel brings its own arrows, which are told apart by their
    // ids.
    std::map<std::string, Ref<Button>> buttons;
    for (const auto& button : panel->GetComponentsInChildren<Button>())
        buttons[button->Owner().Id()] = button;
    const Ref<ScrollView> scroll = panel->GetComponentInChildren<ScrollView>();
    EXPECT_FALSE(buttons["left"]->IsInteractable());
    buttons["right"]->Press();
    Frame(50);
    // The position runs from 0 at the first page to 1 at the last, so with two pages one press
    // goes the whole way. The arrow that would lead further is disabled at either end.
    EXPECT_NEAR(scroll->HorizontalNormalizedPosition(), 1, 0.001f);
    EXPECT_FALSE(buttons["right"]->IsInteractable());
    buttons["left"]->Press();
    Frame(50);
    EXPECT_NEAR(scroll->HorizontalNormalizedPosition(), 0, 0.001f);
}

TEST_F(ContentsTest, ItemsFillPages) {
    // The numbers fit four items to a page: 8 fill two pages, a ninth opens a third, and no items
    // still leave one empty page.
    for (const auto& [items, pages] : {std::pair(0, 1), {8, 2}, {9, 3}}) {
        const auto object = Fill("<Object id='root'><DynamicPageFiller pagesRoot='#pages' pageTemplateObject='#page' "
                                 "toggleTemplateObject='#toggle'/><Object id='pages'/><Object id='page'/>"
                                 "<Object id='toggles'><Object id='toggle'/></Object><Object id='item'/></Object>");
        const auto filler = object->GetComponent<DynamicPageFiller>();
        const Ref<SceneObject> item(&object->GetTransform().FindChild("item")->Owner());
        int spawned = 0;
        // Takes the number of items, the template and a callback, which must run once for each
        // item.
        filler->SpawnItems({static_cast<std::size_t>(items), {item, [&](const auto&) { ++spawned; }}});
        EXPECT_EQ(spawned, items);
        EXPECT_EQ(object->GetTransform().FindChild("pages")->ChildCount(), pages);
        // The toggle template already lies in this group, so it must not be left over as an extra
        // child.
        EXPECT_EQ(object->GetTransform().FindChild("toggles")->ChildCount(), pages);
    }
}

TEST_F(ContentsTest, OneItemIsSelected) {
    const auto object = Fill(
        "<Object id='root'><SelectItemFromGroup template='#item'/><Object id='group'><Object id='item' active='false'>"
        "<ItemInSelectableGroup selectedIndicator='#mark' icon='#item' Btn='#item'/><Image/><Button/>"
        "<Object id='mark'/></Object></Object></Object>");
    const auto group = object->GetComponent<SelectItemFromGroup>();
    // No item has this index, so a callback that didn't run can't be mistaken for the first item.
    int chosen = -1;
    const auto item = [&](int index, bool selected) {
        // The index is copied because the callback runs long after this call has returned; chosen
        // outlives the callbacks and is shared.
        return SelectItemFromGroup::ItemData{nullptr, Callback<>([&chosen, index] { chosen = index; }), selected};
    };
    group->Set({item(0, true), item(1, false), item(2, false)});
    const auto items = object->GetComponentsInChildren<ItemInSelectableGroup>();
    // The inactive template must not turn up as a fourth item.
    ASSERT_EQ(items.size(), 3u);
    // Item 0 was selected at the start. Pressing another must take the mark from it as well as run
    // the callback.
    items[2]->Btn->Press();
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(items[0]->IsSelected());
    EXPECT_TRUE(items[2]->IsSelected());
}

TEST_F(ContentsTest, TagsDecideWhoIsThere) {
    const auto object =
        Fill("<Object><Object id='dice'><EnableObjectIfTagAllowed tag='DiceCollectionElement'/></Object>"
             "<Object id='here'><SetActiveForProject enableForTheseProjects='Pelrando|Tollander'/></Object>"
             "<Object id='elsewhere'><SetActiveForProject enableForTheseProjects='Tollander'/></Object>"
             "<Object id='texts'><TextExtension LookupTag='Footer'/><Object id='a'><Text/><LookupTag Tag='Header'/>"
             "</Object><Object id='b'><Text/><LookupTag Tag='Footer'/></Object></Object></Object>");
    const auto active = [&](const char* path) { return object->GetTransform().FindChild(path)->Owner().IsActive(); };
    // One matching name in the list is enough: "here" names two projects and is active, while
    // "elsewhere" names just the second and is not.
    EXPECT_TRUE(active("dice"));
    EXPECT_TRUE(active("here"));
    EXPECT_FALSE(active("elsewhere"));
    // The text goes to the element whose tag equals the LookupTag, not to the first one found: "a"
    // comes first but is tagged Header and stays empty.
    object->GetComponentInChildren<TextExtension>()->SetText("below");
    EXPECT_EQ(object->GetTransform().FindChild("texts/a")->GetComponent<Text>()->GetText(), "");
    EXPECT_EQ(object->GetTransform().FindChild("texts/b")->GetComponent<Text>()->GetText(), "below");
}

}
