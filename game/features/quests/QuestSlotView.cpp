/*
 * Draws one quest slot in either of two variants, active or empty. SetQuest picks the variant and
 * fills the active one from the quest; Update runs the countdown of the empty one from the
 * manager's refill time. Nothing here subscribes to events, so a subclass or owner has to call
 * ShowCurrent or SetQuest after a change.
 */
#include "game/features/quests/QuestSlotView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/net/WireEnumFields.h"

namespace kivo {

void QuestIconsData::Icon::Describe(Fields& f) {
    f("type", type).Required()("sprite", sprite).Required();
}

KIVO_ASSET(QuestIconsData)

void QuestIconsData::Describe(Fields& f) {
    f("defaultSprite", defaultSprite).Required()("sprites", sprites);
}

std::shared_ptr<Sprite> QuestIconsData::GetIcon(QuestType type) const {
    // The first entry of a type wins if the asset lists it twice.
    const auto found = std::ranges::find(sprites, type, &Icon::type);
    return found == sprites.end() ? defaultSprite : found->sprite;
}

void QuestSlotView::Describe(Fields& f) {
    f("slotNo", slotNo)("descriptionText", descriptionText)("progressText", progressText)("progressBar", progressBar);
    f("fillImage", fillImage)("icon", icon)("doneBadge", doneBadge)("countdownText", countdownText);
    f("emptyVariant", emptyVariant)("activeVariant", activeVariant);
    f("activeColor", activeColor)("completeColor", completeColor);
}

void QuestSlotView::Inject(Container& c) {
    c(questManager, iconLoader);
}

void QuestSlotView::SetQuest(const Shared<Quest>& quest) {
    emptyVariant->SetActive(!quest);
    activeVariant->SetActive(static_cast<bool>(quest));
    if (!quest)
        return;
    const int current = quest->ProgressCurrent, target = quest->ProgressTarget;
    const bool complete = QuestExtensions::IsComplete(*quest);
    descriptionText->SetText(QuestDescription::Get(quest->QuestType));
    progressText->SetText(Format("{0} / {1}", current, target));
    // 2 of 5 fills 0.4 of the bar; a target of 0 counts as full, which avoids a division by zero.
    progressBar->SetValue(target > 0 ? static_cast<float>(current) / static_cast<float>(target) : 1);
    fillImage->SetColor(complete ? completeColor : activeColor);
    icon->SetSprite(iconLoader->GetIcon(quest->QuestType));
    doneBadge->SetActive(complete);
}

void QuestSlotView::Update() {
    if (!emptyVariant->IsActiveSelf())
        return;
    const TimeSpan left = questManager->NextRefillTimeUTC() - TimeGetter::UtcNow();
    // Any time in the past becomes -1, so the due text is set once and not every frame.
    const std::int64_t seconds = left < TimeSpan() ? -1 : left.Ticks() / Time::ticksPerSecond;
    // shownSeconds starts empty, so the first pass always writes. Hours aren't cut at a day: 3725
    // seconds show as 1, 2 and 5, and 90000 seconds as 25 hours.
    if (std::exchange(shownSeconds, seconds) != seconds)
        countdownText->SetText(
            seconds < 0 ? Translator::T(LocKey::QUEST_REFILL_TIME2)
                        : Translator::T(LocKey::QUEST_REFILL_TIME1, seconds / 3600, left.Minutes(), left.Seconds()));
}

}
