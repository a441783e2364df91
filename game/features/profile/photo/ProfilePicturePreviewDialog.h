/*
 * Declares a preview with one graphic, which stays as the layout has it until Set is called with a
 * user.
 */
#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class Graphic;

// A player's photograph, large.
class ProfilePicturePreviewDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Set(const Shared<DataMainServer::UserRep>& userRep);

private:
    Container* container = nullptr;
    Ref<Graphic> profilePicture;
};

}
