/*
 * Starts the chosen pose once, when the component awakes, on the Animator of the same object.
 */
#include "engine/core/Format.h"
#include "engine/motion/Animator.h"

namespace kivo {

KIVO_ENUM(HostessAnimationVariant, Neutral, Presenting, ArmsCrossed)

struct HostessAnimationVariantUtils {
    static std::string GetStateName(HostessAnimationVariant variant) {
        // In the order of the enum, whose value is the index: Presenting is 1 and gives
        // hostess_pose_2.
        static constexpr const char* names[] = {"hostess_pose_1", "hostess_pose_2", "hostess_pose_3"};
        const auto index = static_cast<std::size_t>(variant);
        if (index < std::size(names))
            return names[index];
        // A value past the last name is logged and yields an empty string instead of reading
        // beyond the array.
        Log::Error(Format("Cannot find state name for hostess animation variant: {0}.", static_cast<int>(variant)));
        return {};
    }
};

// Lets an animated figure stand in one of her poses.
class HostessAnimationSelector : public Component {
public:
    void Describe(Fields& f) override { f("animationVariant", animationVariant); }
    void Awake() override {
        GetComponent<Animator>()->Play(HostessAnimationVariantUtils::GetStateName(animationVariant));
    }

private:
    HostessAnimationVariant animationVariant = HostessAnimationVariant::Neutral;
};
KIVO_COMPONENT(HostessAnimationSelector)

}
