/*
 * Checks how objects are built: from XML by Templates, and from bindings by Container. Widget and
 * Row describe their fields by name, and the template reader fills them through that description
 * or reports file and line of what doesn't fit. Store and Connection need each other, which the
 * container has to resolve before it initializes them. They write to one shared list, from which
 * the order of their lives is read.
 */
#include "engine/core/Container.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The values have gaps, SPADES being 4, so names can't be looked up by position.
KIVO_ENUM(Suit, CLUBS = 1, HEARTS = 3, SPADES)

struct Row {
    // Not zero, so that a row without a count can be seen to keep its default.
    int count = 7;
    Ref<SceneObject> object;
    void Describe(Fields& f) { f("count", count)("object", object); }
};

class Widget : public Component {
public:
    // Press is described beside the fields, which is how a click such as #other.Press finds it by
    // name.
    void Describe(Fields& f) override {
        f("suit", suit)("color", color)("curve", curve)("rows", rows)("click", click)("text", text)("Press",
                                                                                                    &Widget::Press);
        // Row has fields of its own, so first can't be given as a single attribute; one of the
        // mistakes below tries it.
        f("count", count)("first", first);
    }
    void Press(int value) { pressed = value; }
    Suit suit = Suit::CLUBS;
    Color color;
    Curve curve;
    std::vector<Row> rows;
    WidgetEvent<int> click;
    std::string text;
    Row first;
    int pressed = 0, count = 0;
};
KIVO_COMPONENT(Widget)

TEST(Templates, FillEveryKindOfField) {
    World world;
    // The id other is used before the object that carries it appears, so references can only be
    // resolved once the whole text is read.
    const auto object = Templates::Parse(R"(
        <Object anchor="top-right" size="200 60">
            <Widget suit="SPADES" color="#FF000080" curve="0:0 1:2" click="#other.Press(4) #other.Press" text="a &amp; b">
                <rows><row object="#other"/><row count="3"/></rows>
            </Widget>
            <Object id="other"><Widget/></Object>
        </Object>)",
                                         "w.xml");
    const auto widget = object->GetComponent<Widget>();
    EXPECT_EQ(widget->suit, Suit::SPADES);
    EXPECT_EQ(EnumName(widget->suit), "SPADES");
    // 80 in hexadecimal is 128 of 255, about 0.502.
    EXPECT_NEAR(widget->color.a, 0.5f, 0.01f);
    // Halfway between the points 0:0 and 1:2.
    EXPECT_FLOAT_EQ(widget->curve.Evaluate(0.5f), 1.0f);
    ASSERT_EQ(widget->rows.size(), 2u);
    EXPECT_EQ(widget->rows[0].object->Name(), "other");
    EXPECT_EQ(widget->rows[0].count, 7);
    EXPECT_EQ(object->GetRect().AnchorMin(), Vec2(1, 1));

    const auto copy = object->Clone(); // bound calls reach the copy's own parts
    // The click holds two calls: the first passes its fixed 4, the second the raised 9. They run
    // in order, so 9 is what remains. The original's child stays at 0.
    copy->GetComponent<Widget>()->click.Raise(9);
    EXPECT_EQ(copy->GetTransform().Child(0).GetComponent<Widget>()->pressed, 9);
    EXPECT_EQ(object->GetTransform().Child(0).GetComponent<Widget>()->pressed, 0);
}

