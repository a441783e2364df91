#pragma once
#include "engine/core/Container.h"
#include "engine/phone/PhonePanel.h"

namespace kivo {

// Shows what the simulated phone asks its owner, above everything and across scenes: the store's purchase sheet, a
// network's advert, permissions. Made where a person looks at the window; without it the first choice is taken.
class PhoneSheet : public PhonePanel {
public:
    void Inject(Container& c) { project = &c; }
    void Ask(const PhoneQuestion& question, Callback<int> onAnswer) override;
    void Notice(const std::string& title, const std::string& text) override;

private:
    Container* project = nullptr;
};

}