TEST(Templates, MistakesNameFileAndLine) {
    // The line breaks in the XML decide the expected line numbers. For the torn text at the end
    // just the place is checked.
    const std::pair<const char*, const char*> cases[] = {
        {"<Object>\n<Widget suit='HEART'/></Object>", "w.xml:2: <Widget> 'HEART' is none of: CLUBS HEARTS SPADES"},
        {"<Object>\n\n<Widget nothing='1'/></Object>", "w.xml:3: <Widget> has no field nothing"},
        {"<Object><Widget>\n<rows><row object='#gone'/></rows></Widget></Object>",
         "w.xml:2: <row> there is nothing with the id #gone"},
        {"<Object><Widget click='#x.Fly'/><Object id='x'/></Object>", "there is no operation #x.Fly"},
        {"<Object>\n<Wodget/></Object>", "w.xml:2: <Wodget> is neither a component nor a part"},
        {"<Object><Widget count='1' first='2'/></Object>", "w.xml:1: <Widget> this has several fields"},
        {"<Object>\n<Widget></Object>", "w.xml:2"},
    };
    for (const auto& [xml, message] : cases) {
        try {
            Templates::Parse(xml, "w.xml");
            // Reached only if the mistake went unnoticed.
            ADD_FAILURE() << "accepted: " << xml;
        } catch (const ContentError& problem) {
            EXPECT_THAT(problem.what(), HasSubstr(message));
        }
    }
}

struct ITalker {
    virtual ~ITalker() = default;
    virtual std::string Talk() = 0;
};
struct Store;
struct Connection : ITalker, Initializable, Disposable {
    using Implements = Interfaces<ITalker>;
    // Asks for a pointer by the type of the member that receives it.
    void Inject(Container& c) { c(store); }
    void Initialize() override { order.push_back("connection"); }
    void Dispose() override { order.push_back("connection gone"); }
    std::string Talk() override { return "talk"; }
    Store* store = nullptr;
    // Shared by both services and static, so it can still be read when the container and its
    // services are gone.
    static inline std::vector<std::string> order;
};
struct Store : Initializable, Disposable {
    // Widget isn't bound in the test. Being optional it doesn't stop the injection, whereas a
    // plain Get for it throws.
    void Inject(Container& c) { c(connection).Optional(nobody); }
    void Initialize() override { Connection::order.push_back("store"); }
    void Dispose() override { Connection::order.push_back("store gone"); }
    Connection* connection = nullptr;
    Widget* nobody = nullptr;
};

TEST(Container, ServicesMayKnowEachOtherAndLiveInOrder) {
    Connection::order.clear();
    {
        // Lives in a block of its own, because its end disposes the services and the order is
        // checked after that.
        Container project;
        project.Bind<Store>();
        project.Bind<Connection>().WithInterfaces();
        project.Complete();
        EXPECT_EQ(project.Get<Store>()->connection->store, project.Get<Store>());
        EXPECT_EQ(project.Get<ITalker>()->Talk(), "talk");
        Container scene(&project, "scene");
        // The scene's container has no such binding and passes the question on to its parent,
        // which yields the same instance.
        EXPECT_EQ(scene.Get<Store>(), project.Get<Store>());
        EXPECT_THROW(scene.Get<Widget>(), MissingBinding);
    }
    // Initialized in the order of binding and disposed in reverse.
    EXPECT_THAT(Connection::order, ElementsAre("store", "connection", "connection gone", "store gone"));
}

TEST(Container, IdsTellBindingsApartAndAllAreFoundInOrder) {
    Container c;
    int dice = 1, boards = 2, made = 0;
    // Keeps both strings alive, so the two addresses compared at the end can't be the same memory
    // used twice.
    std::vector<std::unique_ptr<std::string>> kept;
    c.BindInstance(&dice, "Dice");
    c.BindInstance(&boards, Suit::HEARTS);
    EXPECT_EQ(*c.Get<int>("Dice"), 1);
    EXPECT_EQ(*c.Get<int>(Suit::HEARTS), 2);
    // Both numbers are bound with an id, so asking without one finds neither, while GetAll ignores
    // the ids.
    EXPECT_EQ(c.TryGet<int>(), nullptr);
    EXPECT_EQ(c.GetAll<int>().size(), 2u);
    c.Bind<std::string>()
        .FromFunction([&](Container&) {
            kept.push_back(std::make_unique<std::string>(std::to_string(++made)));
            return kept.back().get();
        })
        .PerRequest();
    EXPECT_NE(c.Get<std::string>(), c.Get<std::string>());
}

}
